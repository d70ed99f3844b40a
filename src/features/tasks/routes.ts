/*
 * Maps the addresses of the superior-task and joint defence pages to their titles, optional title
 * buttons, watermarks and components. The module declarations at the end merge the same table, and
 * the answers of two pickers, into the page kit's interfaces, so the types follow the addresses.
 * To-do entries and tests write these addresses out as plain strings, so a renamed one has to be
 * changed there too.
 */
import type { SelectedUser } from '@/backend/records'
import { defineRoutes } from '@/kit/pages'

const routes = defineRoutes({
  '/grassrootsGovernance/superiorTask/publishTask': {
    title: '任务发布',
    titleButton: 'records',
    watermark: true,
    // The import stands inside a function, so the component is requested when `page` is called and
    // not when this table is read.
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

  // Joint defence: called by whoever publishes …
  '/grassrootsGovernance/qfgzManage/publishTak/addModel': {
    title: '开展群防共治工作',
    titleButton: 'records',
    page: () => import('./defence/DefenceForm.vue'),
  },
  '/grassrootsGovernance/qfgzManage/publishTak/organization': {
    title: '乡镇站所',
    page: () => import('./defence/UnitPicker.vue'),
  },
  '/grassrootsGovernance/qfgzManage/publishTak/selectUser': {
    title: '人员选择',
    // The next address shows the same component, so a change to it reaches both pages.
    page: () => import('./defence/ReceiverPicker.vue'),
  },
  '/grassrootsGovernance/qfgzManage/publishTak/selectCurrentOrgUser': {
    title: '人员选择',
    page: () => import('./defence/ReceiverPicker.vue'),
  },
  '/grassrootsGovernance/qfgzManage/publishTak/index': {
    title: '开展群防共治工作',
    titleButton: 'add',
    watermark: true,
    page: () => import('./defence/DefenceTasks.vue'),
  },
  '/grassrootsGovernance/qfgzManage/publishTak/viewModel': {
    title: '任务详情',
    watermark: true,
    page: () => import('./defence/DefenceTask.vue'),
  },
  // … and worked on by those he names.
  '/grassrootsGovernance/qfgzManage/receiveTask/index': {
    title: '群防共治任务管理',
    watermark: true,
    page: () => import('./defence/WorkList.vue'),
  },
  '/grassrootsGovernance/qfgzManage/receiveTask/disposeIndex': {
    title: '群防共治查询',
    watermark: true,
    page: () => import('./defence/DoneWork.vue'),
  },
  '/grassrootsGovernance/qfgzManage/receiveTask/viewModel': {
    title: '任务详情',
    watermark: true,
    page: () => import('./defence/WorkDetail.vue'),
  },
})
export default routes

declare module '@/kit/pages/address' {
  // Taken from the table itself, so a new route needs no second entry here.
  interface PageTables {
    tasks: typeof routes
  }
}
declare module '@/kit/pages/pick' {
  // Unlike the routes, these are kept by hand: each key must repeat a picker's address exactly,
  // and its value is the type that the picker hands back.
  interface PickerAnswers {
    '/grassrootsGovernance/qfgzManage/publishTak/organization': SelectedUser[]
    '/grassrootsGovernance/qfgzManage/publishTak/selectCurrentOrgUser': SelectedUser[]
  }
}
