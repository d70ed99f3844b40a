import { grids } from '../grids/records'
import { defineRecords, timeText } from '../world'

export interface CaseRecord {
  id: string
  happenGridId: string
  createdDate: string
}

/** Cases of the three watched kinds: as many in each grid as the grid counts. */
export const cases = defineRecords('cases', (world, random) =>
  grids(world).flatMap(({ id, caseNo = 0 }) =>
    Array.from({ length: caseNo }, (_, index): CaseRecord => ({
      id: `case-${id}-${index + 1}`,
      happenGridId: id,
      createdDate: timeText(world.now() - random.int(60, 31_536_000) * 1000),
    })),
  ),
)

export const homicides = defineRecords('homicides', (world, random) =>
  grids(world)
    .filter(() => random.chance(0.008))
    .map(({ id, gridType, createdDate }) => ({ happenGridId: id, gridType: Number(gridType), createdDate })),
)
