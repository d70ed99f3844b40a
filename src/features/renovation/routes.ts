import { defineRoutes } from '@/kit/pages'

const routes = defineRoutes({
  '/grassrootsGovernance/gridManagement/guagouGrid/actionIndex': {
    title: '挂钩重点网格整治服务管理',
    watermark: true,
    page: () => import('./ActionIndex.vue'),
  },
  '/grassrootsGovernance/gridManagement/guagouGrid/index': {
    title: '挂钩重点网格整治服务管理',
    watermark: true,
    page: () => import('./LinkedGrids.vue'),
  },
})
export default routes

declare module '@/kit/pages/address' {
  interface PageTables {
    renovation: typeof routes
  }
}
