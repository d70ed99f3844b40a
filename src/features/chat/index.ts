import { lateComponent } from '@/ui/lateComponent'

/** The open conversation, with its composer, for any page; the page's own part stands above it in the slot. */
export const ChatBody = lateComponent(() => import('./ChatBody.vue'))
export { toTab } from './useConversation'
