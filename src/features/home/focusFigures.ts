/*
 * Describes the figures that the focus panels choose from: each ties a caption and unit to a field
 * of the loaded data and to the list page behind it. Figures that vary in title or filter are
 * functions, the others constants shared between dashboards.
 */
import type { PageAddress } from '@/kit/pages'
import type { FocusFigure } from './dashboard'

const DISPUTES = '/disputesResolvePlatform/handleList/disputeList'
const PERSONS = '/grassrootsGovernance/wenkong/needHelPersonnelQuery/preciseQueryListNew'
const GRIDS = '/grassrootsGovernance/gridManagement/grid/index'
/**
 * The last two are the parameter names the list expects. In June, openFigure fills firstDay with
 * the 1st at 00:00:00 and lastDay with the 30th at 23:59:59.
 */
const thisMonth: FocusFigure['within'] = ['month', 'firstDay', 'lastDay']

export const disputes: FocusFigure = {
  name: '矛盾纠纷',
  field: 'disputes_all',
  unit: '起',
  path: `${DISPUTES}?pageName=矛盾纠纷`,
}
export const unsolved: FocusFigure = {
  name: '未化解',
  field: 'disputes_fail',
  unit: '起',
  path: `${DISPUTES}?type=whj&pageName=未化解`,
}
/**
 * Reads the same field as unsolved, so both show the same number; only the caption and the list's
 * type differ.
 */
export const failed: FocusFigure = {
  name: '调解失败',
  field: 'disputes_fail',
  unit: '起',
  path: `${DISPUTES}?type=tjsb&pageName=调解失败`,
}
/**
 * The caption and the list's title may differ: disputesOfMonth('当月矛盾纠纷', '当月纠纷') shows the first
 * and opens the list with the second.
 */
export const disputesOfMonth = (name: string, pageName = name): FocusFigure => ({
  name,
  field: 'disputes_month_all',
  unit: '起',
  path: `${DISPUTES}?pageName=${pageName}`,
  within: thisMonth,
})
export const solvedThisMonth: FocusFigure = {
  name: '当月化解',
  field: 'disputes_month_finish',
  unit: '起',
  path: `${DISPUTES}?type=tjcg&pageName=当月化解`,
  within: thisMonth,
}
export const events: FocusFigure = {
  name: '案事件',
  field: 'event_all',
  unit: '起',
  path: '/grassrootsGovernance/eventReport/reportingList/index?pageTitle=案事件',
}
export const cases: FocusFigure = {
  name: '三类案件',
  field: 'case_inf',
  unit: '起',
  path: '/grassrootsGovernance/worker/focusCase/casekList?pageName=三类案件',
}

/**
 * The keys serve as caption and as pageName, so renaming one also changes what the list is asked
 * for.
 */
const personFields = {
  帮扶对象: 'need_help_resident',
  新增帮扶: 'need_help_resident_month_add',
  失管漏控: 'no_help_resident',
  非正常上访: 'need_help_resident_type_2',
} as const
type PersonFigure = keyof typeof personFields
const personList = (query: string): PageAddress => `${PERSONS}?${query}`

/** Persons needing help; the list takes its filter from its title. */
export const persons = (name: PersonFigure, path = personList(`pageName=${name}`)): FocusFigure => ({
  name,
  field: personFields[name],
  unit: '人',
  path,
})
/** The same for the user's own organisation only. */
export const ownPersons = (name: PersonFigure) => persons(name, personList(`member=true&pageName=${name}`))

/**
 * The number in the field is not the list's gridType: 03 goes with 2 here, and 02 with 1 in
 * watchedGrids.
 */
export const keyGrids: FocusFigure = {
  name: '重点网格',
  field: 'grid_type_03',
  unit: '个',
  path: `${GRIDS}?gridType=2&pageTitle=重点网格`,
}
export const watchedGrids: FocusFigure = {
  name: '关注网格',
  field: 'grid_type_02',
  unit: '个',
  path: `${GRIDS}?gridType=1&pageTitle=关注网格`,
}
export const renovations: FocusFigure = {
  name: '场所整治',
  field: 'grid_record',
  unit: '起',
  path: '/grassrootsGovernance/gridManagement/guagouGrid/taskAllList',
}
