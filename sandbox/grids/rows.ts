/*
 * Tells the row machinery how to read and count grids.
 */
import { defineRows } from '../machinery/rows'
import { grids } from './records'

export default defineRows(grids, {
  grid: 'id',
  time: 'createdDate',
  type: ({ gridType }) => Number(gridType),
  figures: (here) => ({ grid_type_02: here.ofType(1).total, grid_type_03: here.ofType(2).total }),
  overview(here) {
    // Type 0 is left out, so both overview figures cover types 1 and 2.
    const watched = here.where(({ gridType }) => Number(gridType) > 0)
    return { gridAll: watched.total, gridDay: watched.current('day').total }
  },
})
