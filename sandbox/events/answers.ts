/*
 * Answers the requests about events: reporting them, listing what waits on a desk, passing them
 * on, and showing details and timelines. A report becomes a stored event and starts a flow at the
 * first desk of a centre, unless it is reported as already dealt with. From then on the submit
 * handlers turn a decision into a move for flow.take, mostly through pass; triage calls it
 * directly because it also rewrites how the event is classified.
 */
import type { TimelineEntry } from '@/backend/records'
import {
  eventDetailApi,
  eventFlowV2Api,
  eventReportApi,
  eventTargetApi,
  type Assignment,
  type Decision,
} from '@/features/events/api'
import { desks, type DeskName } from '@/features/events/desks'
import type { EventFlow, EventToReport, StepExtension, TriageType } from '@/features/events/records'
import { filesOf } from '../files/store'
import type { Handing, TakenStep } from '../machinery/flow'
import { organisations } from '../prefecture/organisations'
import { newest } from '../machinery/newest'
import { paged, play, refuse, type Who } from '../machinery/play'
import { centreAbove } from '../targets/answers'
import { givenTasks, hasTask } from '../tasks/records'
import { timeText, type World } from '../machinery/world'
import flow, { isHost } from './flow'
import queries, { found, mentions } from './query'
import { events, reportedBy, statusTexts, type StoredEvent } from './records'
import supervision from './supervision'

type Step = TakenStep<StoredEvent>

const eventOf = (world: World, eventId: string) =>
  events(world).find(({ id }) => id === eventId) ?? refuse('该案事件不存在')

/**
 * A copy whose flag is worked out from the tasks at each call; the flag in the stored event is not
 * touched.
 */
const shown = (world: World, event: StoredEvent) => ({
  ...event,
  sendTaskFlag: hasTask(world, event.id) ? 'YES' : 'NO',
})

function shownStep({ id, step, to, done, extra, limitTime }: Step): EventFlow {
  // extra comes last, so a limitTime in it wins over that of the step. The result travels as JSON
  // text, in which undefined fields vanish.
  const extension: StepExtension = { limitTime, ...extra }
  if (desks[step as DeskName].units) extension.handleType = isHost({ to, extra }) ? '主办单位' : '协办单位'
  return {
    id,
    name: flow.nameOf(step),
    targetOrgName: to.orgName,
    handleStatus: done ? '已办' : '未办',
    extendInfo: JSON.stringify(extension),
  }
}

/** What waits on a desk for the caller, or what he has done there. */
const waiting = Object.fromEntries(
  Object.entries(desks).map(([desk, { todos }]) => [
    todos.row.name,
    (query: { keyWord?: string; handleStatus?: string; sorts?: string }, who: Who) => {
      // Any other handleStatus, an absent one included, lists the waiting steps.
      const isDone = query.handleStatus === '已办'
      const steps = isDone ? flow.handled(who) : flow.waiting(who)
      const rows = steps.filter(({ step, record }) => step === desk && mentions(record, query.keyWord))
      // The order is settled before paging, and sorts is cleared so that the query cannot bring in
      // another.
      const { content, ...totals } = paged(
        // What was done last comes first.
        isDone ? rows : newest(rows, ({ record }) => record.reportTime),
        { ...query, sorts: undefined },
      )
      return {
        ...totals,
        content: content.map((step) => ({ eventReport: step.record, flow: shownStep(step) })),
      }
    },
  ]),
)

const classes: Record<TriageType, [ownerShipBelong: string, bigEventFlag: string]> = {
  ZCLZ: ['0', 'NO'],
  SQBZXZ: ['1', 'NO'],
  SQBZXS: ['2', 'NO'],
  ZDASJ: ['', 'YES'],
}

type Triage = Decision & StepExtension & { type: TriageType; eventType: string; eventTypeCode: string }

