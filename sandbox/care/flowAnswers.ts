/*
 * Answers the calls by which persons come onto the care ledger, change class, leave it and are
 * rated. A report is decided by the centre and by the deputy, and of these two decisions the
 * deputy's alone writes the person into the ledger, through enterPerson. An adjustment goes from
 * application to analysis to approval, and approval hands it to carryOut, which changes or removes
 * the person. Ratings tie in because a poor one bars the way to a lower class. The flows keep the
 * steps; the handlers here change the stored records that the lists read.
 */
import dayjs from 'dayjs'
import {
  confirmedResidentApi,
  dynamicTurnApi,
  effectEvaluateApi,
  needHelpConfirmedApi,
} from '@/features/care/api'
import {
  mayAdjust,
  removal,
  type ConfirmedDecision,
  type NeedHelpResident,
  type SentPerson,
  type TurnClass,
} from '@/features/care/records'
import { filesOf } from '../files/store'
import type { TakenStep } from '../machinery/flow'
import { paged, play, refuse, type Who } from '../machinery/play'
import { liesIn } from '../prefecture/regions'
import type { World } from '../machinery/world'
import { storedResponsible } from '../responsible/stored'
import { entryFlow, reportPerson, reports, sources, type Report } from './entries'
import { evaluationsOf, evaluationsSince } from './evaluations'
import { enterPerson, personOf, refuseHelped } from './persons'
import { needHelpPersons } from './records'
import { stabilityDetails, stabilityLevels } from './classification'
import { applicationFor, applications, removed, turnFlow, type Application } from './turns'

// Reports.

const reportOf = (world: World, id: string) =>
  reports(world).find((report) => report.id === id) ?? refuse('上报记录不存在')

/** Both who decide send the whole decision; the second one's counts. */
function decide(who: Who, step: 'centre' | 'deputy', decision: ConfirmedDecision) {
  const { world, org } = who
  const report = reportOf(world, decision.id)
  // izHelp runs against its name: 0 means that the person is to be helped and 1 that he is not, so
  // the checks for five responsible persons and for a double entry apply to 0.
  const { izHelp, helpReason, helpReasonFiles, responsiblePersonVOS } = decision
  const person = decision.needHelpResidentVO as SentPerson
  if (!izHelp && responsiblePersonVOS.length < 5) refuse('请完善责任人信息')
  if (!izHelp) refuseHelped(world, org.regionCode, person.idCard)
  // A report can have several steps of one kind; the last of them is the one decided.
  const taken = entryFlow.stepsOf(world, report).findLast((one) => one.step === step)
  entryFlow.take(who, taken?.id ?? '', 'decide', { content: helpReason })
  const responsible = storedResponsible(world, report.id, responsiblePersonVOS)
  // The deputy's call overwrites what the centre's call wrote here, so the report holds the latest
  // decision alone.
  Object.assign(report, {
    izHelp,
    izHelpDesc: izHelp ? '否' : '是',
    helpReason,
    person,
    responsible,
    helpReasonFileList: filesOf(world, helpReasonFiles),
  })
  // The centre's yes stays on the report. With the deputy's yes the person enters the ledger,
  // keeping the report's source and the responsible persons just stored in place of enterPerson's
  // defaults.
  if (step === 'deputy' && !izHelp)
    enterPerson({ world, org }, person, {
      formSource: report.formSource,
      responsiblePeopleList: responsible,
    })
  return null
}

type Asked = { [Field in 'page' | 'limit' | 'sorts' | 'filter']?: string | undefined }
/**
 * The filter is looked for in name, mobile and identity number, and an empty one lets everybody
 * through. The Set is needed because the lists are made from flow steps, and one report may come
 * with more than one step.
 */
const listed = (found: Report[], { filter = '', ...asked }: Asked) =>
  paged(
    [...new Set(found)].filter(({ name, mobile, idCard }) =>
      [name, mobile, idCard].some((text) => text.includes(filter)),
    ),
    asked,
  )

