import { scatter } from '../area'
import { defineRecords } from '../world'

const titles = [
  '占道经营影响通行',
  '河道边护栏损坏',
  '夜间施工噪音扰民',
  '老旧线路存在火灾隐患',
  '路灯损坏',
  '陌生人员挨户推销保健品',
  '山体落石堵塞村道',
  '井盖缺失',
]

export interface EventRecord {
  id: string
  title: string
  happenGridId: string
  reportTime: string
}

export const events = defineRecords('events', (world, random) =>
  scatter(world, random, 3, ({ number, gridId, time }): EventRecord => ({
    id: `event-${number}`,
    title: random.pick(titles),
    happenGridId: gridId,
    reportTime: time,
  })),
)
