import type {
  EvaluationCode,
  OnSite,
  Receiver,
  RenovationEvaluation,
  RenovationTask,
} from '@/features/renovation/records'
import { grids, type GridRecord } from '../grids/records'
import { responsible } from '../grids/responsible'
import { DAY, defineRecords, timeText, type World } from '../machinery/world'

/** A task with those who got it; what each of them did stands in the flow. */
export interface RenovationRecord extends Omit<
  RenovationTask,
  'handleDesc' | 'taskStatus' | 'evaluateFlag' | 'subList'
> {
  regionCode: string
  createdDate: string
  /** Who published it, in which organisation. */
  createdById: string
  orgId: string
  receivers: Receiver[]
  evaluate?: RenovationEvaluation
  /** Who was there, by his step. */
  marks: Record<string, OnSite>
}

export const evaluationNames: Record<EvaluationCode, string> = { GOOD: '好', MEDIUM: '中', POOR: '差' }

const contents = [
  '排查网格内矛盾纠纷和安全隐患，逐户走访重点人员，建立整治台账。',
  '清理网格内治安乱点，联合派出所开展夜间巡查，落实包保责任。',
  '走访帮扶对象，宣传反诈和禁毒知识，收集群众意见。',
]

/** What a grid asks of those who answer for it, besides the one who publishes it. */
export function seededTask(world: World, grid: GridRecord, number: number, days: number): RenovationRecord {
  const [first, ...others] = responsible(world).get(grid.id)!
  const published = world.now() - days * DAY
  return {
    id: `renovation-${grid.id}-${number}`,
    title: `${grid.name}重点网格整治`,
    gridId: grid.id,
    gridName: grid.name,
    region: grid.region,
    regionCode: grid.regionCode,
    createdById: first!.targetUserId,
    createdByName: first!.targetUserName,
    orgId: first!.targetOrgId,
    createdDate: timeText(published),
    startTime: `${timeText(published).slice(0, 10)} 00:00:00`,
    endTime: `${timeText(published + 14 * DAY).slice(0, 10)} 23:59:59`,
    address: `${grid.region}村民活动中心`,
    jobContent: contents[number % contents.length]!,
    filesList: [],
    receivers: others.map((person) => ({
      receiveTypeCode: String(person.targetUserSort),
      receiveTypeName: person.targetUserSortDesc!,
      receiveOrgId: person.targetOrgId,
      receiveUserId: person.targetUserId,
    })),
    marks: {},
  }
}

/** Tasks to put attention and key grids in order, the newest first. */
export const renovationTasks = defineRecords('renovation-tasks', (world, random) =>
  grids(world)
    .filter(({ id, gridType }) => Number(gridType) > 0 && responsible(world).get(id)!.length > 1)
    .flatMap((grid) => {
      const isDemo = grid.regionCode === '990821100001'
      const newest = random.int(1, 20)
      return Array.from({ length: isDemo ? 3 : random.int(0, 3) }, (_, index) =>
        seededTask(world, grid, index + 1, newest + index * 45),
      )
    })
    .sort((a, b) => b.createdDate.localeCompare(a.createdDate)),
)

/** Grids that were worked on. */
export const renovatedGrids = (world: World) => new Set(renovationTasks(world).map(({ gridId }) => gridId))