const entryAnswers = [
  ...play(confirmedResidentApi, {
    addHelpResident({ responsiblePersonObjVO: _, detailList: __, ...person }, who) {
      // The check covers the caller's own region and comes before the report is made, so somebody
      // already on that ledger leaves no report behind.
      refuseHelped(who.world, who.org.regionCode, person.idCard)
      const formSource = sources[who.org.properties] ?? '综治中心上报'
      reportPerson(who, person, { formSource, formSourceCode: 2 })
      return null
    },
  }),
  ...play(needHelpConfirmedApi, {
    handleHelpResidentNeedTodo: (decision, who) => decide(who, 'centre', decision),
    approvalHelpResidentNeedTodo: (decision, who) => decide(who, 'deputy', decision),
    getHelpResidentNeedTodoDetail({ id }, { world }) {
      // The stored report carries the person and the responsible persons inside it; the answer
      // wants the three side by side, so they are taken apart here. Before the first decision the
      // form's single detailName serves as detailNames.
      const { person, responsible, ...report } = reportOf(world, id)
      return {
        needHelpConfirmed: report,
        needHelpResidentVO: { ...person!, detailNames: person?.detailName ?? '' },
        responsiblePersonVOS: responsible,
      }
    },
    getHelpResidentTodoList: (asked, who) =>
      listed(
        entryFlow.waiting(who).map(({ record }) => record),
        asked,
      ),
    getHelpResidentDoneList: (asked, who) =>
      listed(
        entryFlow.handledInRole(who).map(({ record }) => record),
        // What was decided last comes first.
        { ...asked, sorts: undefined },
      ),
    getHelpResidentReportList({ entryOrgId: entered, confirmOrgId, ...asked }, { world, org }) {
      // Whoever names no organisation asks about somebody of his township.
      const isOwn = Boolean(entered || confirmOrgId)
      // Zeros in the last three digits widen a village to its township: 990821100001 becomes
      // 990821100000. Only the presence of entryOrgId or confirmOrgId matters here, not its value.
      // What the caller's own organisation entered is listed in either case; reports of others
      // must lie in the area and, when an organisation was named, the caller's properties must be
      // below 5.
      const area = isOwn ? org.regionCode : `${org.regionCode.slice(0, 9)}000`
      return listed(
        reports(world).filter(
          ({ entryOrgId, regionCode }) =>
            entryOrgId === org.id || ((!isOwn || org.properties < 5) && liesIn(regionCode, area)),
        ),
        asked,
      )
    },
  }),
]

// Adjustments.

const applicationOf = (world: World, id: string) =>
  applications(world).find((application) => application.id === id) ?? refuse('调整申请不存在')

/**
 * Status 1 is an adjustment under way; 0 and -1 are finished ones. Since applyDynamicTurn refuses
 * a second open one, the first found is the one that counts.
 */
const openOne = (world: World, id: string) =>
  applications(world).find(({ bizId, status }) => bizId === id && status === 1)

/** Nobody leaves for a lower class, or the ledger, while his help was rated poor. */
const isPoor = (world: World, id: string) =>
  evaluationsSince(world, id)
    .slice(-3)
    .some(({ evaluationCode }) => evaluationCode === 'POOR')
/**
 * A level id that is not among the stability levels ranks like removal, so leaving the ledger can
 * be compared with the classes.
 */
const sortOf = (id: string) => stabilityLevels.find((level) => level.id === id)?.sort ?? removal.sort
/**
 * The greater sort number is the lower class. Going from sort 1 to sort 2 is a step down, and an
 * equal sort is not, so a change of details within one level stays possible after a poor rating.
 */
const isLower = (after: TurnClass, person: NeedHelpResident) => sortOf(after.levelId) > sortOf(person.levelId)

/** His grid, and whoever answers for him. */
const isHis = ({ user, org }: Who, person: NeedHelpResident) =>
  mayAdjust(org, person) || person.responsiblePeopleList.some(({ targetUserId }) => targetUserId === user.id)

/**
 * Steps are filtered by the applicant's name, and an empty name keeps them all. A sort order that
 * the caller sends is dropped on purpose, so that the flow's own order stands.
 */
const nodes = (
  steps: TakenStep<Application>[],
  { sourceUserName = '', ...asked }: Record<string, string | undefined>,
) =>
  paged(
    steps.filter(({ record }) => record.applyUserName.includes(sourceUserName)).map(turnFlow.node),
    // The newest come first already.
    { page: asked.page, limit: asked.limit },
  )

/** What the ledger says once an adjustment is approved. */
function carryOut(world: World, { bizId, applyType, afterDataVO }: Application) {
  const person = personOf(world, bizId)
  // Type 2 takes the person out of the stored array itself, so every later look into the ledger
  // misses him. personOf has already refused an unknown id, so indexOf finds a place and splice
  // cannot cut off the last person by a -1.
  if (applyType === 2) {
    const persons = needHelpPersons(world)
    persons.splice(persons.indexOf(person), 1)
    return
  }
  const { levelId, levelName, details } = afterDataVO
  // Details are looked up by id in the catalogue, so the ledger gets the catalogue's names and
  // order, and an id that it does not hold is dropped.
  const chosen = new Set(details.map(({ detailId }) => detailId))
  Object.assign(person, {
    levelId,
    levelName,
    detailSet: stabilityDetails.filter(({ id }) => chosen.has(id)).map(({ id, name }) => ({ id, name })),
  })
}

/**
 * The calls follow each other: checkTurnStatus tells whether one may apply, applyDynamicTurn
 * starts the flow, handleDynamTurnApply settles the class and approvalDynamicTurnApply ends it.
 */
