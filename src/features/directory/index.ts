import { defineAsyncComponent } from 'vue'

/** Walks the organisations from the user's own on; `@open` hands out the one that is tapped. */
export const OrganisationTree = defineAsyncComponent(() => import('./OrganisationTree.vue'))

/** A route's page that picks whom an event or a dispute is handed to. */
export { targetOrgPicker } from './targetOrgs'
