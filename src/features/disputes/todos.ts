/*
 * Tells for each kind of dispute to-do which page opens and with what query. Each `open` gets the
 * record behind the to-do and gives an address from routes.ts with its parameters, or nothing
 * usable when the dispute or step is absent.
 */
import { me } from '@/backend/me'
import { defineTodos, type Handling } from '@/backend/todos'

interface Step {
  eventReport?: { id: string; reportStatusCategory?: string | number }
  node?: { id: string; taskId?: string; bizCode?: string }
}
interface Reminder {
  id: string
  nodeId: string
  remindType: string | number
  izHandle: boolean
  disputesInfo?: { id: string; status?: string | number }
}

/** Where the user handles a step that waits for him. */
export function handlingOf({ eventReport, node }: Step): Handling | undefined {
  if (!eventReport || !node) return
  // `taskId` and `bizCode` may be undefined and are passed on as they are.
  const query = { id: eventReport.id, nodeid: node.id, taskId: node.taskId, bizCode: node.bizCode }
  // Township centres sort disputes from the public themselves.
  return me.is('townCentre') && String(eventReport.reportStatusCategory) === '10003'
    ? ['/disputesResolvePlatform/handleDetail/handleDetailTwo', { ...query, pageTitle: '矛盾纠纷研判分流' }]
    : ['/disputesResolvePlatform/handleDetail/handleDetailOne', query]
}

export default defineTodos({
  MDJF_BL: {
    name: '矛盾纠纷办理',
    type: '矛盾纠纷',
    open: handlingOf,
  },
  MDJF_SP: {
    name: '矛盾纠纷审批',
    type: '矛盾纠纷',
    open: ({ eventReport, node }: Step) =>
      eventReport &&
      node && [
        '/disputesResolvePlatform/submittedApproval/approval',
        { id: eventReport.id, nodeId: node.id },
      ],
  },
  MDJF_RECIVE_CDB: {
    name: '矛盾纠纷催督办',
    type: '矛盾纠纷',
    // Two ids meet here: the reminder's own becomes `remindId`, while `id` in the query is the
    // dispute's. Without `disputesInfo` there is no page to open.
    open: ({ id, disputesInfo, nodeId, remindType, izHandle }: Reminder) =>
      disputesInfo && [
        '/disputesResolvePlatform/notify/receiveDetail',
        { remindId: id, id: disputesInfo.id, nodeId, remindType, status: disputesInfo.status, izHandle },
      ],
  },
})
