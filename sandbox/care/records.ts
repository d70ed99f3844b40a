import { grids } from '../grids/records'
import { residentName } from '../people'
import { defineRecords, timeText } from '../world'

export interface Person {
  id: string
  name: string
  reGridId: string
  createdDate: string
  /** Petitions outside the normal channels. */
  petitions: boolean
  /** Empty while nobody has helped him yet. */
  firstHelpTime: string
}

const ago = (now: number, days: number) => timeText(now - days * 86_400_000)

/** Persons needing help: as many in each grid as the grid counts. */
export const persons = defineRecords('persons', (world, random) =>
  grids(world).flatMap(({ id, needHelpPersonNo = 0 }) =>
    Array.from({ length: needHelpPersonNo }, (_, index): Person => {
      const days = random.int(0, 500)
      return {
        id: `person-${id}-${index + 1}`,
        name: residentName(random),
        reGridId: id,
        createdDate: ago(world.now(), days),
        petitions: random.chance(0.08),
        firstHelpTime: random.chance(0.1) ? '' : ago(world.now(), Math.max(0, days - random.int(0, 20))),
      }
    }),
  ),
)

export const helpRecords = defineRecords('help-records', (world, random) =>
  persons(world)
    .filter(({ firstHelpTime }) => firstHelpTime && random.chance(0.4))
    .map(({ id, reGridId }, index) => ({
      id: `help-${index + 1}`,
      personId: id,
      gridId: reGridId,
      createdDate: ago(world.now(), random.int(0, 90)),
    })),
)
