/*
 * Defines the steps that a case push takes from township to county to prefecture, and starts new
 * pushes on that way. The flow seeds itself from the pushes already in the world, while raise adds
 * one for a case entered later. Both kinds then move by the same steps.
 */
import { playsRole } from '@/backend/me'
import { defineFlow, task, type Caller } from '../machinery/flow'
import { colleagues } from '../prefecture/users'
import { DAY, timeText, type World } from '../machinery/world'
import { assess, pushes, type CaseRecord, type Push } from './records'

/** What a township's centre usually asks its police for. */
function visit(world: World, { caseInf }: Push) {
  // Keeps the nine digits of the township and fills up to twelve: 990821100203 becomes
  // 990821100000.
  const town = `${caseInf.regionCode.slice(0, 9)}000`
  // Both holders must exist, as the task below reads their organisation and id without a check.
  const holders = [
    colleagues(world, `unit-${town}-1`).findLast(({ current }) => current.roleId === 'chengyuandanwei_03'),
    colleagues(world, `org-${town}`).find(({ current }) => playsRole(current.roleId, 'townCentre')),
  ]
  const note = '上门走访当事人，核实矛盾是否化解，落实稳控措施。'
  // The limit is the last second of the fifth day from now: asked on day 3, it ends on day 8.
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
      moves: { 上报: '10021', 办结: 'end', 转帮扶: 'end', 发布任务: { to: '10012', beside: true } },
    },
    '10012': { ...task('乡镇任务办理', 'township', 'SLAJ_TS'), usual: visit },
    '10021': {
      name: '县级综治中心处置',
      at: 'county',
      roles: ['countyCentre'],
      todo: 'SLAJ_TS',
      days: 3,
      moves: { 上报: '10031', 办结: 'end', 发布任务: { to: '10022', beside: true } },
    },
    '10022': task('县级任务办理', 'county', 'SLAJ_TS'),
    '10031': {
      name: '州级综治中心处置',
      at: 'prefecture',
      roles: ['prefectureCentre'],
      todo: 'SLAJ_TS',
      days: 3,
      moves: { 办结: 'end', 发布任务: { to: '10032', beside: true } },
    },
    '10032': task('州级任务办理', 'prefecture', 'SLAJ_TS'),
  },
  title: ({ caseInf }) => `${caseInf.happenRegion}${caseInf.caseTypeText}案件风险评估推送`,
  regionCode: ({ caseInf }) => caseInf.regionCode,
  start: ({ warnTime }) => warnTime,
  // Takes the second colleague, the same one whose name drawn cases carry as userName, so that
  // organisation needs at least two.
  reporter: (world, { caseInf }) => colleagues(world, caseInf.orgId)[1]!,
  // The end is no step with a name, so it gets its own text.
  reached: (push, step) => (push.currFlowBizCodeDesc = step === 'end' ? '已办结' : flow.nameOf(step)),
  seed(world, random, bring) {
    for (const push of pushes(world)) {
      const warned = new Date(push.warnTime).getTime()
      // Pushes older than seven days are all finished; newer ones draw from the eleven stages,
      // three of which are the end.
      const isNew = warned > world.now() - 7 * DAY
      const step = isNew ? random.pick(stages) : 'end'
      // The span is capped by the push's age: one warned twelve hours ago gets twelve hours at
      // most, not two days, which keeps the time from passing now.
      bring(push, step, warned + random.next() * Math.min(2 * DAY, world.now() - warned))
    }
  },
})
export default flow

/** The assessment pushes a new case to the township where it happened. */
export function raise(who: Caller, caseInf: CaseRecord) {
  const { world } = who
  // Numbers go on from the list: after 40 pushes comes push-41.
  const push = assess(caseInf, pushes(world).length + 1, world.now())
  flow.start(who, push)
  pushes(world).push(push)
  return push
}
