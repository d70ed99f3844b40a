import { playsRole, tierOf, type Role, type Tier } from '@/backend/me'
import type { StoredFile, TimelineEntry } from '@/backend/records'
import type { TodoCode } from '@/backend/todos'
import { organisations } from '../prefecture/organisations'
import { refuse } from './play'
import { createRandom, type Random } from './random'
import { liesIn } from '../prefecture/regions'
import { colleagues, users, type User } from '../prefecture/users'
import { timeText, type World } from './world'

const DAY = 86_400_000

/** Who does something, in the post he acts in now. */
export interface Caller {
  world: World
  user: User
}

/**
 * Where a move leads: to the next step, to the end of the record's way, or nowhere: the step stays open, or it is done
 * while others go on.
 */
type Target<Name> = Name | 'end' | 'stay' | 'done'

/** One step of a flow, as its domain declares it. */
export interface Step<Item, Name extends string> {
  name: string
  /** Whose centre holds it, or with `units` a member unit of that centre. */
  at: Tier
  units?: true
  /** Who may act there; without roles everybody of the organisation. */
  roles?: Role[]
  /** How it waits for them. */
  todo?: TodoCode
  days?: number
  /** What can be done, and where that leads; `only` tells who of several holders may. */
  moves: Record<string, Target<Name> | { to: Target<Name>; only: (step: TakenStep<Item>) => boolean }>
  /**
   * What usually comes along, for records that are brought here, and what was written for it; `next` is the move by
   * which they go on, if they do.
   */
  usual?: (world: World, record: Item, next?: string) => Handing & { content?: string }
}

/** Who gets a step: everybody in charge there, or one person. */
export interface Holder {
  orgId: string
  userId?: string
}
interface Actor {
  orgId: string
  orgName: string
  userId: string
  userName: string
}

/** What is handed over with a step. */
export interface Handing {
  /** By default the centre whose turn it is. Several get a step each. */
  to?: Holder | Holder[]
  note?: string
  limitTime?: string
  /** What the step brings along for whoever takes it, a proposal for instance. */
  extra?: Record<string, unknown>
}

/** A step that somebody holds or has done. */
export interface TakenStep<Item = object> {
  id: string
  record: Item
  step: string
  from: Actor
  to: Actor
  createdDate: string
  limitTime: string
  note: string
  extra: Record<string, unknown>
  /** What was written while it stayed open. */
  notes: { by: Actor; time: string; content: string }[]
  /** Without a move where the record's end has closed it. */
  done?: { by: Actor; time: string; content: string; move: string }
}

/** An urgent word about a step that takes too long. */
export interface Reminder<Item = object> {
  id: string
  about: TakenStep<Item>
  from: Actor
  /** 0 urges, 1 supervises. */
  type: 0 | 1
  note: string
  limitTime: string
  files: StoredFile[]
  createdDate: string
  opened?: true
}

interface FlowOptions<Item, Name extends string> {
  /** The ids of steps begin with it. */
  name: string
  /** Where a record begins its way. */
  first: NoInfer<Name>
  steps: { [Each in Name]: Step<Item, NoInfer<Name>> }
  title: (record: Item) => string
  regionCode: (record: Item) => string
  /** When a record begins its way, and who sends it, where that is nobody of its region's organisation. */
  start: (record: Item) => string
  reporter?: (world: World, record: Item) => User
  /** What a waiting step brings to the page that handles it. */
  payload: (step: TakenStep<Item>) => object
  /** How a reminder waits for the holders of its step, and what the first ones of a world say. */
  reminder?: { todo: TodoCode; payload: (reminder: Reminder<Item>) => object; usual: string }
  /** Keeps the record's own state true: what it shows once it has reached a step, or its end. */
  reached?: (record: Item, step: NoInfer<Name> | 'end', by?: TakenStep<Item>) => void
  /** Brings records to where they are when the world begins. */
  seed?: (
    world: World,
    random: Random,
    bring: (record: Item, step: NoInfer<Name> | 'end', since: number) => unknown,
  ) => void
}

interface FlowState<Item> {
  /** By their own ids, and by those of their records. */
  steps: Map<string, TakenStep<Item>>
  byRecord: Map<string, TakenStep<Item>[]>
  reminders: Reminder<Item>[]
}

/** How long a step is past its time, in whole hours and in whole days. */
export function lateness(world: World, { limitTime }: Pick<TakenStep, 'limitTime'>) {
  const hours = Math.floor((world.now() - new Date(limitTime).getTime()) / 3_600_000)
  return { hours, days: Math.floor(hours / 24) }
}