/** A director sorts an event anew, whatever was found before. */
function triage(given: Triage, who: Who) {
  const { flowId, content, type, eventType, eventTypeCode, ...proposal } = given
  const { hostOrgId, hostOrgName, assistOrgVOList, limitTime, targetUserId, targetUserName } = proposal
  const { record } = flow.find(who.world, flowId)
  // The proposal goes into extra, where shownStep reads it for display. The move comes before the
  // event is changed: should take throw, the old classification stands.
  flow.take(who, flowId, 'propose', {
    content,
    note: content,
    extra: { hostOrgId, hostOrgName, assistOrgVOList, limitTime, targetUserId, targetUserName },
  })
  // Both fields are overwritten each time: ZDASJ gives an empty ownerShipBelong and YES, and a
  // later SQBZXZ turns them into 1 and NO.
  const [ownerShipBelong, bigEventFlag] = classes[type]
  Object.assign(record, { eventType, eventTypeCode, ownerShipBelong, bigEventFlag })
  return null
}

/** Hands an event on. */
function pass({ flowId, content }: Decision, who: Who, move: string, handing: Handing = {}) {
  flow.take(who, flowId, move, { content, note: content, ...handing })
  return null
}
const toPerson = (who: Who, { targetUserId }: { targetUserId?: string }): Handing =>
  targetUserId ? { to: { orgId: who.org.id, userId: targetUserId } } : {}

/** The host and whoever assists him get a step each. */
function assign(given: Decision & Partial<Assignment>, who: Who) {
  const { hostOrgId = '', hostOrgName = '', assistOrgVOList = [], limitTime = '' } = given
  // The host comes first, then the assisting units. hostOrgId goes along in extra, and isHost
  // compares it with the organisation of a step: with host A and assistants B and C, three are
  // addressed and A alone may close.
  const to = [hostOrgId, ...assistOrgVOList.map(({ orgId }) => orgId)].map((orgId) => ({ orgId }))
  return pass(given, who, 'assign', { to, limitTime, extra: { hostOrgId, hostOrgName, assistOrgVOList } })
}

type UpperReview = Decision & Partial<Assignment> & { lowLevelOrg: string; targetUserId?: string }
function review(given: UpperReview, who: Who) {
  // lowLevelOrg is looked at first: with YES, hostOrgId names the lower organisation and a
  // targetUserId is ignored. Otherwise a named person means the secretary, and without one the
  // units are assigned.
  const { lowLevelOrg, hostOrgId = '', limitTime = '' } = given
  if (lowLevelOrg === 'YES') return pass(given, who, 'down', { to: { orgId: hostOrgId }, limitTime })
  return given.targetUserId ? pass(given, who, 'secretary', toPerson(who, given)) : assign(given, who)
}

const reportUp = (given: Decision & { targetOrgId: string }, who: Who) =>
  pass(given, who, 'up', { to: { orgId: given.targetOrgId } })
const close = (given: Decision, who: Who) => pass(given, who, 'close')

/** Whoever has published a task for an event files it once the task is done. */
function file(given: Decision, who: Who) {
  const { record } = flow.find(who.world, given.flowId)
  // The last matching task in the list decides. An event without a task is refused as well, since
  // undefined is not 2.
  const task = givenTasks(who.world).findLast(({ main }) => main.eventId === record.id)
  if (task?.main.taskStatus !== 2) refuse('发布的任务还未办理完成，不能办结归档')
  return pass(given, who, 'file')
}

/** A new event, as its page will show it. */
function eventFrom(report: EventToReport, { world, org, user }: Who): StoredEvent {
  const grid = organisations(world).get(report.happenGridId) ?? refuse('请选择案事件所属网格')
  // Taken out are the fields that are stored in another form: coordinates as numbers, files as
  // records, handleFileIdList as text joined by commas, partiesFileList under the name
  // partiesList.
  const { coordinate, imageFiles, videoFiles, audioFiles, handleFileIdList, partiesFileList, ...told } =
    report
  const reportTime = timeText(world.now())
  // What was told is spread first, so the fields set here win over it. The id counts the stored
  // events, so the caller must push this one before another is made.
  return {
    ...told,
    ...reportedBy(org, user),
    id: `event-${events(world).length + 1}`,
    status: 2,
    statusDesc: statusTexts[2]!,
    reportTime,
    happenTime: reportTime,
    region: grid.region,
    regionCode: grid.regionCode,
    geometryWktX: Number(coordinate.lng),
    geometryWktY: Number(coordinate.lat),
    imageFiles: filesOf(world, imageFiles),
    videoFiles: filesOf(world, videoFiles),
    audioFiles: filesOf(world, audioFiles),
    handleFiles: handleFileIdList.join(','),
    partiesList: partiesFileList,
    ownerShipBelong: '',
    bigEventFlag: 'NO',
    sendTaskFlag: 'NO',
  }
}