const turnAnswers = play(dynamicTurnApi, {
  checkTurnStatus({ id }, { world }) {
    const open = openOne(world, id)
    const poor = isPoor(world, id)
    return {
      izTuring: Boolean(open),
      lastTurnData: open ?? null,
      izDownTurn: !poor,
      failTurnReason: poor ? '近三次帮扶成效评估中有“差”' : '',
    }
  },
  applyDynamicTurn({ bizId, applyType, afterData, turnReason }, who) {
    const { world, user, org } = who
    const person = personOf(world, bizId)
    // All three refusals come before an application is made. They repeat what checkTurnStatus
    // tells, because nothing makes a caller ask there first.
    if (!isHis(who, person)) refuse('只有帮扶对象所属网格或责任人可以申请调整')
    if (openOne(world, bizId)) refuse('当前帮扶对象存在未完成的帮扶调整')
    if (isLower(afterData, person) && isPoor(world, bizId))
      refuse('近三次帮扶成效评估中有“差”，暂不支持向下调整')
    // The number goes on from the seeded ones: after 12 applications the next is adjustment-13.
    // This holds as long as none is taken out of the list; otherwise an id could come twice.
    const all = applications(world)
    const application = applicationFor(world, person, `adjustment-${all.length + 1}`, {
      applyType: Number(applyType) as 1 | 2,
      afterDataVO: afterData,
      turnReason,
      applyUserId: user.id,
      applyUserName: user.name,
      applyOrgName: org.name,
    })
    turnFlow.start(who, application)
    all.push(application)
    return null
  },
  handleDynamTurnApply({ sourceId, afterData, note, noteFileIdList, responsiblePersonVOS }, who) {
    const { world } = who
    if (responsiblePersonVOS.length < 5) refuse('请完善责任人信息')
    turnFlow.take(who, sourceId, 'analyse', { content: note, files: filesOf(world, noteFileIdList) })
    // sourceId names a step, not an application, and the flow leads from it to the record.
    const { record } = turnFlow.find(world, sourceId)
    // The centre may choose another class than the one applied for. For removal the fixed value is
    // stored, whatever details were sent along.
    const afterDataVO: TurnClass = afterData.levelId === removal.id ? removed : afterData
    record.afterDataVO = afterDataVO
    const person = personOf(world, record.bizId)
    // The responsible persons change on the ledger already at this step, while the class waits for
    // approval.
    person.responsiblePeopleList = storedResponsible(world, person.id, responsiblePersonVOS)
    return null
  },
  approvalDynamicTurnApply({ sourceId, note, izPass }, who) {
    turnFlow.take(who, sourceId, izPass === 1 ? 'approve' : 'refuse', { content: note })
    // A refusal changes the application alone; the ledger is touched only when izPass is 1.
    if (izPass === 1) carryOut(who.world, turnFlow.find(who.world, sourceId).record)
    return null
  },

  getDynamicTurnApplyList({ bizId, status, applyUserId, regionCode, name = '', size, ...asked }, { world }) {
    const found = applications(world).filter(
      (one) =>
        (!bizId || one.bizId === bizId) &&
        (!status || String(one.status) === String(status)) &&
        (!applyUserId || one.applyUserId === applyUserId) &&
        (!regionCode || liesIn(one.needHelpResident?.regionCode ?? '', regionCode)) &&
        one.needHelpResident!.name.includes(name),
    )
    // The order is fixed to the newest application first, because sorts is set after the caller's
    // own wishes are spread.
    return paged(found, { limit: size, ...asked, sorts: '-applyTime' })
  },
  getDynamicTurnApplyDetail: ({ id }, { world }) => applicationOf(world, id),
  getDynamicTurnApplyDaiBanList: (asked, who) => nodes(turnFlow.waiting(who), asked),
  getDynamicTurnApplyYiBanList: (asked, who) => nodes(turnFlow.handledInRole(who), asked),
  querydyNamicTurn: ({ id }, { world }) => turnFlow.timeline(world, applicationOf(world, id)),
  queryNodeList: ({ id }, { world }) => turnFlow.stepsOf(world, applicationOf(world, id)).map(turnFlow.node),
  // Here the id is that of a step, whereas the two calls above take the id of an application.
  queryNodeOneDetail: ({ id }, { world }) => turnFlow.nodeOf(world, id),
})

const ratingAnswers = play(effectEvaluateApi, {
  getAllEffectEvaluateRecord: ({ id }, { world }) => evaluationsOf(world, id),
  getEffectEvaluateRecord: ({ id }, { world }) => evaluationsSince(world, id),
  addEffectEvaluate({ needHelpResidentId, yearMonth, evaluationCode }, who) {
    const { world } = who
    if (!isHis(who, personOf(world, needHelpResidentId))) refuse('只有帮扶对象所属网格或责任人可以评估')
    const now = dayjs(world.now())
    // Up to the tenth the month before can still be rated. On 10 May both April and May are open,
    // on 11 May only May. Months written as YYYY-MM compare rightly as text.
    const last = now.date() > 10 ? now : now.subtract(1, 'month')
    if (yearMonth < last.format('YYYY-MM') || yearMonth > now.format('YYYY-MM')) refuse('该月份不能评估')
    // evaluationsOf hands out the stored array itself, so the push below is what keeps the rating.
    const made = evaluationsOf(world, needHelpResidentId)
    if (made.some(({ ym }) => ym === yearMonth)) refuse('该月份已评估')
    made.push({ ym: yearMonth, evaluationCode })
    // The months must stay in order because isPoor takes the last three entries as the latest
    // three. Rating April after May would otherwise put April last.
    made.sort((one, other) => one.ym.localeCompare(other.ym))
    return null
  },
})

export default [...entryAnswers, ...turnAnswers, ...ratingAnswers]
