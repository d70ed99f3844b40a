import { packed, unpacked, type PagePath, type QueryValues } from '@/kit/pages'
import type { TodoCode, TodoPayload, UniTodoItem } from './records'

/** The page that handles an item, with its query. */
export type Handling = [path: PagePath, query?: QueryValues]

export type TodoCountKey =
  | 'disWaitCount'
  | 'disWaitSpCount'
  | 'disWaitCdbCount'
  | 'caseWaitCount'
  | 'caseWaitSpCount'
  | 'caseWaitCdbCount'
  | 'specAdjustCount'
  | 'specWarningCount'
  | 'specRgCount'
  | 'gridAdjustCount'
  | 'gridZzCount'
  | 'taskListCount'
  | 'wlPersonCount'
  | 'qfqzWaitCount'
  | 'sjjbWaitCount'
  | 'caseNewWaitCount'
  | 'eventNortifyCount'
  | 'wangGeFJGLSHCount'

export interface TodoKind {
  /** Storage key of the number of items that wait. */
  key?: TodoCountKey
  /** What the to-do centre labels the item with. */
  type?: '矛盾纠纷' | '案事件' | '帮扶对象' | '网格' | '任务清单' | '群防共治' | '外来人员'
  /** A kind without a page stays in the list and cannot be opened. */
  open?: (payload: TodoPayload, item: UniTodoItem, roleId: string) => Handling | false | undefined
}

declare module '@/kit/storage' {
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type
  interface StorageKeys extends Record<TodoCountKey, number> {}
}

/** Roles of a township centre that sort disputes from the public themselves. */
const triageRoles = ['xiangjizongzhizhongxin_06', 'zongzhizhongxin_01', 'zongzhizhongxin_03']

/** A step of an adjustment belongs to the township centre first and to the deputy secretary then. */
const adjustment =
  (first: PagePath, second: PagePath): TodoKind['open'] =>
  ({ id, withBizId, bizCode = '' }) => {
    const path = { 20021: first, 20031: second }[bizCode]
    return path && [path, { nodeId: id, withBizId }]
  }

