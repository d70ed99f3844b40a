/*
 * Binds each address of the warning pages to its title, its display options and a function that
 * loads its component on demand. Addresses of the newer and the older menu stand side by side and
 * share the loaders for detail, task and step, so a change to one of those components shows under
 * both. The table's own type is then merged into `PageTables`, which makes these addresses known
 * to the page kit's types.
 */
import { defineRoutes } from '@/kit/pages'

/**
 * These three are named because two routes use each of them; the import runs only when the
 * function is called.
 */
const detail = () => import('./WarningDetail.vue')
const task = () => import('./WarningTask.vue')
const step = () => import('./NodeDetail.vue')

const routes = defineRoutes({
  '/grassrootsGovernance/needHelpPersonnel/earlyWarning/personnelList': {
    title: '离开辖区帮扶对象预警',
    titleButton: 'records',
    watermark: true,
    page: () => import('./PersonList.vue'),
  },
  '/grassrootsGovernance/needHelpPersonnel/earlyWarning/earlyWarning': {
    title: '离开辖区帮扶对象预警',
    watermark: true,
    page: () => import('./LeftArea.vue'),
  },
  '/grassrootsGovernance/wenkong/needHelPersonnel/earlyWarning': {
    title: '预警',
    // The address is written `needHelPersonnel`, unlike its neighbours, and has to be opened in
    // exactly this spelling.
    page: () => import('./WarnPerson.vue'),
  },
  '/grassrootsGovernance/needHelpPersonnel/earlyWarning/earlyWarningList': {
    title: '离开辖区帮扶对象预警',
    watermark: true,
    page: () => import('./WarningList.vue'),
  },

  // Warnings on their way.
  '/grassrootsGovernance/needHelpPersonnel/earlyWarning/toDoList': {
    title: '帮扶对象预警待办',
    titleButton: 'records',
    watermark: true,
    page: () => import('./Waiting.vue'),
  },
  '/grassrootsGovernance/needHelpPersonnel/earlyWarning/doneList': {
    title: '帮扶对象预警已办',
    watermark: true,
    page: () => import('./Done.vue'),
  },
  '/grassrootsGovernance/needHelpPersonnel/earlyWarning/detail': {
    title: '帮扶对象预警详情',
    watermark: true,
    page: detail,
  },
  '/grassrootsGovernance/needHelpPersonnel/earlyWarning/earlyWarningTask': {
    title: '帮扶对象预警任务',
    page: task,
  },
  '/grassrootsGovernance/needHelpPersonnel/earlyWarning/nodeDetail': {
    title: '办理详情',
    watermark: true,
    page: step,
  },

  // The same work on the pages of an older menu.
  '/grassrootsGovernance/wenkong/needHelpEarlyWarning/earlyWarningList': {
    title: '帮扶对象预警管理',
    watermark: true,
    // The older menu has a list component of its own; only the pages behind it are shared.
    page: () => import('./Management.vue'),
  },
  '/grassrootsGovernance/wenkong/needHelpEarlyWarning/viewWarningDetail': {
    title: '帮扶对象预警任务详情',
    watermark: true,
    page: detail,
  },
  '/grassrootsGovernance/wenkong/needHelpEarlyWarning/addWarningTask': {
    title: '帮扶对象预警任务',
    page: task,
  },
  '/grassrootsGovernance/wenkong/needHelpEarlyWarning/nodeDetailModel': {
    title: '办理详情',
    watermark: true,
    page: step,
  },
})
export default routes

/**
 * This exists for the compiler only. As it takes `typeof routes`, a route added above is included
 * without a change here.
 */
declare module '@/kit/pages/address' {
  interface PageTables {
    warnings: typeof routes
  }
}
