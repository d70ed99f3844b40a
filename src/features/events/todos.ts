/*
 * Maps each kind of to-do to a name, a type and, for some, a function that turns the to-do's data
 * into a page path and its parameters. `EVENT_FLOW` and `ASJ_BL` lead to the same detail page with
 * different parameters, while `ASJ_SP` and `ASJ_RECIVE_CDB` have no `open`.
 */
import { defineTodos } from '@/backend/todos'
import { packed } from '@/kit/pages'

interface Step {
  eventReport?: { id: string }
  flow?: { id: string }
  /** Of the older flow, in place of `flow`. */
  node?: { id: string; nodeFeature?: string }
}
interface Reminder {
  id: string
  eventId: string
  flowId: string
}

export default defineTodos({
  EVENT_FLOW: {
    name: '案事件办理',
    type: '案事件',
    // Yields no page unless both the report and the flow are there, so callers must expect an
    // empty result.
    open: ({ eventReport, flow }: Step) =>
      eventReport &&
      flow && [
        '/grassrootsGovernance/eventReport/eventhandle/detail/detail',
        { id: eventReport.id, flowId: flow.id },
      ],
  },
  EVENT_FLOW_REMIND: {
    name: '案事件催督办',
    type: '案事件',
    open: (reminder: Reminder) => [
      '/grassrootsGovernance/eventReport/notify/receiveDetail',
      {
        remindId: reminder.id,
        eventId: reminder.eventId,
        flowId: reminder.flowId,
        remindInfo: packed(reminder),
      },
    ],
  },
  ASJ_BL: {
    name: '案事件办理',
    type: '案事件',
    open: ({ eventReport, node }: Step) =>
      eventReport &&
      node && [
        '/grassrootsGovernance/eventReport/eventhandle/detail/detail',
        { id: eventReport.id, nodeid: node.id, nodeFeature: node.nodeFeature },
      ],
  },
  ASJ_SP: { name: '案事件审批', type: '案事件' },
  ASJ_RECIVE_CDB: { name: '案事件催督办', type: '案事件' },
})
