/*
 * Ties the addresses of the home feature to titles and pages that are imported only when opened,
 * and adds them to the shared table of page types.
 */
import { defineRoutes } from '@/kit/pages'
import { loadDashboard, ownDashboards } from './dashboards'

const routes = defineRoutes({
  '/pages/home/index2': {
    title: '首页',
    titleBar: false,
    // Reads the user's dashboards anew at each call; if one of them fails to load, the whole page
    // fails.
    async page() {
      // The dashboard arrives together with its page.
      const [page] = await Promise.all([import('./HomePage.vue'), ...ownDashboards.value.map(loadDashboard)])
      return page
    },
  },
  '/pages/governance/index2': { title: '应用', page: () => import('./apps/AppsPage.vue') },
  '/strongBoderProtection/index': {
    title: '强边固防',
    titleBar: false,
    page: () => import('./apps/BorderHome.vue'),
  },
  '/pages/home/toDoReminder': { title: '任务接收发布', page: () => import('./ToDoReminder.vue') },
})
export default routes

/**
 * Merges these routes into the kit's types; it adds nothing at run time.
 */
declare module '@/kit/pages/address' {
  interface PageTables {
    home: typeof routes
  }
}
