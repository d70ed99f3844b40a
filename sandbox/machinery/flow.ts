import { DONE, features, OPEN, type FlowNode, type ReleasedTask } from '@/backend/flowNode'
import { playsRole, tierOf, type Role, type Tier } from '@/backend/me'
import type { StoredFile, TimelineEntry } from '@/backend/records'
import type { TodoCode } from '@/backend/todos'
import { organisations } from '../prefecture/organisations'
import { liesIn } from '../prefecture/regions'
import { colleagues, users, type User } from '../prefecture/users'
import { newest } from './newest'
import { refuse } from './play'
import { createRandom, type Random } from './random'
import { DAY, HOUR, timeText, type World } from './world'

/** Who does something, in the post he acts in now. */
export interface Caller {
  world: World
  user: User
}

/**
 * Where a move leads: to the next step, to the end of the record's way, or nowhere: the step stays open, it is done
 * while others go on, or it is over for all who got it together.
 */
type Target<Name> = Name | 'end' | 'stay' | 'done' | 'over'
interface Move<Item, Name> {
  to: Target<Name>
  /** Tells who of several holders may. */
  only?: (step: TakenStep<Item>) => boolean
  /** The next step opens beside this one, which stays with its holder. */
  beside?: true
  /** The next step opens only once nobody else is at work on the record. */
  last?: true
}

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
  /** Somebody who gets it by name is told of it in all his posts. He takes it in the one that it was given to. */
  anywhere?: true
  days?: number
  /** What it asks of its holders, if it is no stage of the record's way. */
  feature?: 'task' | 'notice'
  /** What can be done, and where that leads. */
  moves: Record<string, Target<Name> | Move<Item, Name>>
  /**
   * What usually comes along, for records that are brought here, and what was written for it; `next` is the move by
   * which they go on, if they do.
   */
  usual?: (world: World, record: Item, next?: string) => Handing & { content?: string }
}

/** Who gets a step: everybody in charge there, or one person. */
interface Holder {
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
  files?: StoredFile[]
  limitTime?: string
  /** What the step brings along for whoever takes it, a proposal for instance. */
  extra?: Record<string, unknown>
}

/** What somebody did in a step. */
interface Deed {
  by: Actor
  time: string
  content: string
  files: StoredFile[]
  move: string
  /** To whom the record went by it. */
  to: string[]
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
  files: StoredFile[]
  extra: Record<string, unknown>
  /** All that were opened by one hand-over. */
  together: TakenStep<Item>[]
  /** When its holder saw it first, where that counts. */
  received?: string
  /** What was done while it stayed open. */
  notes: Deed[]
  /** Without a move where the record's end has closed it. */
  done?: Deed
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

/** Whoever gives a task holds a step of it like its receivers, and ends it. */
const isGiver = ({ from, to }: Pick<TakenStep, 'from' | 'to'>) => from.userId === to.userId

/** Work that the holder of a step gives to others while he keeps his own: `{ to: 'townTask', beside: true }`. */
export const task = (name: string, at: Tier, todo: TodoCode) =>
  ({
    name,
    at,
    todo,
    anywhere: true,
    feature: 'task',
    moves: {
      任务办理: { to: 'done', only: (step) => !isGiver(step) },
      任务结束: { to: 'over', only: isGiver },
    },
  }) satisfies Step<object, never>

interface FlowOptions<Item, Name extends string> {
  /** The ids of steps begin with it. */
  name: string
  /** Where a record begins its way. */
  first: NoInfer<Name>
  steps: { [Each in Name]: Step<Item, NoInfer<Name>> }
  /** What moves are called in timelines, where their own names don't tell. */
  words?: Record<string, string>
  /** Whose part somebody has in a step that several hold. */
  part?: (step: TakenStep<Item>) => string
  /** What its to-dos are called for whoever has them. */
  title: (record: Item, who: Caller) => string
  regionCode: (record: Item) => string
  /** When a record begins its way, and who sends it, where that is nobody of its region's organisation. */
  start: (record: Item) => string
  reporter?: (world: World, record: Item) => User
  /** What a waiting step brings to the page that handles it, by default itself. */
  payload?: (step: TakenStep<Item>) => object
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
  const hours = Math.floor((world.now() - new Date(limitTime).getTime()) / HOUR)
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
  function moveOf(step: string, move: string): Move<Item, Name> {
    const given = stepOf(step).moves[move]!
    return typeof given === 'object' ? given : { to: given }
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
    orgName: organisations(world).get(orgId)?.name ?? refuse('请选择接收单位'),
    userId,
    userName: users(world).get(userId)?.name ?? '',
  })
  const acting = (world: World, user: User) => actor(world, { orgId: user.current.orgId, userId: user.id })

