import { playsRole, type Tier } from '@/backend/me'
import type { PushNode } from '@/features/cases/records'
import { defineFlow, type Caller, type Step, type TakenStep } from '../machinery/flow'
import { colleagues } from '../prefecture/users'
import { timeText, type World } from '../machinery/world'
import { assess, pushes, type CaseRecord, type Push } from './records'

const DAY = 86_400_000

/** Whoever gives a task holds a step of it like its receivers, and ends it. */
const isGiver = ({ from, to }: TakenStep<Push>) => from.userId === to.userId

const task = (name: string, at: Tier) =>
  ({
    name,
    at,
    todo: 'SLAJ_TS',
    moves: {
      任务办理: { to: 'done', only: (step) => !isGiver(step) },
      任务结束: { to: 'end', only: isGiver },
    },
  }) satisfies Step<Push, never>

/** What a township's centre usually asks its police for. */
function visit(world: World, { caseInf }: Push) {
  const town = `${caseInf.regionCode.slice(0, 9)}000`
  const holders = [
    colleagues(world, `unit-${town}-1`).findLast(({ current }) => current.roleId === 'chengyuandanwei_03'),
    colleagues(world, `org-${town}`).find(({ current }) => playsRole(current.roleId, 'townCentre')),
  ]
  const note = '上门走访当事人，核实矛盾是否化解，落实稳控措施。'
  return {
    note,
    content: note,
    limitTime: `${timeText(world.now() + 5 * DAY).slice(0, 10)} 23:59:59`,
    to: holders.map((user) => ({ orgId: user!.current.orgId, userId: user!.id })),
  }
}

/** Where new pushes are: few reach the prefecture. */
const stages = [
  ...(['10011', '10011', '10011', '10012', '10012'] as const),
  ...(['10021', '10021', '10031', 'end', 'end', 'end'] as const),
]

/** The way of a push from the township's centre up to the prefecture. Each centre can give tasks for it. */
const flow = defineFlow(pushes, {
  name: 'case-push',
  first: '10011',
  steps: {
    '10011': {
      name: '乡镇综治中心处置',
      at: 'township',
      roles: ['townCentre'],
      todo: 'SLAJ_TS',
      days: 3,
      moves: { 上报: '10021', 办结: 'end', 转帮扶: 'end', 发布任务: '10012' },
    },
    '10012': { ...task('乡镇任务办理', 'township'), usual: visit },
    '10021': {
      name: '县级综治中心处置',
      at: 'county',
      roles: ['countyCentre'],
      todo: 'SLAJ_TS',
      days: 3,
      moves: { 上报: '10031', 办结: 'end', 发布任务: '10022' },
    },
    '10022': task('县级任务办理', 'county'),
    '10031': {
      name: '州级综治中心处置',
      at: 'prefecture',
      roles: ['prefectureCentre'],
      todo: 'SLAJ_TS',
      days: 3,
      moves: { 办结: 'end', 发布任务: '10032' },
    },
    '10032': task('州级任务办理', 'prefecture'),
  },
  title: ({ caseInf }) => `${caseInf.happenRegion}${caseInf.caseTypeText}案件风险评估推送`,
  regionCode: ({ caseInf }) => caseInf.regionCode,
  start: ({ warnTime }) => warnTime,
  reporter: (world, { caseInf }) => colleagues(world, caseInf.orgId)[1]!,
  payload: (step) => nodeOf(step),
  reached: (push, step) => (push.currFlowBizCodeDesc = step === 'end' ? '已办结' : flow.nameOf(step)),
  seed(world, random, bring) {
    for (const push of pushes(world)) {
      const warned = new Date(push.warnTime).getTime()
      const isNew = warned > world.now() - 7 * DAY
      const step = isNew ? random.pick(stages) : 'end'
      bring(push, step, warned + random.next() * Math.min(2 * DAY, world.now() - warned))
    }
  },
})
export default flow

/** A step as the app sees it. */
export function nodeOf(taken: TakenStep<Push>): PushNode {
  const { id, step, record, from, done, note, limitTime } = taken
  return {
    id,
    withBizId: record.id,
    withBizObj: record,
    bizCode: step,
    bizName: flow.nameOf(step),
    status: done ? 2201 : 2101,
    sourceUserName: from.userName,
    ...(step.endsWith('2') && { nodeFeature: isGiver(taken) ? 1201 : 1202, note, limitTime }),
    ...(done && {
      opUserName: done.by.userName,
      opOrgName: done.by.orgName,
      opNote: done.content,
      disposeTime: done.time,
    }),
  }
}

/** The assessment pushes a new case to the township where it happened. */
export function raise(who: Caller, caseInf: CaseRecord) {
  const { world } = who
  const push = assess(caseInf, pushes(world).length + 1, world.now())
  flow.start(who, push)
  pushes(world).push(push)
  return push
}
