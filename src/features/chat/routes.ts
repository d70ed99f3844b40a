import { defineRoutes } from '@/kit/pages'

const routes = defineRoutes({
  '/pages/conversation/chating/index': {
    title: '聊天',
    titleBar: false,
    scrollDisabled: true,
    keyboardResize: true,
    page: () => import('./ChatPage.vue'),
  },
})
export default routes

declare module '@/kit/pages/address' {
  interface PageTables {
    chat: typeof routes
  }
}
