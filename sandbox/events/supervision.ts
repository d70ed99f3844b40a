/*
 * Answers the supervision calls on top of the event flow, which holds the steps and reminders.
 * Overdue steps are listed with the number of reminders about them, and a reminder can be sent for
 * such a step and later opened. Both lists of reminders take the same way: filter, cut out a page,
 * then shape what is left for the caller.
 */
import { eventFlowV2Api } from '@/features/events/api'
import type { EventReminder, ReminderQuery } from '@/features/events/supervision/records'
import { lateness, type Reminder } from '../machinery/flow'
import { paged, play } from '../machinery/play'
import flow, { receivedReminder } from './flow'
import type { StoredEvent } from './records'

type Sent = Reminder<StoredEvent>

/** The holder's name stands where his own side reads the sender's. */
const sentReminder = (reminder: Sent): EventReminder => ({
  ...receivedReminder(reminder),
  remindOrgName: reminder.about.to.orgName,
})

/** A page of those that a query asks for. */
function listed(
  reminders: Sent[],
  { keyWord = '', remindType, ...page }: { [Field in keyof ReminderQuery]?: string | undefined },
  shown: (reminder: Sent) => EventReminder,
) {
  // The type arrives as text and is compared as a number. '0' is not empty, so it does ask for
  // type 0.
  const rows = reminders.filter(
    ({ about, type }) => about.record.title.includes(keyWord) && (!remindType || type === Number(remindType)),
  )
  // Paging comes before shaping, so sorting works on the fields of the stored reminders, and only
  // one page of them is converted.
  const { content, ...totals } = paged(rows, page)
  return { ...totals, content: content.map(shown) }
}

/** What is past its time, and the reminders about it. */
export default play(eventFlowV2Api, {
  getSupervisionToDoList({ keyWord, page, limit }, who) {
    const late = flow.late(who).filter(({ record }) => record.title.includes(keyWord))
    const { content } = paged(late, { page, limit, sorts: '-createdDate' })
    return {
      data: content.map((step) => {
        const { id: eventId, title, eventType, eventLevel } = step.record
        const { days, hours } = lateness(who.world, step)
        // The step's id goes out as flowId, the value handleSendRemind takes back. Reminders are
        // counted by identity, so they must point to the same step object, not to a copy.
        return {
          id: step.id,
          flowId: step.id,
          eventId,
          eventTitle: title,
          eventType,
          eventLevel,
          flowTargetOrgName: step.to.orgName,
          timeOutDay: days,
          timeOutHour: hours,
          supervisionCount: flow.reminders(who.world).filter(({ about }) => about === step).length,
        }
      }),
    }
  },
  handleSendRemind({ flowId, note, remindType }, who) {
    // Anything but the number 1 is recorded as type 0.
    flow.remind(who, flowId, { note, type: remindType === 1 ? 1 : 0 })
    return null
  },
  /** What the caller's centre has sent, or all that was sent about an event, the oldest first. */
  getSendRemindList({ eventId, ...query }, who) {
    if (!eventId) return listed(flow.sent(who), query, sentReminder)
    // With an event id, reminders from the whole world count, not only the caller's. Keyword and
    // type are left aside, and the limit equals the number found, so all fit on one page.
    const about = flow.reminders(who.world).filter((one) => one.about.record.id === eventId)
    return listed(about, { limit: String(about.length), sorts: 'createdDate' }, sentReminder)
  },
  getReceiveSupervisionList({ openStatus, ...query }, who) {
    // A reminder waits while it is unopened and its step is not done. 'NO' asks for those; any
    // other value, or none, gives the rest, including unopened reminders whose step is done.
    const waits = ({ opened, about }: Sent) => !opened && !about.done
    const received = flow.received(who).filter((one) => waits(one) === (openStatus === 'NO'))
    return listed(received, query, receivedReminder)
  },
  viewSupervisionDetail({ remindId }, who) {
    flow.openReminder(who, remindId)
    return null
  },
})
