import type { Grid } from '@/features/grids/records'
import { organisations } from '../prefecture/organisations'
import { defineRecords, timeText } from '../machinery/world'

const types = ['常态网格', '关注网格', '重点网格']

export interface GridRecord extends Grid {
  gridResidentCount: number
  /** Its borders are drawn on the map. */
  drawn: boolean
  renovated: boolean
}

export const grids = defineRecords('grids', (world, random): GridRecord[] =>
  [...organisations(world).values()]
    .filter(({ properties }) => properties === 5)
    .map(({ id, name, region, regionCode }, index) => {
      const gridType = random.chance(0.06) ? 2 : random.chance(0.12) ? 1 : 0
      return {
        id,
        name,
        code: `WG${String(index + 1).padStart(5, '0')}`,
        region,
        regionCode,
        gridType,
        gridTypeDesc: types[gridType]!,
        gridResidentCount: random.int(180, 640),
        caseNo: random.chance(0.7) ? 0 : random.int(1, 4),
        caseInfNo: random.chance(0.8) ? 0 : random.int(1, 3),
        createdDate: timeText(world.now() - random.int(1, 700) * 86_400_000 - random.int(0, 36_000) * 1000),
        drawn: index % 5 > 0,
        renovated: gridType > 0 && index % 3 > 0,
      }
    }),
)
