import type { TodoCode } from '@/backend/todos'
import { defineFlow, task, type Step } from '../machinery/flow'
import { DAY, type World } from '../machinery/world'
import { users } from '../prefecture/users'
import { stored, type Warning } from './records'

const todo: TodoCode = 'BFDX_YJ'

/** Something to know of, for those who answer for the person. */
const notice = (name: string) =>
  ({
    name,
    at: 'township',
    todo,
    anywhere: true,
    feature: 'notice',
    moves: { 收阅: 'done' },
  }) satisfies Step<Warning, never>
const town = (name: string) =>
  ({
    name,
    at: 'township',
    roles: ['townDeputy'],
    todo,
    days: 2,
    moves: { 发布任务: { to: 'townTask', beside: true }, 上报: '10031' },
  }) satisfies Step<Warning, 'townTask' | '10031'>

/** Who answers for a person, each in the post in which he does. */
export const responsibleFor = ({ needHelpResident }: Warning, ids?: string[]) =>
  (needHelpResident?.responsiblePeopleList ?? [])
    .filter(({ id = '' }) => !ids || ids.includes(id))
    .map(({ targetOrgId: orgId, targetUserId: userId }) => ({ orgId, userId }))

/** The way of a warning from the township up to the county's secretary; its stages are called by their codes. */
const flow = defineFlow(stored, {
  name: 'warning',
  first: '10021',
  steps: {
    '10021': town('乡镇政法副书记处置'),
    '10024': town('离开辖区处置'),
    townTask: task('乡镇任务办理', 'township', todo),
    '10031': {
      name: '县市政法委副书记处置',
      at: 'county',
      roles: ['countyDeputy'],
      todo,
      days: 2,
      moves: { 发布任务: { to: 'countyTask', beside: true }, 上报: '10034' },
    },
    countyTask: task('县市任务办理', 'county', todo),
    '10034': {
      name: '县市政法委书记办结',
      at: 'county',
      roles: ['countySecretary'],
      todo,
      days: 2,
      moves: { 工作要求: 'end' },
    },
    told: notice('预警告知'),
    demand: notice('工作要求告知'),
  },
  title: ({ bizName }) => bizName,
  regionCode: ({ needHelpResident }) => needHelpResident!.regionCode,
  start: ({ warnTime }) => warnTime,
  reporter: (world, { userId }) => users(world).get(userId)!,
  seed(world, random, bring) {
    for (const warning of stored(world)) {
      const raised = new Date(warning.warnTime).getTime()
      const isNew = raised > world.now() - 10 * DAY
      const step = isNew ? random.pick(['10021', '10021', '10031', '10034'] as const) : 'end'
      bring(warning, step, raised + random.next() * Math.min(3 * DAY, world.now() - raised))
    }
  },
})
export default flow

/** All warnings, each where its way has brought it. */
export function warnings(world: World) {
  flow.reminders(world)
  return stored(world)
}