/** Every kind of work that can wait for a user. */
export const todoKinds: Record<TodoCode, TodoKind> = {
  MDJF_BL: {
    key: 'disWaitCount',
    type: '矛盾纠纷',
    open({ eventReport, node }, _, roleId) {
      if (!eventReport || !node) return
      const query = { id: eventReport.id, nodeid: node.id, taskId: node.taskId, bizCode: node.bizCode }
      return triageRoles.includes(roleId) && String(eventReport.reportStatusCategory) === '10003'
        ? [
            '/disputesResolvePlatform/handleDetail/handleDetailTwo',
            { ...query, pageTitle: '矛盾纠纷研判分流' },
          ]
        : ['/disputesResolvePlatform/handleDetail/handleDetailOne', query]
    },
  },
  MDJF_SP: {
    key: 'disWaitSpCount',
    type: '矛盾纠纷',
    open: ({ eventReport, node }) =>
      eventReport &&
      node && [
        '/disputesResolvePlatform/submittedApproval/approval',
        { id: eventReport.id, nodeId: node.id },
      ],
  },
  MDJF_RECIVE_CDB: {
    key: 'disWaitCdbCount',
    type: '矛盾纠纷',
    open: ({ id, disputesInfo, nodeId, remindType, izHandle }) =>
      disputesInfo && [
        '/disputesResolvePlatform/notify/receiveDetail',
        { remindId: id, id: disputesInfo.id, nodeId, remindType, status: disputesInfo.status, izHandle },
      ],
  },
  ASJ_BL: {
    key: 'caseWaitCount',
    type: '案事件',
    open: ({ eventReport, node }) =>
      eventReport &&
      node && [
        '/grassrootsGovernance/eventReport/eventhandle/detail/detail',
        { id: eventReport.id, nodeid: node.id, nodeFeature: node.nodeFeature },
      ],
  },
  ASJ_SP: { key: 'caseWaitSpCount', type: '案事件' },
  ASJ_RECIVE_CDB: { key: 'caseWaitCdbCount', type: '案事件' },
  BFDX_DTTZ: {
    key: 'specAdjustCount',
    type: '帮扶对象',
    open: adjustment(
      '/grassrootsGovernance/needHelpPersonnel/dynamicTurn/handle',
      '/grassrootsGovernance/needHelpPersonnel/dynamicTurn/approval',
    ),
  },
  BFDX_YJ: {
    key: 'specWarningCount',
    type: '帮扶对象',
    open: ({ id, withBizId }) => [
      '/grassrootsGovernance/needHelpPersonnel/earlyWarning/detail',
      { taskId: id, type: 'refresh', withBizId },
    ],
  },
  BFDX_RG: {
    key: 'specRgCount',
    type: '帮扶对象',
    open(person) {
      const step = { 0: 'handle', 1: 'approval' }[person.flowStatus ?? 0] as 'handle' | 'approval' | undefined
      return (
        step && [`/grassrootsGovernance/needHelpPersonnel/firstEnter/${step}`, { personInfo: packed(person) }]
      )
    },
  },
  WG_DTTZ: {
    key: 'gridAdjustCount',
    type: '网格',
    open: adjustment(
      '/grassrootsGovernance/gridExamine/applyDetailOne',
      '/grassrootsGovernance/gridExamine/applyDetailTwo',
    ),
  },
  WG_ZZ: {
    key: 'gridZzCount',
    type: '网格',
    open: ({ id }) => ['/grassrootsGovernance/gridManagement/guagouGrid/handleTask', { id }],
  },
  RWQD_BL: {
    key: 'taskListCount',
    type: '任务清单',
    open: () => ['/grassrootsGovernance/superiorTask/handleTask'],
  },
  WLRY_LGQR: {
    key: 'wlPersonCount',
    type: '网格',
    open: ({ id }) => [
      '/grassrootsGovernance/gridManagement/alienPersonnel/outFlowConFirm',
      { personId: id },
    ],
  },
  QFQZ_GZKZ: {
    key: 'qfqzWaitCount',
    type: '群防共治',
    open: () => ['/grassrootsGovernance/qfgzManage/receiveTask/index'],
  },
  SHANGJI_JIAOBAN: {
    key: 'sjjbWaitCount',
    type: '任务清单',
    open: ({ id }) => ['/grassrootsGovernance/superiorTask/dealModel', { mainId: id }],
  },
  EVENT_FLOW: {
    key: 'caseNewWaitCount',
    type: '案事件',
    open: ({ eventReport, flow }) =>
      eventReport &&
      flow && [
        '/grassrootsGovernance/eventReport/eventhandle/detail/detail',
        { id: eventReport.id, flowId: flow.id },
      ],
  },
  EVENT_FLOW_REMIND: {
    key: 'eventNortifyCount',
    type: '案事件',
    open: (reminder) => [
      '/grassrootsGovernance/eventReport/notify/receiveDetail',
      {
        remindId: reminder.id,
        eventId: reminder.eventId,
        flowId: reminder.flowId,
        remindInfo: packed(reminder),
      },
    ],
  },
  WG_FJGLSH: {
    key: 'wangGeFJGLSHCount',
    open: (_, { id }) => ['/grassrootsGovernance/gridManagement/gridGrading/confirmedApplyDetail', { id }],
  },
  WLRY_WBLJZZTS: {
    type: '外来人员',
    open: ({ id, mainId }) => [
      '/grassrootsGovernance/gridManagement/alienPersonnel/personSendConfirm',
      { personId: mainId, sendId: id },
    ],
  },
  CZF_TS: {
    open: ({ id, mainId }) => [
      '/grassrootsGovernance/rentalHouseManagement/rentalHouse/pcsHandle',
      { mainId, id },
    ],
  },
}

/** The backend may send kinds that this version does not know. */
export const kindOf = ({ bizCode }: UniTodoItem): TodoKind => todoKinds[bizCode as TodoCode] ?? {}

/** Where an item is handled by a user in this role; undefined when it has no page. */
export function handlingOf(item: UniTodoItem, roleId: string) {
  const { extJson } = item
  const payload = typeof extJson === 'string' ? unpacked(extJson) : extJson
  return kindOf(item).open?.(payload ?? {}, item, roleId) || undefined
}
