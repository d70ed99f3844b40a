import { defineRoutes } from '@/kit/pages'

const routes = defineRoutes({
  '/grassrootsGovernance/worker/focusCase/casekList': {
    title: '三类案件管理',
    watermark: true,
    page: () => import('./CaseList.vue'),
  },
})
export default routes

declare module '@/kit/pages/address' {
  interface PageTables {
    cases: typeof routes
  }
}
