import type { CurrentOrg } from '@/backend/records'
import { grids } from './grids/records'
import { organisations } from './organisations'
import type { Random } from './random'
import { liesIn } from './regions'
import { timeText, type World } from './world'

type Area = Pick<CurrentOrg, 'id' | 'properties' | 'regionCode'>

/** The records that an organisation looks after; `grid` names their field with the grid's id. */
export function inAreaOf<Row>(world: World, area: Area, rows: Row[], grid: keyof Row) {
  // A grid member has one grid, all others a region.
  if (area.properties === 5) return rows.filter((row) => row[grid] === area.id)
  const orgs = organisations(world)
  return rows.filter((row) => liesIn(orgs.get(String(row[grid]))?.regionCode ?? '', area.regionCode))
}

const YEAR = 365 * 86_400

/** Up to `most` records in each grid, over the past year, the newest first. */
export function scatter<Row>(
  world: World,
  random: Random,
  most: number,
  make: (happened: { number: number; gridId: string; time: string }) => Row,
) {
  const happened = grids(world).flatMap(({ id: gridId }) =>
    Array.from({ length: random.int(0, most) }, () => ({ gridId, ago: 60 + random.next() ** 1.5 * YEAR })),
  )
  return happened
    .sort((a, b) => a.ago - b.ago)
    .map(({ gridId, ago }, index) =>
      make({ number: index + 1, gridId, time: timeText(world.now() - ago * 1000) }),
    )
}

/** How many records there are, and how many of them today brought; `time` names the field that tells. */
export function tally<Row>(world: World, rows: Row[], time: keyof Row) {
  const today = timeText(world.now()).slice(0, 10)
  return { total: rows.length, today: rows.filter((row) => String(row[time]).startsWith(today)).length }
}
