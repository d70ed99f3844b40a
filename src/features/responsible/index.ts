import { lateComponent } from '@/ui/lateComponent'

export { responsibleForm, responsiblePicker } from './pages'
export { inSlots, isVacant, joinedBy, newEntry } from './slots'
export { rolesFor, useShown, useShownEach, type ShownEach } from './shown'
export { storedPersons, useRemoval } from './stored'
export { useAssessor } from './useAssessor'

// Tables of routes name this file, so that the app would start with whatever it holds.
export const PickForm = lateComponent(() => import('./PickForm.vue'))
export const ResponsibleCards = lateComponent(() => import('./ResponsibleCards.vue'))
export const ResponsibleSlots = lateComponent(() => import('./ResponsibleSlots.vue'))