  const isFor = (step: string, roleId: string) => {
    const { roles } = stepOf(step)
    return !roles || playsRole(roleId, ...roles)
  }
  const holds = ({ id, current }: User, { to, step }: Taken) =>
    current.orgId === to.orgId && (!to.userId || to.userId === id) && isFor(step, current.roleId)

  const sees = (user: User, step: Taken) =>
    holds(user, step) || Boolean(stepOf(step.step).anywhere && step.to.userId === user.id)

  /** Whose turn a step is: up from where the record stands, or down to where it belongs. */
  function holderOf(world: World, record: Item, name: Name, before?: Taken): Holder {
    const { at, units } = stepOf(name)
    const stands = before && organisations(world).get(before.to.orgId)!.regionCode
    const isUp = stands && tiers.indexOf(at) >= tiers.indexOf(tierOf(stands))
    const centre = centreOf(isUp ? stands : options.regionCode(record), at)
    return { orgId: units ? `${centre.replace('org', 'unit')}-1` : centre }
  }

  /** Somebody has a post there in which he can take the step, whatever post he acts in now. */
  const isStaffed = (world: World, name: Name, { orgId, userId }: Actor) =>
    colleagues(world, orgId).some(
      ({ id, posts }) =>
        (!userId || userId === id) &&
        posts.some((post) => post.orgId === orgId && post.roleIds.some((role) => isFor(name, role))),
    )

  /** The next step for each of its holders. Nothing is stored yet: a hand-over that reaches nobody is refused. */
  function prepare(
    world: World,
    record: Item,
    name: Name,
    from: Actor,
    handing: Handing,
    before?: Taken,
  ): Taken[] {
    const {
      to = holderOf(world, record, name, before),
      note = '',
      files = [],
      limitTime,
      extra = {},
    } = handing
    const { days } = stepOf(name)
    const together: Taken[] = []
    for (const holder of [to].flat()) {
      const receiver = actor(world, holder)
      if (!isStaffed(world, name, receiver)) refuse(`${receiver.orgName}没有可以办理的人员`)
      together.push({
        id: `${domain}-step-${state(world).steps.size + together.length + 1}`,
        record,
        step: name,
        from,
        note,
        files,
        extra,
        together,
        notes: [],
        to: receiver,
        createdDate: timeText(world.now()),
        limitTime: limitTime ?? (days ? timeText(world.now() + days * DAY) : ''),
      })
    }
    return together.length ? together : refuse('请选择接收单位')
  }

  function open(world: World, opened: Taken[], before?: Taken) {
    const { steps: all, byRecord } = state(world)
    const [{ record, step: name }] = opened as [Taken]
    const own = byRecord.get(record.id) ?? []
    byRecord.set(record.id, own)
    for (const step of opened) {
      all.set(step.id, step)
      own.push(step)
    }
    reached?.(record, name as Name, before)
  }

  const stepsOf = (world: World, { id }: Item) => state(world).byRecord.get(id) ?? []

  const allSteps = (world: World) => [...state(world).steps.values()]
  function find(world: World, id: string) {
    return state(world).steps.get(id) ?? refuse('该事项不存在')
  }

  /** To whom a record went, by name; within an organisation the step tells more. */
  const namesOf = (opened: Taken[], by: Actor) =>
    opened
      .filter(({ to }) => !to.userId || to.userId !== by.userId)
      .map(({ to, step }) => to.userName || (to.orgId === by.orgId ? stepOf(step).name : to.orgName))

