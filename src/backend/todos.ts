import type { PagePath, QueryValues } from '@/kit/pages'

/** Kinds of work that are counted by themselves, with the storage key of their number. */
export const todoCounts = {
  MDJF_BL: 'disWaitCount',
  MDJF_SP: 'disWaitSpCount',
  MDJF_RECIVE_CDB: 'disWaitCdbCount',
  ASJ_BL: 'caseWaitCount',
  ASJ_SP: 'caseWaitSpCount',
  ASJ_RECIVE_CDB: 'caseWaitCdbCount',
  BFDX_DTTZ: 'specAdjustCount',
  BFDX_YJ: 'specWarningCount',
  BFDX_RG: 'specRgCount',
  WG_DTTZ: 'gridAdjustCount',
  WG_ZZ: 'gridZzCount',
  RWQD_BL: 'taskListCount',
  WLRY_LGQR: 'wlPersonCount',
  QFQZ_GZKZ: 'qfqzWaitCount',
  SHANGJI_JIAOBAN: 'sjjbWaitCount',
  EVENT_FLOW: 'caseNewWaitCount',
  EVENT_FLOW_REMIND: 'eventNortifyCount',
  WG_FJGLSH: 'wangGeFJGLSHCount',
} as const
export type UniTodoCounts = Record<keyof typeof todoCounts, number>
export type TodoCountKey = (typeof todoCounts)[keyof typeof todoCounts]

/** Every kind of work that can wait for a user, by its business code. */
export type TodoCode = keyof typeof todoCounts | 'WLRY_WBLJZZTS' | 'CZF_TS' | 'SLAJ_TS'

declare module '@/kit/storage' {
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type
  interface StorageKeys extends Record<TodoCountKey, number> {}
}

/** The page that handles an item, with its query. */
export type Handling = [path: PagePath, query?: QueryValues]

/** What every item tells besides what its kind brings along. */
export interface TodoItem {
  id: string
  bizCode: string
  /** The name of its kind. */
  bizCodeName: string
  title: string
  createdDate: string
}

export interface TodoKind {
  name: string
  /** What the to-do centre labels the item with. */
  type?: '矛盾纠纷' | '案事件' | '帮扶对象' | '网格' | '任务清单' | '群防共治' | '外来人员' | '三类案件'
  /** `payload` is what the kind brings along for its page. A kind without a page stays in the list and cannot be opened. */
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  open?: (payload: any, item: TodoItem) => Handling | false | undefined
}

/** A room tells in its `todos.ts` which of its work can wait for somebody, and which page handles it. */
export const defineTodos = (kinds: { [Code in TodoCode]?: TodoKind }) => kinds

/** A step of an adjustment belongs to the township centre first and to the deputy secretary then. */
export const adjustmentPages =
  (first: PagePath, second: PagePath): NonNullable<TodoKind['open']> =>
  ({ id, withBizId, bizCode }: { id: string; withBizId: string; bizCode: string | number }) => {
    const path = { 20021: first, 20031: second }[bizCode]
    return path && [path, { nodeId: id, withBizId }]
  }
