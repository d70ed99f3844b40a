import { defineRoutes } from '@/kit/pages'

const routes = defineRoutes({
  '/pages/common/livePage/index': {
    title: '通话',
    titleBar: false,
    scrollDisabled: true,
    swipeBackDisabled: true,
    bounceDisabled: true,
    page: () => import('./LivePage.vue'),
  },
})
export default routes

declare module '@/kit/pages/address' {
  interface PageTables {
    calls: typeof routes
  }
}
