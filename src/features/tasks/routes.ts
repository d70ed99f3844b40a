import { defineRoutes } from '@/kit/pages'

const routes = defineRoutes({
  '/grassrootsGovernance/superiorTask/publishTask': {
    title: '任务发布',
    titleButton: 'records',
    watermark: true,
    page: () => import('./PublishTask.vue'),
  },
  '/grassrootsGovernance/superiorTask/publishList': {
    title: '任务发布',
    titleButton: 'add',
    watermark: true,
    page: () => import('./PublishedTasks.vue'),
  },
  '/grassrootsGovernance/superiorTask/viewModel': {
    title: '任务发布',
    watermark: true,
    page: () => import('./PublishedTask.vue'),
  },
  '/grassrootsGovernance/superiorTask/handleTask': {
    title: '任务清单',
    watermark: true,
    page: () => import('./ReceivedTasks.vue'),
  },
  '/grassrootsGovernance/superiorTask/dealModel': {
    title: '任务办理',
    watermark: true,
    page: () => import('./ReceivedTask.vue'),
  },
  '/grassrootsGovernance/superiorTask/pfqjTaskIndex': {
    title: '任务清单',
    watermark: true,
    page: () => import('./TaskIndex.vue'),
  },
})
export default routes

declare module '@/kit/pages/address' {
  interface PageTables {
    tasks: typeof routes
  }
}
