import { idle } from '@/kit/idle'
import { defineRoutes } from '@/kit/pages'
import { closeSplash } from '@/kit/splash'

export default defineRoutes({
  '/pages/conversation/conversationList/index': {
    title: '消息',
    titleBar: false,
    madeAtStart: true,
    async page() {
      // Nobody waits for messaging: the first screen shows, and the list is ready when its tab is tapped.
      closeSplash()
      await idle()
      return import('./ConversationList.vue')
    },
  },
})
