/*
 * Ties the addresses of the renovation pages to their titles and components. Each `page` is a
 * function around an import, so a component is loaded when its page is needed and not with this
 * table. The table's type is also entered in `PageTables`, which lets typed code know these
 * addresses.
 */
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
  '/grassrootsGovernance/gridManagement/guagouGrid/renovate': {
    title: '挂钩重点网格整治服务管理',
    watermark: true,
    page: () => import('./Renovate.vue'),
  },

  // A task is published, reported on by each receiver, and rated.
  '/grassrootsGovernance/gridManagement/guagouGrid/distributeTasks': {
    title: '发布整治任务',
    watermark: true,
    page: () => import('./PublishTask.vue'),
  },
  '/grassrootsGovernance/gridManagement/guagouGrid/handleTask': {
    title: '挂钩重点网格整治任务办理',
    watermark: true,
    // Opened with `id`, the id of one receiver's share, whereas `estimateTask` takes the whole
    // task's id as `taskId`. Mixing them up would look for the wrong record.
    page: () => import('./HandleTask.vue'),
  },
  '/grassrootsGovernance/gridManagement/guagouGrid/taskList': {
    title: '整治任务评估',
    watermark: true,
    page: () => import('./PendingTasks.vue'),
  },
  '/grassrootsGovernance/gridManagement/guagouGrid/taskAllList': {
    title: '挂钩重点网格整治任务列表',
    watermark: true,
    page: () => import('./AllTasks.vue'),
  },
  '/grassrootsGovernance/gridManagement/guagouGrid/estimateTask': {
    title: '整治任务评估',
    watermark: true,
    page: () => import('./EstimateTask.vue'),
  },

  // Joint defence for the same purpose.
  '/grassrootsGovernance/gridManagement/grid/regulation': {
    title: '网格整治',
    titleButton: 'records',
    watermark: true,
    page: () => import('./Regulation.vue'),
  },
  '/grassrootsGovernance/gridManagement/grid/regulationList': {
    title: '网格整治记录',
    watermark: true,
    page: () => import('./RegulationList.vue'),
  },
})
export default routes

/**
 * This merges into the interface that the other module declares and exists for types only. A new
 * route needs no change here, since `typeof routes` follows the table.
 */
declare module '@/kit/pages/address' {
  interface PageTables {
    renovation: typeof routes
  }
}
