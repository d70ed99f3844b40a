/*
 * Registers the search pages. The four paths of single kinds share one component and must equal
 * the `page` entries in kinds.ts.
 */
import { defineRoutes } from '@/kit/pages'

const page = () => import('./KindSearch.vue')

const routes = defineRoutes({
  '/pages/home/search': { titleBar: false, page: () => import('./Search.vue') },
  '/grassrootsGovernance/search/index': {
    title: '查询',
    watermark: true,
    page: () => import('./SearchPage.vue'),
  },
  '/pages/home/userSearch': { title: '联系人', page },
  '/pages/home/eventReportSearch': { title: '案事件', page },
  '/pages/home/disInfoSearch': { title: '矛盾纠纷', page },
  '/pages/home/needHelpPerson': { title: '帮扶对象', page },
})
export default routes

/**
 * Merges these paths into the app's page types; without it they would be missing there.
 */
declare module '@/kit/pages/address' {
  interface PageTables {
    search: typeof routes
  }
}
