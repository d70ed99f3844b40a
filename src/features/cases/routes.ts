/*
 * Ties the addresses of the case pages to their titles, display flags and components. Each
 * component sits behind a dynamic import in a function, so loading this table loads no page; a
 * page's code comes when its function is called. The table is used twice: as a value through the
 * default export, and as a type through the module declaration at the end.
 */
import { defineRoutes } from '@/kit/pages'

const routes = defineRoutes({
  '/grassrootsGovernance/worker/focusCase/casekList': {
    title: '三类案件管理',
    titleButton: 'records',
    watermark: true,
    page: () => import('./CaseList.vue'),
  },
  '/grassrootsGovernance/worker/focusCase/entry': {
    title: '三类案件',
    page: () => import('./CaseEntry.vue'),
  },
  '/grassrootsGovernance/worker/focusCase/viewModel': {
    title: '三类案件',
    watermark: true,
    page: () => import('./CaseDetail.vue'),
  },

  // A precise query: its form, its figures, and one region in figures.
  '/grassrootsGovernance/worker/focusCaseQuery/focusCaseQuerySearch': {
    title: '三类案件查询',
    watermark: true,
    page: () => import('./queries/QueryForm.vue'),
  },
  '/grassrootsGovernance/worker/focusCaseQuery/preciseQueryList': {
    title: '三类案件查询',
    titleButton: 'query',
    watermark: true,
    page: () => import('./queries/Overview.vue'),
  },
  '/grassrootsGovernance/worker/focusCaseQuery/preciseQueryDetail': {
    title: '三类案件查询',
    watermark: true,
    page: () => import('./queries/RegionSheet.vue'),
  },
  '/grassrootsGovernance/gridManagement/gridResidentQuery/gridResidentDetail': {
    title: '网格居民查询',
    watermark: true,
    // The same component serves two addresses. A change to RegionSheet.vue therefore also shows
    // under the title for grid residents, outside the case queries.
    page: () => import('./queries/RegionSheet.vue'),
  },

  // Risks found in cases, pushed to those who must act.
  '/grassrootsGovernance/worker/focusCaseWarning/warningList': {
    title: '三类案件风险评估推送',
    watermark: true,
    page: () => import('./pushes/PushList.vue'),
  },
  '/grassrootsGovernance/worker/focusCaseWarning/warningDeal': {
    title: '三类案件风险评估推送',
    watermark: true,
    page: () => import('./pushes/PushActions.vue'),
  },
  '/grassrootsGovernance/worker/focusCaseWarning/taskPublish': {
    title: '发布任务',
    page: () => import('./pushes/PushTask.vue'),
  },
  '/grassrootsGovernance/worker/focusCaseWarning/needPerson': {
    title: '涉案人员转帮扶对象',
    page: () => import('./pushes/PartiesToHelp.vue'),
  },

  '/grassrootsGovernance/worker/policeFocusCase/policeInfCasekList': {
    title: '三类案件警情',
    watermark: true,
    page: () => import('./alerts/AlertList.vue'),
  },
  '/grassrootsGovernance/worker/policeFocusCase/viewModel': {
    title: '三类案件警情',
    watermark: true,
    page: () => import('./alerts/AlertDetail.vue'),
  },

  // What somebody, or a grid, has on record.
  '/grassrootsGovernance/personInvolvedCase/involvedCaseIndex': {
    title: '涉案记录',
    watermark: true,
    page: () => import('./involved/PersonRecords.vue'),
  },
  '/grassrootsGovernance/personInvolvedCase/gridInvolveCaseIndex': {
    title: '发案记录',
    watermark: true,
    page: () => import('./involved/GridRecords.vue'),
  },
})
export default routes

/**
 * Merges the type of this table into the page kit's PageTables under the key "cases". Being a type
 * only, it adds nothing at run time, and a path that is renamed above changes the type with it.
 */
declare module '@/kit/pages/address' {
  interface PageTables {
    cases: typeof routes
  }
}