const digits: Record<Tier, number> = { prefecture: 4, county: 6, township: 9 }
const tiers: Tier[] = ['township', 'county', 'prefecture']
const centreOf = (regionCode: string, tier: Tier) =>
  `org-${regionCode.slice(0, digits[tier]).padEnd(12, '0')}`

/**
 * The way of a domain's records through many hands. From the steps that were taken follow to-dos, done lists,
 * timelines, overdue work, reminders and who may act.
 */
export function defineFlow<Item extends { id: string }, Name extends string>(
  records: (world: World) => Item[],
  options: FlowOptions<Item, Name>,
) {
  type Taken = TakenStep<Item>
  const { name: domain, steps, first, reached } = options
  /** Nothing for an end. */
  const stepOf = (name: string) => steps[name as Name]
  function moveOf(step: string, move: string) {
    const given = stepOf(step).moves[move]!
    return typeof given === 'object' ? given : { to: given, only: () => true }
  }
  const key = {}

  function state(world: World) {
    let known = world.records.get(key) as FlowState<Item> | undefined
    if (!known) {
      world.records.set(key, (known = { steps: new Map(), byRecord: new Map(), reminders: [] }))
      const random = createRandom(domain)
      options.seed?.(world, random, (record, step, since) => bring(world, record, step, since))
      if (options.reminder) urgeSome(world, random, options.reminder.usual)
    }
    return known
  }

  const actor = (world: World, { orgId, userId = '' }: Holder): Actor => ({
    orgId,
    orgName: organisations(world).get(orgId)!.name,
    userId,
    userName: users(world).get(userId)?.name ?? '',
  })
  const acting = (world: World, user: User) => actor(world, { orgId: user.current.orgId, userId: user.id })

  const holds = ({ id, current }: User, { to, step }: Taken) => {
    const { roles } = stepOf(step)
    return (
      current.orgId === to.orgId &&
      (!to.userId || to.userId === id) &&
      (!roles || playsRole(current.roleId, ...roles))
    )
  }

  /** Whose turn a step is: up from where the record stands, or down to where it belongs. */
  function holderOf(world: World, record: Item, name: Name, before?: Taken): Holder {
    const { at, units } = stepOf(name)
    const stands = before && organisations(world).get(before.to.orgId)!.regionCode
    const isUp = stands && tiers.indexOf(at) >= tiers.indexOf(tierOf(stands))
    const centre = centreOf(isUp ? stands : options.regionCode(record), at)
    return { orgId: units ? `${centre.replace('org', 'unit')}-1` : centre }
  }

  function open(world: World, record: Item, name: Name, from: Actor, handing: Handing, before?: Taken) {
    const { to = holderOf(world, record, name, before), note = '', limitTime, extra = {} } = handing
    const { days } = stepOf(name)
    const { steps: all, byRecord } = state(world)
    const own = byRecord.get(record.id) ?? []
    byRecord.set(record.id, own)
    for (const holder of [to].flat()) {
      const step: Taken = {
        id: `${domain}-step-${all.size + 1}`,
        record,
        step: name,
        from,
        note,
        extra,
        notes: [],
        to: actor(world, holder),
        createdDate: timeText(world.now()),
        limitTime: limitTime ?? (days ? timeText(world.now() + days * DAY) : ''),
      }
      all.set(step.id, step)
      own.push(step)
    }
    reached?.(record, name, before)
  }

  const stepsOf = (world: World, { id }: Item) => state(world).byRecord.get(id) ?? []

  const allSteps = (world: World) => [...state(world).steps.values()]
  function find(world: World, id: string) {
    return state(world).steps.get(id) ?? refuse('该事项不存在')
  }

  /** Does what a step allows and hands the record on. */
  function take(
    who: Caller,
    id: string,
    move: string,
    { content = '', ...handing }: Handing & { content?: string } = {},
  ) {
    const { world, user } = who
    const taken = find(world, id)
    if (!holds(user, taken)) refuse('您没有办理该事项的权限')
    if (taken.done) refuse(`该事项已由${taken.done.by.userName}办理`)
    if (!(move in stepOf(taken.step).moves)) refuse('该事项不能这样办理')
    const { to, only } = moveOf(taken.step, move)
    if (!only(taken)) refuse('您没有办理该事项的权限')
    const by = acting(world, user)
    const time = timeText(world.now())
    if (to === 'stay') return void taken.notes.push({ by, time, content })
    taken.done = { by, time, content, move }
    if (to === 'done') return
    if (to !== 'end') return open(world, taken.record, to, by, handing, taken)
    // Nobody goes on with what has ended.
    for (const other of stepsOf(world, taken.record)) other.done ??= { ...taken.done, move: '' }
    reached?.(taken.record, 'end', taken)
  }

  /** The moves that lead from the first step to another one, the shortest way. */
  function wayTo(target: Name | 'end') {
    const ways: { at: Name; moves: string[] }[] = [{ at: first, moves: [] }]
    for (const { at, moves } of ways) {
      if (at === target) return moves
      for (const move of Object.keys(stepOf(at).moves)) {
        const { to } = moveOf(at, move)
        if (to === target) return [...moves, move]
        if (to !== 'stay' && to !== 'done' && to !== 'end' && !ways.some((way) => way.at === to))
          ways.push({ at: to, moves: [...moves, move] })
      }
    }
    throw new Error(`no move leads to ${target}`)
  }

  /** Whoever holds a step; the first of them acts when a record is brought past it. */
  const holdersOf = (world: World, step: Taken) =>
    colleagues(world, step.to.orgId).filter((user) => holds(user, step))

  /** The step has waited since the given time. */
  function bring(world: World, record: Item, target: Name | 'end', since = world.now()) {
    const moves = wayTo(target)
    const start = Math.min(new Date(options.start(record)).getTime(), since)
    const at = (index: number): World => ({
      ...world,
      now: () => (moves.length ? start + ((since - start) * index) / moves.length : since),
    })
    const [colleague] = colleagues(world, `org-${options.regionCode(record)}`)
    const reporter = options.reporter?.(world, record) ?? colleague!
    open(at(0), record, first, acting(world, reporter), stepOf(first).usual?.(world, record, moves[0]) ?? {})
    moves.forEach((move, index) => {
      const step = stepsOf(world, record).findLast(({ done }) => !done)!
      const [holder] = holdersOf(world, step)
      if (!holder) throw new Error(`nobody holds ${step.step} in ${step.to.orgName}`)
      const usual = stepOf(moveOf(step.step, move).to)?.usual?.(world, record, moves[index + 1])
      take({ world: at(index + 1), user: holder }, step.id, move, { content: '同意', ...usual })
    })
    return stepsOf(world, record).at(-1)!
  }

  const isLate = (world: World, { done, limitTime }: Taken) =>
    !done && Boolean(limitTime) && limitTime < timeText(world.now())

  /** Everything that waits for the caller. */
  const waiting = ({ world, user }: Caller) =>
    allSteps(world)
      .filter((step) => !step.done && holds(user, step))
      .reverse()

  const byEnd = (a: Taken, b: Taken) => b.done!.time.localeCompare(a.done!.time)

  /** A centre reminds those at its own level and the one below, but nobody reminds himself. */
  function mayRemind({ world, user }: Caller, step: Taken) {
    const { regionCode, properties } = organisations(world).get(user.current.orgId)!
    return (
      properties <= 3 &&
      tiers.indexOf(tierOf(regionCode)) - tiers.indexOf(stepOf(step.step).at) <= 1 &&
      liesIn(organisations(world).get(step.to.orgId)!.regionCode, regionCode) &&
      !holds(user, step)
    )
  }

  /** Urges or supervises whoever holds a step. A new time limit takes the place of the old one. */
  function remind(
    who: Caller,
    id: string,
    given: Pick<Reminder, 'type' | 'note'> & Partial<Pick<Reminder, 'limitTime' | 'files'>>,
  ) {
    const { world, user } = who
    const about = find(world, id)
    if (!mayRemind(who, about)) refuse('您没有催督办该事项的权限')
    if (about.done) refuse(`该事项已由${about.done.by.userName}办理`)
    if (given.limitTime) about.limitTime = given.limitTime
    const { reminders } = state(world)
    reminders.push({
      limitTime: about.limitTime,
      files: [],
      ...given,
      id: `${domain}-reminder-${reminders.length + 1}`,
      about,
      from: acting(world, user),
      createdDate: timeText(world.now()),
    })
  }

  /** When a world begins, some of what takes too long was urged: units by their centre, centres by the one above. */
  function urgeSome(world: World, random: Random, note: string) {
    for (const step of allSteps(world)) {
      if (!isLate(world, step) || random.chance(0.5)) continue
      const { at, units } = stepOf(step.step)
      const above = units ? at : (tiers[tiers.indexOf(at) + 1] ?? at)
      const centre = colleagues(world, centreOf(options.regionCode(step.record), above))
      const user = centre.find((one) => !holds(one, step))!
      const limit = new Date(step.limitTime).getTime()
      const time = limit + ((world.now() - limit) * random.int(1, 9)) / 10
      remind({ world: { ...world, now: () => time }, user }, step.id, { type: random.pick([0, 1]), note })
      if (random.chance(0.2)) state(world).reminders.at(-1)!.opened = true
    }
  }

  const received = ({ world, user }: Caller) =>
    state(world)
      .reminders.filter(({ about }) => holds(user, about))
      .reverse()

  return {
    names: Object.keys(steps) as Name[],
    nameOf: (step: string) => stepOf(step).name,
    /**
     * A record begins its way. It joins the others of its domain only then: the first call in a world brings all
     * records to where they are.
     */
    start: ({ world, user }: Caller, record: Item, handing: Handing = {}, step = first) =>
      open(world, record, step, acting(world, user), handing),
    take,
    /** Ends a record's way from outside: nobody goes on with what was called off. */
    close({ world, user }: Caller, record: Item) {
      const done = { by: acting(world, user), time: timeText(world.now()), content: '', move: '' }
      for (const step of stepsOf(world, record)) step.done ??= done
    },
    find,
    /** Takes a record to a step through the hands of those whose turn it is. */
    bring: (world: World, id: string, step: Name | 'end', since?: number) =>
      bring(
        world,
        records(world).find((record) => record.id === id)!,
        step,
        since,
      ),
    stepsOf,
    holdersOf,
    isLate,
    waiting,
    /** What the caller has done, the newest first; also what he only helped with, once it has ended. */
    handled: ({ world, user }: Caller) =>
      allSteps(world)
        .filter(
          ({ done, notes }) =>
            done && [...notes, ...(done.move ? [done] : [])].some(({ by }) => by.userId === user.id),
        )
        .sort(byEnd),
    /** What was done by whoever acts in the caller's role, the newest first. */
    handledInRole: ({ world, user }: Caller) =>
      allSteps(world)
        .filter((step) => step.done?.move && holds(user, step))
        .sort(byEnd),

    /** What was done and what is open, the oldest first. */
    timeline: (world: World, record: Item): TimelineEntry[] =>
      stepsOf(world, record).flatMap((step) => {
        const { id: nodeId, from, to, done, notes, note, limitTime } = step
        const written = [...notes, ...(done?.move ? [done] : [])].map(({ by, time, content }) => ({
          status: 2201,
          nodeId,
          content,
          recordTime: time,
          description: `${by.orgName}${by.userName}：${stepOf(step.step).name}`,
        }))
        if (done) return written
        const late = isLate(world, step)
        const waits: TimelineEntry = {
          status: 2101,
          nodeId,
          note,
          limitTime,
          sourceOrgName: from.orgName,
          targetOrgName: to.orgName,
          nodeFeatureDesc: stepOf(step.step).name,
          openStatusDesc: '办理中',
          overtimeDesc: late ? '已超期' : '未超期',
        }
        return [...written, waits]
      }),

    /** Open steps past their time that the caller may urge. */
    late: (who: Caller) =>
      allSteps(who.world).filter((step) => isLate(who.world, step) && mayRemind(who, step)),

    remind,
    /** All reminders; `received` by the caller, or `sent` from his organisation. */
    reminders: (world: World) => state(world).reminders,
    received,
    /** Whoever has received a reminder has seen it now. */
    openReminder(who: Caller, id: string) {
      const reminder = received(who).find((one) => one.id === id) ?? refuse('该催督办不存在')
      reminder.opened = true
    },
    sent: ({ world, user }: Caller) =>
      state(world)
        .reminders.filter(({ from }) => from.orgId === user.current.orgId)
        .reverse(),

    /** What waits for the caller, as the to-do centre lists it. */
    todos(who: Caller) {
      const { reminder } = options
      const item = (id: string, bizCode: TodoCode, record: Item, createdDate: string, extJson: object) => ({
        id,
        bizCode,
        createdDate,
        extJson,
        title: options.title(record),
      })
      return [
        ...waiting(who).flatMap((step) => {
          const { todo } = stepOf(step.step)
          return todo ? [item(step.id, todo, step.record, step.createdDate, options.payload(step))] : []
        }),
        ...state(who.world).reminders.flatMap((one) =>
          reminder && !one.opened && !one.about.done && holds(who.user, one.about)
            ? [item(one.id, reminder.todo, one.about.record, one.createdDate, reminder.payload(one))]
            : [],
        ),
      ]
    },
  }
}

/** The flow that a domain declares in its `flow.ts`, as far as others need it. */
export interface Flow {
  todos: (
    who: Caller,
  ) => { id: string; bizCode: TodoCode; title: string; createdDate: string; extJson: object }[]
}
