/*
 * Lists dispute steps that have run past their time and lets callers send, list and read reminders
 * about them. Steps and reminders both come from the flow; the handlers filter and page what it
 * returns and shape it for the reader. A reminder goes in through send and is read back from the
 * sender's or the receiver's side.
 */
import { disputesResolveNotify } from '@/features/disputes/api'
import type { DisputeReminderQuery, DisputeReminderToSend } from '@/features/disputes/supervision/records'
import { findFile } from '../files/store'
import { lateness, type Reminder } from '../machinery/flow'
import { paged, play, refuse, type Who } from '../machinery/play'
import flow, { reminderOf } from './flow'
import type { Dispute } from './records'

function listed(
  reminders: Reminder<Dispute>[],
  {
    orgName = '',
    remindType,
    page,
    limit,
    sorts,
  }: { [Field in keyof DisputeReminderQuery]: string | undefined },
) {
  // remindType arrives as text, so "0" is a condition too, while an empty one asks nothing. The
  // organisation may match on either side, the sender or the one reminded.
  const rows = reminders
    .filter(({ type }) => !remindType || type === Number(remindType))
    .filter(({ from, about }) => [from, about.to].some((org) => org.orgName.includes(orgName)))
  // Sorting works on the fields of the stored reminders, before reminderOf reshapes the rows of
  // the page.
  const { content, ...totals } = paged(rows, { page, limit, sorts })
  return { ...totals, content: content.map(reminderOf) }
}

const send = (type: 0 | 1) => (given: DisputeReminderToSend, who: Who) => {
  const { nodeId, node: note, limitTime } = given
  // Files are looked up before the reminder is made, so an unknown id is refused first.
  const files = given.files.map((id) => ({ id, name: findFile(who.world, id)?.name ?? refuse('附件不存在') }))
  flow.remind(who, nodeId, { type, note, limitTime, files })
  return null
}

/** What is past its time, and the reminders about it. */
export default play(disputesResolveNotify, {
  getDaiDubanList({ keyWord, page, limit }, who) {
    const late = flow.late(who).filter(({ record }) => record.name.includes(keyWord))
    const { content, ...totals } = paged(late, { page, limit, sorts: '-createdDate' })
    return {
      ...totals,
      content: content.map((step) => {
        const { record, to } = step
        const { days, hours } = lateness(who.world, step)
        // Steps are compared by identity, so reminders about other steps of the same dispute do
        // not count.
        const reminders = flow.reminders(who.world).filter(({ about }) => about === step)
        return {
          id: step.id,
          fnId: step.id,
          mainId: record.id,
          name: record.name,
          fnTargetOrgId: to.orgId,
          fnTargetOrgName: to.orgName,
          fnTargetUserId: to.userId,
          fnTargetUserName: to.userName,
          typeId: `mediate_type_${record.type.innerId}`,
          typeDesc: record.type.text,
          riskLevelDesc: record.riskLevelDesc,
          linkman: record.linkman,
          userName: record.userName,
          deffDay: String(days),
          deffHour: String(hours),
          remindCt: String(reminders.length),
        }
      }),
    }
  },
  sendCuiBan: send(0),
  sendDuBan: send(1),
  getSendNotifyList: (query, who) => listed(flow.sent(who), query),
  getReceiveNotifyList: (query, who) => listed(flow.received(who), query),
  openNotify({ remindId }, who) {
    flow.openReminder(who, remindId)
    return null
  },
  viewNotifyDetail({ remindId }, who) {
    // The search covers what the caller has sent or received; a reminder between others is
    // answered as one that does not exist.
    const mine = [...flow.sent(who), ...flow.received(who)]
    return reminderOf(mine.find(({ id }) => id === remindId) ?? refuse('该催督办不存在'))
  },
})
