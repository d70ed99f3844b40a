import { defineAsyncComponent } from 'vue'

/** The open conversation, with its composer, for any page; the page's own part stands above it in the slot. */
export const ChatBody = defineAsyncComponent(() => import('./ChatBody.vue'))
export { toTab } from './useConversation'
