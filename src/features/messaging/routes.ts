import { defineRoutes } from '@/kit/pages'

export default defineRoutes({
  '/pages/conversation/conversationList/index': {
    title: '消息',
    titleBar: false,
    page: () => import('./ConversationList.vue'),
  },
})