/**
 * The properties of the centre that receives a report choose the desk: 3 starts at townTriage.
 */
const firstDesk = { 1: 'prefectureTriage', 2: 'countyTriage', 3: 'townTriage' } as const

export default [
  ...supervision,
  ...queries,
  ...play(eventFlowV2Api, {
    ...(waiting as object),

    getEventReportList(query, who) {
      const { world } = who
      const { page, limit } = query
      const { content, ...totals } = paged(found(query, who), { page, limit, sorts: '-reportTime' })
      return {
        ...totals,
        content: content.map((event) => {
          // The first open step stands for the event, even where host and assistants have one
          // each; with none open, flow is null.
          const open = flow.stepsOf(world, event).find(({ done }) => !done)
          return { eventReport: shown(world, event), flow: open ? shownStep(open) : null }
        }),
      }
    },
    viewCommonFlowDetail({ flowId }, { world }) {
      const step = flow.find(world, flowId)
      return { eventReport: shown(world, step.record), flow: shownStep(step) }
    },

    townZZZXZRSubmit: triage,
    townZFFSJSubmit: (given, who) =>
      pass(given, who, given.type === 'ZCLZ' ? 'lead' : 'secretary', toPerson(who, given)),
    townLDBZSubmit: assign,
    townDWSJSubmit: reportUp,
    townDWSJEnd: file,
    townCYDWBJ: close,
    countryZZZXZRSubmit: triage,
    countryZFFSJSubmit: review,
    countryZFWSJSubmit: reportUp,
    countryZFWSJEnd: file,
    countryCYDWSubmit: close,
    cityZZZXZRSubmit: triage,
    cityZFFSJSubmit: review,
    cityZFFSJEnd: file,
    cityCYDWSubmit: close,
    // This move leaves the step on its desk, so a unit can tell of its work repeatedly.
    handleEventBL: ({ flowId, handleContent: content, bizId: eventId }, who) =>
      pass({ flowId, content, eventId }, who, 'handle'),
  }),

  ...play(eventDetailApi, {
    getEventDetail: ({ eventId }, { world }) => shown(world, eventOf(world, eventId)),
    getEventTimeline({ eventId, sort }, { world }) {
      const event = eventOf(world, eventId)
      const { sourceOrgName, sourceUserName, content, reportTime, handleInfo, status } = event
      const by = `${sourceOrgName}${sourceUserName}`
      const entry = (description: string, content: string): TimelineEntry => ({
        status: 2201,
        nodeId: event.id,
        description,
        content,
        recordTime: reportTime,
      })
      const steps = flow.timeline(world, event)
      // An event with status 3 and no steps has not been through the flow; its closing entry is
      // made from handleInfo and bears the time of the report.
      const done = status === 3 && !steps.length ? [entry(`${by}：办结归档`, handleInfo)] : []
      const timeline = [...steps, ...done, entry(`${by}：上报`, content)]
      // The list is built newest first, with the report at its end; sort 0 keeps that order,
      // anything else turns it round.
      return { timeline: sort === '0' ? timeline : timeline.reverse() }
    },
  }),

  ...play(eventTargetApi, {
    getSubmitOrgList: (_, who) =>
      [centreAbove(who)].flatMap((org) => (org ? { id: org.id, name: org.name } : [])),
  }),

  ...play(eventReportApi, {
    eventReportOnly(report, who) {
      // The prefecture sorts what it reports itself.
      const centre = centreAbove(who) ?? who.org
      const event = eventFrom(report, who)
      // The event is stored after its flow has started, so a start that throws leaves no event in
      // the list.
      flow.start(who, event, { to: { orgId: centre.id } }, firstDesk[centre.properties as 1 | 2 | 3])
      events(who.world).push(event)
      return null
    },
    // No flow is started here, so the event waits on no desk.
    eventReportDone(report, who) {
      events(who.world).push({ ...eventFrom(report, who), status: 3, statusDesc: statusTexts[3]! })
      return null
    },
  }),
]
