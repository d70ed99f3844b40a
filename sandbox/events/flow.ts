/*
 * Defines the way of events through the desks of township, county and prefecture. Each step names
 * the moves it allows and where they lead; a move up enters the triage of the next level, a move
 * down that of the level below. reached keeps the status of an event in line with its place in the
 * flow, and seed gives steps to the open and closed events that exist at the start.
 */
import type { TodoCode } from '@/backend/todos'
import { desks, type DeskName } from '@/features/events/desks'
import type { StepExtension } from '@/features/events/records'
import type { EventReminder } from '@/features/events/supervision/records'
import { defineFlow, type Reminder, type TakenStep } from '../machinery/flow'
import { organisations } from '../prefecture/organisations'
import { villageName } from '../prefecture/regions'
import { users } from '../prefecture/users'
import { events, statusTexts, type StoredEvent } from './records'
import { arrivals, spots, usual } from './seeds'
import { HOUR } from '../machinery/world'

const todo: TodoCode = 'EVENT_FLOW'

/** A step that lies on a desk for some days. */
const step = <const Moves>(name: DeskName, days: number, moves: Moves) => ({
  ...desks[name],
  todo,
  days,
  moves,
  usual: usual(name),
})

/** Units tell what they have done as often as they like; the host closes the event. */
export const isHost = ({ to, extra }: Pick<TakenStep, 'to' | 'extra'>) =>
  to.orgId === (extra as StepExtension).hostOrgId
/**
 * handle leaves the step where it is; close leads to the end and is open to the host alone.
 */
const handling = { handle: 'stay', close: { to: 'end', only: isHost } } as const

/** A reminder as its receivers see it: named after whoever has sent it. */
export const receivedReminder = (reminder: Reminder<StoredEvent>): EventReminder => ({
  id: reminder.id,
  eventId: reminder.about.record.id,
  flowId: reminder.about.id,
  note: reminder.note,
  remindType: reminder.type,
  remindTypeDesc: reminder.type ? '督办' : '催办',
  remindTime: reminder.createdDate,
  sourceOrgName: reminder.from.orgName,
  remindOrgName: reminder.from.orgName,
  openStatus: reminder.opened ? 'YES' : 'NO',
  izHandle: Boolean(reminder.about.done),
})

/** The way of an event from the township's centre up to the prefecture, and down to whoever deals with it. */
const flow = defineFlow(events, {
  name: 'event',
  first: 'townTriage',
  steps: {
    townTriage: step('townTriage', 2, { propose: 'townReview' }),
    townReview: step('townReview', 2, { lead: 'townLeader', secretary: 'townSecretary' }),
    townLeader: step('townLeader', 2, { assign: 'townUnit' }),
    townSecretary: step('townSecretary', 3, { up: 'countyTriage', file: 'end' }),
    townUnit: step('townUnit', 5, handling),

    countyTriage: step('countyTriage', 2, { propose: 'countyReview' }),
    countyReview: step('countyReview', 2, {
      assign: 'countyUnit',
      down: 'townTriage',
      secretary: 'countySecretary',
    }),
    countySecretary: step('countySecretary', 3, { up: 'prefectureTriage', file: 'end' }),
    countyUnit: step('countyUnit', 7, handling),

    prefectureTriage: step('prefectureTriage', 2, { propose: 'prefectureReview' }),
    prefectureReview: step('prefectureReview', 2, {
      assign: 'prefectureUnit',
      down: 'countyTriage',
      file: 'end',
    }),
    prefectureUnit: step('prefectureUnit', 10, handling),
  },
  words: {
    propose: '研判分流',
    lead: '转分管领导办理',
    secretary: '提请书记审核',
    assign: '交办',
    down: '下派',
    up: '上报',
    file: '归档',
    handle: '办理',
    close: '办结',
  },
  // Steps whose name ends in Unit tell host from assistant; elsewhere the part is empty.
  part: (step) => (step.step.endsWith('Unit') ? (isHost(step) ? '主办' : '协办') : ''),
  // Counties have several villages of one name.
  title: ({ title, region, regionCode }, { world, user }) =>
    title.startsWith(region) && organisations(world).get(user.current.orgId)!.regionCode.endsWith('000000')
      ? villageName(world, regionCode) + title.slice(region.length)
      : title,
  regionCode: ({ regionCode }) => regionCode,
  start: ({ reportTime }) => reportTime,
  reporter: (world, { sourceUserId }) => users(world).get(sourceUserId)!,
  payload: ({ id, record }) => ({ eventReport: { id: record.id }, flow: { id } }),
  reminder: {
    todo: 'EVENT_FLOW_REMIND',
    payload: receivedReminder,
    usual: '该案事件已超过办理时限，请抓紧办理并反馈。',
  },
  // Short of the end an event is open, with status 2. At the end the last move decides: file gives
  // 3, while close, or no known move, gives 0.
  reached(event, step, by) {
    event.status = step !== 'end' ? 2 : by?.done?.move === 'file' ? 3 : 0
    event.statusDesc = statusTexts[event.status]!
  },

  // Events with status 3 are passed over. The body uses the flow constant, so it must not run
  // until defineFlow has returned.
  seed(world, random, bring) {
    // A copy of the world whose clock stands at the given time, though never later than the real
    // one.
    const at = (time: number) => ({ ...world, now: () => Math.min(time, world.now()) })
    const turns = new Map<string, number>()
    for (const event of events(world)) {
      const reported = new Date(event.reportTime).getTime()
      if (event.status === 2) {
        // Each township counts its own open events and goes through spots in turn: the first event
        // gets the first desk, the second the next, and after the last desk it begins again.
        const town = event.regionCode.slice(0, 9)
        const turn = turns.get(town) ?? 0
        turns.set(town, turn + 1)
        const desk = spots[turn % spots.length]!
        // The first entry is set aside; one of the others is picked and its fields are copied onto
        // the event before bring puts it on the desk.
        const [, ...classes] = arrivals[desk]
        Object.assign(event, random.pick(classes))
        bring(event, desk, Math.max(reported, world.now() - random.int(1, 8 * 24) * HOUR))
      } else if (event.status === 0) {
        Object.assign(event, arrivals.townUnit[1])
        // The event arrives at least an hour before now, so that its closing can come later: with
        // now at 12 and since at 11, a closing five hours on would be at 16 and is cut to 12.
        const since = Math.min(reported + random.int(10, 60) * HOUR, world.now() - HOUR)
        bring(event, 'townUnit', since)
        // It has to be the host's open step, as isHost bars assistants from closing.
        const host = flow.stepsOf(world, event).find((step) => !step.done && isHost(step))!
        const [user] = flow.holdersOf(world, host)
        const who = { world: at(since + random.int(2, 48) * HOUR), user: user! }
        flow.take(who, host.id, 'close', { content: '已到现场处置完毕，隐患消除，群众满意。' })
      }
    }
  },
})
export default flow
