import type { CurrentOrg } from '@/backend/records'
import type { World } from '../machinery/world'
import { organisations } from './organisations'
import { liesIn } from './regions'

export type Area = Pick<CurrentOrg, 'id' | 'properties' | 'regionCode'>

/** Where a record belongs: in its grid, or without one in a region of its own. */
export const regionOfRow = <Row extends object>(world: World, row: Row, grid?: keyof Row) =>
  (grid && organisations(world).get(String(row[grid]))?.regionCode) ??
  (row as { regionCode?: string }).regionCode ??
  ''

/**
 * The records that an organisation looks after; `grid` names their field with the grid's id, `reporter` that of whoever
 * reported them, where a grid looks after those too.
 */
export function inAreaOf<Row extends object>(
  world: World,
  area: Area,
  rows: Row[],
  grid?: keyof Row,
  reporter?: keyof Row,
) {
  // A grid member has one grid, all others a region.
  if (grid && area.properties === 5)
    return rows.filter((row) => row[grid] === area.id || (reporter && row[reporter] === area.id))
  return rows.filter((row) => liesIn(regionOfRow(world, row, grid), area.regionCode))
}
