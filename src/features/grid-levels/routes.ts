/*
 * Maps the addresses of the grid-level pages to their titles, options and page components, in one
 * table handed to `defineRoutes`. Ordinary pages are given as functions that import a `.vue` file
 * on call, so its code is loaded once the page is asked for. The pages that choose a responsible
 * person come instead from two pickers built here as the module loads, each shared by three
 * addresses. The module declarations at the end add the table and the pickers' answers to the
 * types of the page kit, so addresses, pickers and answer types have to change together.
 */
import { responsiblePicker } from '@/features/responsible'
import { responsibleSlots, type ResponsiblePerson } from '@/features/responsible/records'
import { defineRoutes } from '@/kit/pages'
import { levelSlots } from './levels'

/** A given slot is asked for by name; without one a person takes any of them. */
const forGrid = responsiblePicker({ slots: levelSlots.slice(0, 3) })
/**
 * The picker for persons gets the whole of `responsibleSlots`. The one for grids takes indexes 0,
 * 1 and 2 of `levelSlots` and so stops before `levelSlots[3]`, the assessor, whom `useLevelSlots`
 * proposes by looking up the village secretary.
 */
const forPerson = responsiblePicker({ slots: responsibleSlots })

/**
 * Each key is a full address and must be unique, as in any object. Several addresses share a
 * component, so a change to a `.vue` file can reach more than one entry: look for its name in the
 * whole table first.
 */