  /** Does what a step allows and hands the record on. */
  function take(
    who: Caller,
    id: string,
    move: string,
    { content = '', ...handing }: Handing & { content?: string } = {},
  ) {
    const { world, user } = who
    const taken = find(world, id)
    const { record } = taken
    if (!holds(user, taken)) refuse('您没有办理该事项的权限')
    if (taken.done) refuse(`该事项已由${taken.done.by.userName}办理`)
    if (!(move in stepOf(taken.step).moves)) refuse('该事项不能这样办理')
    const { to, only, beside, last } = moveOf(taken.step, move)
    if (only && !only(taken)) refuse('您没有办理该事项的权限')

    const by = acting(world, user)
    const next = stepOf(to) && !(last && stepsOf(world, record).some((one) => one !== taken && !one.done))
    const opened = next ? prepare(world, record, to as Name, by, handing, taken) : []
    const time = timeText(world.now())
    const deed: Deed = { by, time, content, files: handing.files ?? [], move, to: namesOf(opened, by) }
    if (to === 'stay' || beside) taken.notes.push(deed)
    else taken.done = deed

    if (opened.length) return open(world, opened, taken)
    // Nobody goes on with what has ended.
    const ended = to === 'end' ? stepsOf(world, record) : to === 'over' ? taken.together : []
    for (const other of ended) other.done ??= { ...deed, move: '' }
    if (to === 'end') return reached?.(record, 'end', taken)
    const left = (to === 'over' || last) && stepsOf(world, record).findLast(({ done }) => !done)
    if (left) reached?.(record, left.step as Name, taken)
  }

