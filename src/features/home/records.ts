import type { TodoItem } from '@/backend/todos'
import type { Packed } from '@/kit/pages'

/** One piece of work that waits for the user's role. */
export interface UniTodoItem extends TodoItem {
  /** What its kind brings along. Some kinds come without, or with the text of it. */
  extJson?: object | Packed<object> | null
}

/** Counts beside the kinds of work: unread mail, tasks and advice of the law-popularisation action. */
export interface HomepageCounts {
  mail: number
  taskSub: number
  adviceRecordCount: number
}
export interface OtherPageCounts {
  gridDynamicTurn: number
  needHelpDynamicTurn: number
  /** Volunteer activities to approve. */
  activities: number
}

/** What the dashboards below the prefecture watch in the user's area; each role gets its share. */
export interface FocusFigures {
  disputes_all: number
  disputes_fail: number
  disputes_month_all: number
  disputes_month_finish: number
  event_all: number
  case_inf: number
  homicide: number
  need_help_resident: number
  need_help_resident_month_add: number
  /** Persons who petition outside the normal channels. */
  need_help_resident_type_2: number
  /** Persons nobody keeps in touch with. */
  no_help_resident: number
  grid_record: number
  grid_type_02: number
  grid_type_03: number
  grid_type_0_homicide: number
  grid_type_1_homicide: number
  grid_type_2_homicide: number
}

/** Totals of the tobacco backend, each with what today added. */
export interface TobaccoStat {
  zcfgCount: number
  zcfgNew?: number
  yczxCount: number
  yczxNew?: number
  zxCount: number
  zxNew?: number
  jyCount: number
  jyNew?: number
  tsCount: number
  tsNew?: number
  jbCount: number
  jbNew?: number
}

/** An open tobacco task on the home tab. */
export interface TobaccoTodo {
  flowNo: string
  content?: string
  bizCategoryCode: string
  bizCategoryName?: string
  flowStatus: number
  flowStatusDesc?: string
}

/** What waits in a tobacco unit: reports by kind, permits, and reports that lie too long. */
export interface TobaccoCounts {
  zx: number
  jy: number
  ts: number
  jb: number
  permit: number
  threeDays: number
  sevenDays: number
}
