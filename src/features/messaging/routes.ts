/*
 * Defines the route of the conversation list, whose component loads on demand, and adds it to the
 * typed page tables.
 */
import { defineRoutes } from '@/kit/pages'

const routes = defineRoutes({
  '/pages/conversation/conversationList/index': {
    title: '消息',
    titleBar: false,
    page: () => import('./ConversationList.vue'),
  },
})
export default routes

declare module '@/kit/pages/address' {
  interface PageTables {
    messaging: typeof routes
  }
}
