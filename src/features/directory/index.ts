import { defineAsyncComponent } from 'vue'

export { dictionary, useDictionary, type DictSubject } from './dictionaries'
export { parentRegion, regionPath, regionTree } from './regions'
export { selectedUser, selectedUsers } from './selection'

/** Walks the organisations from the user's own on; `@open` hands out the one that is tapped. */
export const OrganisationTree = defineAsyncComponent(() => import('./OrganisationTree.vue'))
