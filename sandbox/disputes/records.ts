import { scatter } from '../area'
import { residentName } from '../people'
import { defineRecords } from '../world'

const types = ['邻里', '土地权属', '婚姻家庭', '债务', '劳动报酬', '损害赔偿', '合同', '山林水利']

export interface Dispute {
  id: string
  name: string
  happenGridId: string
  createdDate: string
  /** 1 under mediation, 2 settled, 3 failed. */
  flowStatus: 1 | 2 | 3
}

export const disputes = defineRecords('disputes', (world, random) =>
  scatter(world, random, 4, ({ number, gridId, time }): Dispute => ({
    id: `dispute-${number}`,
    name: `${residentName(random)}与${residentName(random)}${random.pick(types)}纠纷`,
    happenGridId: gridId,
    createdDate: time,
    flowStatus: random.chance(0.7) ? 2 : random.chance(0.7) ? 1 : 3,
  })),
)
