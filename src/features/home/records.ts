import type { Packed } from '@/kit/pages'

/** Waiting work of every kind, by its business code. */
export interface UniTodoCounts {
  MDJF_BL: number
  MDJF_SP: number
  MDJF_RECIVE_CDB: number
  ASJ_BL: number
  ASJ_SP: number
  ASJ_RECIVE_CDB: number
  BFDX_DTTZ: number
  BFDX_YJ: number
  BFDX_RG: number
  WG_DTTZ: number
  WG_ZZ: number
  RWQD_BL: number
  WLRY_LGQR: number
  QFQZ_GZKZ: number
  SHANGJI_JIAOBAN: number
  EVENT_FLOW: number
  EVENT_FLOW_REMIND: number
  WG_FJGLSH: number
}

/** Kinds that are listed but not counted by themselves. */
export type TodoCode = keyof UniTodoCounts | 'WLRY_WBLJZZTS' | 'CZF_TS'

/** What a kind of work brings along for the page that handles it; each kind fills its own fields. */
export interface TodoPayload {
  id?: string
  mainId?: string
  withBizId?: string
  bizCode?: string | number
  flowStatus?: number
  eventId?: string
  flowId?: string
  nodeId?: string
  remindType?: string
  izHandle?: boolean
  eventReport?: { id: string; reportStatusCategory?: string | number }
  disputesInfo?: { id: string; status?: string | number }
  flow?: { id: string }
  node?: { id: string; taskId?: string; bizCode?: string; nodeFeature?: string }
}

/** One piece of work that waits for the user's role. */
export interface UniTodoItem {
  id: string
  bizCode: string
  bizCodeName: string
  title: string
  createdDate: string
  /** Some kinds come without one, or with its text. */
  extJson?: TodoPayload | Packed<TodoPayload> | null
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
