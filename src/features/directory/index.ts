import { defineAsyncComponent } from 'vue'

/** Walks the organisations from the user's own on; `@open` hands out the one that is tapped. */
export const OrganisationTree = defineAsyncComponent(() => import('./OrganisationTree.vue'))

/** A user as the pickers answer him. */
export { selectedUser } from './selection'
