import type { FocusFigures } from '@/features/home/records'
import type { SearchHit } from '@/features/search/records'
import type { LiveOverview } from '@/features/statistics/records'
import { regionOfRow } from '../prefecture/area'
import type { Organisation } from '../prefecture/organisations'
import { Counter, type Measures } from './counter'
import type { Who } from './play'
import type { World } from './world'

interface RowsOptions<Row extends object> extends Measures<Row> {
  grid: keyof Row
  /** How the search finds a record, and what it answers of it. */
  search?: { type: SearchHit['type']; words: (row: Row) => string[]; found: (row: Row) => object }
  /** What dashboards watch of an area's records. */
  figures?: (here: Counter<Row>) => Partial<FocusFigures>
  /** Whether a member unit answers for a record; its dashboard counts only those. */
  isOf?: (row: Row, unitId: string) => boolean
  /** What the overview of a region tells of its records. */
  overview?: (here: Counter<Row>) => Partial<LiveOverview>
}

/**
 * A domain hands out its records once, in its `rows.ts`: dashboards, search and statistics count the ones
 * that its lists show.
 */
export function defineRows<Row extends object>(all: (world: World) => Row[], options: RowsOptions<Row>) {
  const { grid, time, search, figures, isOf, overview } = options
  /** Counts all records, or those that a query has found. */
  const count = (world: World, rows = all(world)) => new Counter(world, rows, options)
  return {
    count,
    /** Counts those that a user may see. */
    seenBy: (who: Pick<Who, 'world' | 'org'>) => count(who.world).seenBy(who),
    figures(world: World, org: Organisation) {
      const here = count(world).in(org)
      return figures?.(isOf && org.properties === 6 ? here.where((row) => isOf(row, org.id)) : here) ?? {}
    },
    overview: (world: World, regionCode: string) => overview?.(count(world).in(regionCode)) ?? {},
    /** What the search knows of the records. */
    entries: (world: World) =>
      search
        ? all(world).map((row) => ({
            type: search.type,
            regionCode: regionOfRow(world, row, grid),
            gridId: String(row[grid]),
            time: String(row[time]),
            words: search.words(row),
            found: search.found(row),
          }))
        : [],
  }
}
