/*
 * Answers the calls of the early warning api out of the sandbox's world. A launch checks the right
 * to warn, the reason and the recipients, then starts two steps of the flow and stores the record.
 * Later calls name a step by `sourceId` and let the flow move it on, while the lists read either
 * the stored warnings or the flow's steps. `refuse` ends a call, so the checks of a launch stand
 * before its changes.
 */
import type { StepOpinion } from '@/backend/flowNode'
import { levelOf } from '@/backend/me'
import { earlyWarningApi } from '@/features/warnings/api'
import { OTHER, reasonText, type Reason } from '@/features/warnings/reasons'
import type { NeedHelpWarn, WarningLaunch } from '@/features/warnings/records'
import { personOf } from '../care/persons'
import { filesOf } from '../files/store'
import type { TakenStep } from '../machinery/flow'
import { paged, play, refuse, type Who } from '../machinery/play'
import { timeText, type World } from '../machinery/world'
import { liesIn } from '../prefecture/regions'
import flow, { responsibleFor, warnings } from './flow'
import { warningAbout, type Warning } from './records'

const warningOf = (world: World, id: string) =>
  warnings(world).find((warning) => warning.id === id) ?? refuse('预警记录不存在')

/** With the stage that it has reached. */
const shown = (world: World, warning: Warning): NeedHelpWarn => ({
  ...warning,
  currFlowNodeId: flow.stepsOf(world, warning).findLast(({ step }) => /^\d+$/.test(step))?.id ?? '',
})

/** Whoever answers for a person may warn, and whoever works where he lives. */
const launch = (isOutside: boolean) => (given: WarningLaunch, who: Who) => {
  const { world, user, org } = who
  const person = personOf(world, given.bizId)
  // An organisation with `properties` 5 is compared by its own id with the person's `reGridId`;
  // others count as near when the person's region lies in theirs.
  const isNear = org.properties === 5 ? person.reGridId === org.id : liesIn(person.regionCode, org.regionCode)
  if (!isNear && !person.responsiblePeopleList.some(({ targetUserId }) => targetUserId === user.id))
    refuse('您没有对该帮扶对象发出预警的权限')
  // Looked up even for `OTHER`, so a code without a text at this level is refused before any free
  // text is read.
  const reason = reasonText(given.warnContentCode as Reason, levelOf(org)) ?? refuse('请选择预警内容')
  // Ids go on from the seeded ones: with 3 warnings stored, the next is `warning-4`. This stays
  // unique only while none is removed.
  const warning = warningAbout(world, person, `warning-${warnings(world).length + 1}`, {
    userId: user.id,
    orgId: org.id,
    isOutside,
    warnContent: given.warnContentCode === OTHER ? given.warnContent || refuse('请填写预警内容') : reason,
    warnTime: timeText(world.now()),
  })
  // The ids are those of the entries in the person's list, not of users. Without ids everyone in
  // the list is told; an empty array leaves nobody and is refused.
  const to = responsibleFor(warning, given.targetUserIds)
  if (!to.length) refuse('请设置责任人')
  flow.start(who, warning, { to }, 'told')
  // Runs beside the notice just started: `told` goes to the people in `to`, this stage names
  // nobody.
  flow.start(who, warning, {}, isOutside ? '10024' : '10021')
  warnings(world).push(warning)
  return null
}

const act =
  (move: string) =>
  ({ sourceId, note, noteFileIdList }: StepOpinion, who: Who) => {
    flow.take(who, sourceId, move, { content: note, note, files: filesOf(who.world, noteFileIdList) })
    return null
  }

/**
 * An empty word is part of every text, so a list without a filter keeps its warnings. A missing
 * phone or card number just does not match.
 */
const finds = ({ bizName, needHelpResident }: Warning, word = '') =>
  [bizName, needHelpResident?.mobile, needHelpResident?.idCard].some((text) => text?.includes(word))
const nodes = (steps: TakenStep<Warning>[], { filter, page, limit }: Record<string, string | undefined>) =>
  paged(
    steps.filter(({ record }) => finds(record, filter)).map(flow.node),
    // The newest come first already.
    { page, limit },
  )

export default play(earlyWarningApi, {
  launchEarlyWarning: launch(false),
  launchOutAreaEarlyWarning: launch(true),
  getEarlyWarningList({ bizId, warnUserId, filter, page, limit }, { world }) {
    const found = warnings(world).filter(
      (warning) =>
        (!bizId || warning.bizId === bizId) &&
        (!warnUserId || warning.userId === warnUserId) &&
        finds(warning, filter),
    )
    const { content, ...totals } = paged(found, { page, limit, sorts: '-warnTime' })
    // Stages are looked up for this page's warnings only. After the steps `told`, `10021` and
    // `townTask`, the id of the `10021` step is shown, as only names made of digits count.
    return { ...totals, content: content.map((warning) => shown(world, warning)) }
  },
  getEarlyWarningDetail: ({ id }, { world }) => shown(world, warningOf(world, id)),
  // Narrows the to-do list, so a step not yet received stands in both.
  getEarlyWarningNoReceiveList: (asked, who) =>
    nodes(
      flow.waiting(who).filter(({ received }) => !received),
      asked,
    ),
  receiveEarlyWarning({ sourceId }, who) {
    flow.receive(who, sourceId)
    return null
  },
  getEarlyWarningToDoList: (asked, who) => nodes(flow.waiting(who), asked),
  getEarlyWarningDoneList: (asked, who) => nodes(flow.handled(who), asked),
  getFlowNodeOne: ({ id }, { world }) => flow.nodeOf(world, id),
  getWarnTimeLine: ({ id }, { world }) => flow.timeline(world, warningOf(world, id)),

  warnFlowShangBao: act('上报'),
  warnFlowHandleSubTask: act('任务办理'),
  warnFlowFinishTask: act('任务结束'),
  // Whatever note or files come with the call are dropped for a fixed note.
  warnFlowReading: ({ sourceId }, who) => act('收阅')({ sourceId, note: '已收阅', noteFileIdList: [] }, who),
  warnFlowReleaseTask(given, who) {
    flow.giveTask(who, '发布任务', given, filesOf(who.world, given.noteFileIdList))
    return null
  },
  /** Whoever answers for the person hears what is asked of him. */
  warnFlowXszfsjBanJie(given, who) {
    // Taken first: if the flow refuses the move, nobody is sent a demand.
    act('工作要求')(given, who)
    const { record } = flow.find(who.world, given.sourceId)
    const files = filesOf(who.world, given.noteFileIdList)
    flow.start(who, record, { to: responsibleFor(record), note: given.note, files }, 'demand')
    return null
  },
})
