import { defineAsyncComponent } from 'vue'

export { dictionary, useDictionary, type DictSubject } from './dictionaries'
export { readOnce } from './readOnce'
export { deleteChildren, parentRegion, regionPath, regionTree } from './regions'
export { selectedUser, selectedUsers } from './selection'
export { useIdCardScan } from './useIdCardScan'

// What the app starts with includes this file, so components come with the first page that has them.

/** Walks the organisations from the user's own on; `@open` hands out the one that is tapped. */
export const OrganisationTree = defineAsyncComponent(() => import('./OrganisationTree.vue'))
/** A form's row for an identity number, typed or read from a picture of the card. */
export const IdCardField = defineAsyncComponent(() => import('./IdCardField.vue'))
