import { gridTypes, type Grid } from '@/features/grids/records'
import { organisations } from '../prefecture/organisations'
import { DAY, defineRecords, timeText } from '../machinery/world'

/** Those of the first village, where the demo accounts work. */
const demoTypes: Record<string, number> = { 'grid-990821100001-1': 1, 'grid-990821100001-2': 2 }
/** When a grid got its type, in parts of the time since it was drawn. */
const turned = [0.05, 0.02, 0.1, 0.8, 0.3]

export interface GridRecord extends Grid {
  gridResidentCount: number
  /** Its borders are drawn on the map. */
  drawn: boolean
}

export const grids = defineRecords('grids', (world, random): GridRecord[] =>
  [...organisations(world).values()]
    .filter(({ properties }) => properties === 5)
    .map(({ id, name, region, regionCode }, index) => {
      const drawnType = random.chance(0.06) ? 2 : random.chance(0.12) ? 1 : 0
      const gridType = demoTypes[id] ?? drawnType
      const grid = {
        id,
        name,
        code: `WG${String(index + 1).padStart(5, '0')}`,
        region,
        regionCode,
        gridType,
        gridTypeDesc: gridTypes[gridType]!.label,
        gridResidentCount: random.int(180, 640),
        caseNo: random.chance(0.7) ? 0 : random.int(1, 4),
        caseInfNo: random.chance(0.8) ? 0 : random.int(1, 3),
        createdDate: timeText(world.now() - random.int(1, 700) * DAY - random.int(0, 36_000) * 1000),
        drawn: index % 5 > 0,
      }
      if (!gridType) return grid
      const age = world.now() - new Date(grid.createdDate).getTime()
      return { ...grid, lastTurnTime: timeText(world.now() - age * (1 - turned[index % 5]!)) }
    }),
)
