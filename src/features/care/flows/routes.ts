/*
 * Ties page paths to titles, display settings and components for three courses: taking somebody
 * in, visiting him, and changing his class. A component is imported when its `page` function is
 * called, so defining the routes loads none of them. The paths are plain strings that other
 * modules repeat, among them pickResponsible and useApplication, so a renamed path has to change
 * there too. The picker page also gets the type of its answer here.
 */
import { defineRoutes } from '@/kit/pages'
import type { ResponsiblePerson } from '@/features/responsible/records'

/** How persons needing help are taken in, visited, and moved between classes. */
export default defineRoutes({
  '/grassrootsGovernance/needHelpPersonnel/components/addResponsible': {
    title: '添加帮扶责任人',
    watermark: true,
    page: () => import('./HelperForm.vue'),
  },

  // Taken in: reported, decided by the township's centre and its deputy secretary.
  '/grassrootsGovernance/needHelpPersonnel/firstEnter/add': {
    title: '帮扶对象上报',
    titleButton: 'records',
    watermark: true,
    page: () => import('./entry/ReportForm.vue'),
  },
  '/grassrootsGovernance/worker/focusCase/pushNeedHelp': {
    title: '推送综治中心研判',
    watermark: true,
    // Shares ReportForm with firstEnter/add; here the title differs and there is no title button.
    // A change to the form shows at both paths.
    page: () => import('./entry/ReportForm.vue'),
  },
  '/grassrootsGovernance/needHelpPersonnel/firstEnter/list': {
    title: '已上报帮扶对象',
    titleButton: 'add',
    watermark: true,
    page: () => import('./entry/EntryReported.vue'),
  },
  '/grassrootsGovernance/needHelpPersonnel/firstEnter/todoList': {
    title: '帮扶对象分类管理审核',
    titleButton: 'records',
    watermark: true,
    page: () => import('./entry/EntryTodos.vue'),
  },
  '/grassrootsGovernance/needHelpPersonnel/firstEnter/doneList': {
    title: '帮扶对象分类管理审核',
    watermark: true,
    page: () => import('./entry/EntryDone.vue'),
  },
  '/grassrootsGovernance/needHelpPersonnel/firstEnter/handle': {
    title: '帮扶对象分类管理审核',
    watermark: true,
    page: () => import('./entry/EntryStep.vue'),
  },
  '/grassrootsGovernance/needHelpPersonnel/firstEnter/approval': {
    title: '帮扶对象分类管理审核',
    watermark: true,
    // Handling and approval open one component under two paths, whereas the dynamic turn further
    // down has a component for either step.
    page: () => import('./entry/EntryStep.vue'),
  },
  '/grassrootsGovernance/needHelpPersonnel/firstEnter/detail': {
    title: '帮扶对象分类管理',
    watermark: true,
    page: () => import('./entry/EntryDetail.vue'),
  },

  // Visited by those who answer for them.
  '/grassrootsGovernance/needHelpPersonnel/hookUp/index': {
    title: '挂钩帮扶对象服务管理',
    titleButton: 'records',
    watermark: true,
    page: () => import('./visits/HookUpList.vue'),
  },
  '/grassrootsGovernance/needHelpPersonnel/hookUp/detail': {
    title: '挂钩帮扶对象服务管理',
    watermark: true,
    page: () => import('./visits/HookUpDetail.vue'),
  },
  '/grassrootsGovernance/needHelpPersonnel/hookUp/helpRecord/detail': {
    title: '挂钩帮扶对象帮扶详情',
    // Taken from the neighbouring folder: the helping routes open the same HelpDetail at
    // viewDetail, with a watermark that is not set here.
    page: () => import('../helping/HelpDetail.vue'),
  },

  // Moved to another class, or out of the ledger.
  '/grassrootsGovernance/wenkong/needHelPersonnel/adjustment': {
    title: '帮扶调整',
    watermark: true,
    page: () => import('./turn/Adjustment.vue'),
  },
  '/grassrootsGovernance/wenkong/needHelPersonnel/adjustmentApplyList': {
    title: '帮扶对象帮扶调整申请记录',
    watermark: true,
    page: () => import('./turn/ApplicationList.vue'),
  },
  '/grassrootsGovernance/wenkong/needHelPersonnel/adjustApplyDetail': {
    title: '帮扶调整详情',
    watermark: true,
    page: () => import('./turn/ApplicationDetail.vue'),
  },
  '/grassrootsGovernance/wenkong/needHelPersonnel/nodeDetailModel': {
    title: '详情',
    watermark: true,
    page: () => import('./turn/NodeDetail.vue'),
  },
  '/grassrootsGovernance/needHelpPersonnel/dynamicTurn/todoList': {
    title: '帮扶对象动态调整处置',
    titleButton: 'records',
    watermark: true,
    page: () => import('./turn/TurnTodos.vue'),
  },
  '/grassrootsGovernance/needHelpPersonnel/dynamicTurn/doneList': {
    title: '帮扶对象动态调整已办',
    watermark: true,
    page: () => import('./turn/TurnDone.vue'),
  },
  '/grassrootsGovernance/needHelpPersonnel/dynamicTurn/handle': {
    title: '帮扶对象动态调整办理',
    watermark: true,
    // useApplication lists this path and the approval path to end the drafts of finished steps.
    // Renamed here alone, the page would keep its drafts under a path that the list no longer
    // names.
    page: () => import('./turn/TurnAnalysis.vue'),
  },
  '/grassrootsGovernance/needHelpPersonnel/dynamicTurn/approval': {
    title: '帮扶对象动态调整审批',
    watermark: true,
    page: () => import('./turn/TurnApproval.vue'),
  },
  '/grassrootsGovernance/needHelpPersonnel/dynamicTurn/detail': {
    title: '帮扶对象动态调整详情',
    watermark: true,
    page: () => import('./turn/TurnDetail.vue'),
  },
})

/**
 * Declaration merging adds the entry to the interface of that module. Its key has to match the
 * route letter for letter, because pickResponsible hands the same string to `pick`.
 */
declare module '@/kit/pages/pick' {
  interface PickerAnswers {
    '/grassrootsGovernance/needHelpPersonnel/components/addResponsible': ResponsiblePerson
  }
}
