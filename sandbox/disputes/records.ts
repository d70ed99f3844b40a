import type { DisputesInfo } from '@/features/disputes/records'
import { spread } from '../spread'
import { defineRecords, timeText } from '../world'
import { personName } from '../users'

const quarrels = [
  ['邻里纠纷', '宅基地边界'],
  ['邻里纠纷', '房屋漏水'],
  ['婚姻家庭纠纷', '离婚后子女探视'],
  ['婚姻家庭纠纷', '老人赡养'],
  ['山林土地纠纷', '林地权属'],
  ['劳动争议', '拖欠工资'],
  ['损害赔偿纠纷', '牲畜毁坏庄稼'],
  ['合同纠纷', '土地流转租金'],
] as const
const types = [...new Set(quarrels.map(([type]) => type))]

export const disputes = defineRecords('disputes', (world, random): DisputesInfo[] =>
  spread(world, random, 3, (grid, number) => {
    const [type, about] = random.pick(quarrels)
    const registDate = timeText(world.now() - random.int(1, 300 * 24 * 60) * 60_000)
    const status = random.pick([0, 0, 2])
    return {
      id: `dispute-${number}`,
      registNo: `JF${registDate.slice(0, 10).replaceAll('-', '')}${String(number).padStart(4, '0')}`,
      name: `${personName(random)}与${personName(random)}${about}纠纷`,
      type: { innerId: String(types.indexOf(type) + 1), text: type },
      status,
      flowStatus: status ? 1 : number % 6 ? 2 : 3,
      registDate,
      orgName: grid.name,
      happenRegionCode: grid.regionCode,
      happenGridId: grid.id,
      currFlowStageDesc: '',
    }
  }),
)