const routes = defineRoutes({
  // Another type of a grid is applied for …
  '/grassrootsGovernance/gridManagement/grid/adjustment': {
    title: '网格动态调整',
    titleButton: 'records',
    watermark: true,
    page: () => import('./AdjustForm.vue'),
  },
  '/grassrootsGovernance/gridManagement/grid/keyGridAdjustment': {
    title: '重点问题入网',
    titleButton: 'records',
    watermark: true,
    // The same form as for the adjustment above, reached by a second address with another title.
    // Whatever is changed in `AdjustForm.vue` shows on both pages.
    page: () => import('./AdjustForm.vue'),
  },
  '/grassrootsGovernance/gridManagement/guagouGrid/adjustGridLevel': {
    title: '动态调整申请',
    watermark: true,
    page: () => import('./LeaderRequest.vue'),
  },
  '/grassrootsGovernance/gridManagement/guagouGrid/adjustHistory': {
    title: '动态调整申请已办记录',
    watermark: true,
    page: () => import('./TurnHistory.vue'),
  },
  '/grassrootsGovernance/gridManagement/grid/adjustmentApplyList': {
    title: '网格动态调整申请记录',
    watermark: true,
    page: () => import('./OwnTurns.vue'),
  },
  '/grassrootsGovernance/gridManagement/grid/adjustApplyDetail': {
    title: '网格动态调整详情',
    watermark: true,
    page: () => import('./TurnDetail.vue'),
  },
  '/grassrootsGovernance/gridManagement/grid/nodeDetailModel': {
    title: '办理详情',
    watermark: true,
    page: () => import('./StepPage.vue'),
  },
  '/grassrootsGovernance/gridManagement/adjustment/auditList': {
    title: '网格入网审核',
    watermark: true,
    page: () => import('./AuditList.vue'),
  },

  // … and decided by its township, the centre first, the deputy secretary then.
  '/grassrootsGovernance/gridExamine/adjustExamineList': {
    title: '网格动态调整审批',
    titleButton: 'records',
    watermark: true,
    page: () => import('./TurnTodos.vue'),
  },
  '/grassrootsGovernance/gridExamine/adjustExamineHistory': {
    title: '网格动态调整已办记录',
    watermark: true,
    // `TurnHistory.vue` also stands behind `guagouGrid/adjustHistory` above, so one component
    // serves the history of requests and that of approvals.
    page: () => import('./TurnHistory.vue'),
  },
  '/grassrootsGovernance/gridExamine/applyDetailOne': {
    title: '网格动态调整审核',
    watermark: true,
    page: () => import('./Review.vue'),
  },
  '/grassrootsGovernance/gridExamine/applyDetailTwo': {
    title: '网格动态调整审核',
    watermark: true,
    // Both detail addresses open `Review.vue` with equal titles and options; nothing but the
    // address tells them apart in this table.
    page: () => import('./Review.vue'),
  },
  '/grassrootsGovernance/gridExamine/adjustExamine': {
    title: '网格动态调整审核',
    watermark: true,
    page: () => import('./Decision.vue'),
  },

  // The centre proposes a level by itself, and the deputy secretary confirms it.
  '/grassrootsGovernance/dataAnalysisApplication/analysisKeyGrid/index': {
    title: '网格区域社会治安研判分级管理',
    watermark: true,
    reachBottomDistance: 20,
    page: () => import('./KeyGrids.vue'),
  },
  '/grassrootsGovernance/dataAnalysisApplication/analysisKeyGrid/keyGridDetail': {
    title: '研判分析',
    watermark: true,
    page: () => import('./KeyGrid.vue'),
  },
  '/grassrootsGovernance/dataAnalysisApplication/analysisKeyGrid/verify': {
    title: '研判分析',
    watermark: true,
    // The detail and the verify address share `KeyGrid.vue`. The persons further down are arranged
    // differently: there, detail and verify have a component each.
    page: () => import('./KeyGrid.vue'),
  },
  '/grassrootsGovernance/gridManagement/gridGrading/gridGrading': {
    title: '重点问题入网管理',
    watermark: true,
    page: () => import('./GradingEntries.vue'),
  },
  '/grassrootsGovernance/gridManagement/gridGrading/addConfirmed': {
    title: '重点问题入网',
    page: () => import('./GradingEntry.vue'),
  },
  '/grassrootsGovernance/gridManagement/gridGrading/confirmedApplyList': {
    title: '网格分级管理审核',
    titleButton: 'records',
    watermark: true,
    page: () => import('./GradingTodos.vue'),
  },
  '/grassrootsGovernance/gridManagement/gridGrading/confirmedApplyHistory': {
    title: '网格分级管理审核已办记录',
    watermark: true,
    page: () => import('./GradingHistory.vue'),
  },
  '/grassrootsGovernance/gridManagement/gridGrading/confirmedApplyDetail': {
    title: '网格分级管理审核',
    watermark: true,
    page: () => import('./Confirmation.vue'),
  },

  // Persons whom the analysis found in several cases.
  '/grassrootsGovernance/dataAnalysisApplication/analysisKeyPersonnel/index': {
    title: '推送人员研判',
    watermark: true,
    page: () => import('./PushedPersons.vue'),
  },
  '/grassrootsGovernance/dataAnalysisApplication/analysisKeyPersonnel/keyPersonnelDetail': {
    title: '研判分析',
    watermark: true,
    page: () => import('./PushedPerson.vue'),
  },
  '/grassrootsGovernance/dataAnalysisApplication/analysisKeyPersonnel/verify': {
    title: '研判分析',
    watermark: true,
    page: () => import('./PersonVerify.vue'),
  },

  // Who answers for a grid or a person, for the form that asks.
  '/grassrootsGovernance/gridExamine/addResponsible': { title: '添加责任人', page: forPerson },
  '/grassrootsGovernance/gridExamine/addResponsibleGrid': {
    title: '添加责任人',
    watermark: true,
    page: forGrid,
  },
  '/grassrootsGovernance/gridManagement/gridGrading/addResponsible': { title: '添加责任人', page: forPerson },
  '/grassrootsGovernance/gridManagement/gridGrading/addResponsibleGrid': {
    title: '添加责任人',
    watermark: true,
    page: forGrid,
  },
  '/grassrootsGovernance/dataAnalysisApplication/components/addResponsible': {
    title: '责任人添加',
    page: forPerson,
  },
  '/grassrootsGovernance/dataAnalysisApplication/components/addResponsibleGrid': {
    title: '责任人添加',
    page: forGrid,
  },
})
export default routes

/**
 * Declaration merging adds this table under a key of its own. Its type is taken from `routes`, so
 * entries added or renamed above are followed here without a second list.
 */
declare module '@/kit/pages/address' {
  interface PageTables {
    gridLevels: typeof routes
  }
}
/**
 * Here the addresses are written out by hand, one for each entry above that uses `forPerson` or
 * `forGrid`, three of either. A new picker address needs a line here too, spelled exactly like its
 * key in the table; a renamed one must be changed in both places. All six answer with one
 * `ResponsiblePerson`.
 */
declare module '@/kit/pages/pick' {
  interface PickerAnswers {
    '/grassrootsGovernance/gridExamine/addResponsible': ResponsiblePerson
    '/grassrootsGovernance/gridExamine/addResponsibleGrid': ResponsiblePerson
    '/grassrootsGovernance/gridManagement/gridGrading/addResponsible': ResponsiblePerson
    '/grassrootsGovernance/gridManagement/gridGrading/addResponsibleGrid': ResponsiblePerson
    '/grassrootsGovernance/dataAnalysisApplication/components/addResponsible': ResponsiblePerson
    '/grassrootsGovernance/dataAnalysisApplication/components/addResponsibleGrid': ResponsiblePerson
  }
}
