import { lateComponent } from '@/ui/lateComponent'

/** Walks the organisations from the user's own on; `@open` hands out the one that is tapped. */
export const OrganisationTree = lateComponent(() => import('./OrganisationTree.vue'))

/** A route's page that picks whom an event or a dispute is handed to. */
export { targetOrgPicker } from './targetOrgs'
