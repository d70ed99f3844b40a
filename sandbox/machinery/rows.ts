import type { FocusFigures } from '@/features/home/records'
import type { SearchHit } from '@/features/search/records'
import type { LiveOverview } from '@/features/statistics/records'
import { inAreaOf, regionOfRow } from '../prefecture/area'
import type { Organisation } from '../prefecture/organisations'
import { timeText, type World } from './world'

interface RowsOptions<Row> {
  /** The field with the id of the grid that a record belongs to, and the one that tells when it came. */
  grid: keyof Row
  time: keyof Row
  /** How the search finds a record, and what it answers of it. */
  search?: { type: SearchHit['type']; words: (row: Row) => string[]; found: (row: Row) => object }
  /** What dashboards watch of an area's records, and of those that came this month. */
  figures?: (rows: Row[], thisMonth: Row[]) => Partial<FocusFigures>
  /** Whether a member unit answers for a record; its dashboard counts only those. */
  isOf?: (row: Row, unitId: string) => boolean
  /** The same for the overview of a region, where today counts. */
  overview?: (rows: Row[], today: Row[]) => Partial<LiveOverview>
}

/**
 * A domain hands out its records once, in its `rows.ts`: dashboards, search and statistics count the ones
 * that its lists show.
 */
export function defineRows<Row extends object>(all: (world: World) => Row[], options: RowsOptions<Row>) {
  const { grid, time, search, figures, isOf, overview } = options
  /** The records of an area, and those of the present month (7 characters) or day (10). */
  function count(world: World, org: Organisation, period: 7 | 10) {
    const here = inAreaOf(world, org, all(world), grid)
    const rows = isOf && org.properties === 6 ? here.filter((row) => isOf(row, org.id)) : here
    const now = timeText(world.now()).slice(0, period)
    return [rows, rows.filter((row) => String(row[time]).startsWith(now))] as const
  }
  return {
    figures: (world: World, org: Organisation) => figures?.(...count(world, org, 7)) ?? {},
    overview: (world: World, org: Organisation) => overview?.(...count(world, org, 10)) ?? {},
    /** What the search knows of the records. */
    entries: (world: World) =>
      search
        ? all(world).map((row) => ({
            type: search.type,
            regionCode: regionOfRow(world, row, grid),
            gridId: String(row[grid]),
            words: search.words(row),
            found: search.found(row),
          }))
        : [],
  }
}

/** What every domain hands out. */
type Rows = ReturnType<typeof defineRows>
export const domains = Object.values(
  import.meta.glob<Rows | Rows[]>(['../*/rows.ts', '!../machinery/*'], { eager: true, import: 'default' }),
).flat()
