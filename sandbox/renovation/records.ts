import { grids } from '../grids/records'
import { defineRecords, timeText } from '../machinery/world'

/** Tasks to put attention and key grids in order. */
export const renovationTasks = defineRecords('renovation-tasks', (world, random) =>
  grids(world)
    .filter(({ gridType }) => Number(gridType) > 0)
    .flatMap(({ id }) =>
      Array.from({ length: random.int(0, 2) }, (_, index) => ({
        id: `renovation-${id}-${index + 1}`,
        gridId: id,
        startTime: timeText(world.now() - random.int(0, 120) * 86_400_000),
      })),
    ),
)
