import { lateComponent } from '@/ui/lateComponent'

/** Chooses colleagues and groups, for a page that does something with them: `@choose` hands them out. */
export const ChooseTargets = lateComponent(() => import('./ChooseTargets.vue'))
export { default as UserItem } from './UserItem.vue'
export { contentSearches } from './contentSearches'
export * from './listed'
export { useMembers } from './members'
export { useOpenChat } from './useOpenChat'
