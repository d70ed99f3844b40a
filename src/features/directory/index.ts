export { dictionary, useDictionary, type DictSubject } from './dictionaries'
export { regionPath, regionTree } from './regions'
export { selectedUser, selectedUsers } from './selection'