  /** The moves that lead from the first step to another one, the shortest way. */
  function wayTo(target: Name | 'end') {
    const ways: { at: Name; moves: string[] }[] = [{ at: first, moves: [] }]
    for (const { at, moves } of ways) {
      if (at === target) return moves
      for (const move of Object.keys(stepOf(at).moves)) {
        const { to } = moveOf(at, move)
        if (to === target) return [...moves, move]
        if (stepOf(to) && !ways.some((way) => way.at === to))
          ways.push({ at: to as Name, moves: [...moves, move] })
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
    const usual = stepOf(first).usual?.(world, record, moves[0]) ?? {}
    open(world, prepare(at(0), record, first, acting(world, reporter), usual))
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

  const deedsOf = ({ notes, done }: Taken) => [...notes, ...(done?.move ? [done] : [])]
  /** When something was done in a step last, as lists of steps show it. */
  const touched = (step: Taken) => deedsOf(step).at(-1)?.time ?? step.createdDate

  /** Everything that waits for the caller, the newest first, also within a second. */
  const waiting = ({ world, user }: Caller, isHis = holds) =>
    newest(
      allSteps(world)
        .filter((step) => !step.done && isHis(user, step))
        .reverse(),
      touched,
    )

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

  /** Whose part a step is in, behind a name. */
  const partOf = (step: Taken) => {
    const part = options.part?.(step)
    return part ? `（${part}）` : ''
  }

  /** A step as the app sees it, with what was done last in it, or another thing that was done. */
  function node(step: Taken, deed = deedsOf(step).at(-1)): FlowNode<Item> {
    const { id, record, from, to, note, files, limitTime, createdDate, done, received } = step
    const { feature = 'stage', name } = stepOf(step.step)
    const [kind, category, desc] =
      feature === 'notice'
        ? (['notice', 0, '告知'] as const)
        : feature === 'stage'
          ? (['stage', 0, '处置'] as const)
          : isGiver(step)
            ? (['finish', 2, '任务跟踪'] as const)
            : (['task', 3, '任务办理'] as const)
    return {
      id,
      withBizId: record.id,
      withBizObj: record,
      bizCode: step.step,
      bizName: name,
      status: done ? DONE : OPEN,
      statusDesc: done ? '已办' : '待办',
      nodeFeature: features[kind],
      nodeFeatureDesc: desc,
      nodeCategory: category,
      sourceUserName: from.userName,
      note,
      noteFileList: files,
      limitTime,
      receiveOrgId: to.orgId,
      receiveOrgName: to.orgName,
      receiveUserName: to.userName,
      receiveTime: received ?? '',
      lastModifiedDate: deed?.time ?? createdDate,
      ...(deed && {
        opUserName: deed.by.userName,
        opOrgName: deed.by.orgName,
        opNoteName: wordOf(deed.move),
        opNote: deed.content,
        opNoteFileList: deed.files,
        disposeTime: deed.time,
      }),
    }
  }
  const wordOf = (move: string) => options.words?.[move] ?? move

  return {
    names: Object.keys(steps) as Name[],
    nameOf: (step: string) => stepOf(step).name,
    /**
     * A record begins its way. It joins the others of its domain only then: the first call in a world brings all
     * records to where they are.
     */
    start: ({ world, user }: Caller, record: Item, handing: Handing = {}, step = first) =>
      open(world, prepare(world, record, step, acting(world, user), handing)),
    take,
    /** Gives people work beside one's own step; whoever gives it will end it. */
    giveTask(
      who: Caller,
      move: string,
      { sourceId, note, limitTime, targetUsers }: ReleasedTask,
      files: StoredFile[] = [],
    ) {
      const { id: userId, current } = who.user
      const receivers = targetUsers.filter((target) => target.userId !== userId)
      if (!receivers.length) refuse('请选择其他人员办理任务')
      const to = [...receivers, { orgId: current.orgId, userId }]
      take(who, sourceId, move, { content: note, files, note, limitTime, to })
    },
    node: (step: Taken) => node(step),
    /** A step, or one of the things that were done while it stayed open, by the id that a timeline gives it. */
    nodeOf(world: World, id: string) {
      const [step = '', number] = id.split(':')
      return node(find(world, step), number ? find(world, step).notes[Number(number)] : undefined)
    },
    /** Whoever holds a step has seen it now. */
    receive({ world, user }: Caller, id: string) {
      const step = find(world, id)
      if (!holds(user, step)) refuse('您没有办理该事项的权限')
      step.received ??= timeText(world.now())
    },
    /** Ends a record's way from outside: nobody goes on with what was called off. */
    close({ world, user }: Caller, record: Item) {
      const by = acting(world, user)
      const done: Deed = { by, time: timeText(world.now()), content: '', files: [], move: '', to: [] }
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
    waiting: (who: Caller) => waiting(who),
    /** What the caller has done, the newest first; also what he only helped with, once it has ended. */
    handled: ({ world, user }: Caller) =>
      allSteps(world)
        .filter((step) => step.done && deedsOf(step).some(({ by }) => by.userId === user.id))
        .sort(byEnd),
    /** What was done by whoever acts in the caller's role, the newest first. */
    handledInRole: ({ world, user }: Caller) =>
      allSteps(world)
        .filter((step) => step.done?.move && holds(user, step))
        .sort(byEnd),

    /** What was done, and what waits since when; the newest first. */
    timeline: (world: World, record: Item): TimelineEntry[] =>
      stepsOf(world, record)
        .flatMap((step): (TimelineEntry & { recordTime: string })[] => {
          const { id, from, to, done, notes, note, limitTime, createdDate } = step
          const deeds = deedsOf(step).map((deed) => {
            const { by, time, content, move, to } = deed
            const receivers = to.length ? ` → ${to.join('、')}` : ''
            return {
              status: DONE,
              nodeId: deed === done ? id : `${id}:${notes.indexOf(deed)}`,
              content,
              recordTime: time,
              description: `${by.orgName}${by.userName}${partOf(step)}：${wordOf(move)}${receivers}`,
            }
          })
          if (done) return deeds
          const waits = {
            status: OPEN,
            nodeId: id,
            note,
            limitTime,
            recordTime: createdDate,
            sourceOrgName: from.orgName,
            targetOrgName: to.orgName,
            targetUserName: to.userName,
            nodeFeatureDesc: `${stepOf(step.step).name}${partOf(step)}`,
            openStatusDesc: '办理中',
            overtimeDesc: isLate(world, step) ? '已超期' : '未超期',
          }
          return [waits, ...deeds]
        })
        .sort((a, b) => a.recordTime.localeCompare(b.recordTime))
        .reverse(),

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
        title: options.title(record, who),
      })
      return [
        ...waiting(who, sees).flatMap((step) => {
          const { todo } = stepOf(step.step)
          return todo
            ? [item(step.id, todo, step.record, step.createdDate, (options.payload ?? node)(step))]
            : []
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
