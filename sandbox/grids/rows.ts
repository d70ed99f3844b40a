import { defineRows } from '../machinery/rows'
import { grids } from './records'

export default defineRows(grids, {
  grid: 'id',
  time: 'createdDate',
  figures: (rows) => ({
    grid_type_02: rows.filter(({ gridType }) => gridType === 1).length,
    grid_type_03: rows.filter(({ gridType }) => gridType === 2).length,
  }),
  overview(rows, today) {
    const watched = (found: typeof rows) => found.filter(({ gridType }) => Number(gridType) > 0).length
    return { gridAll: watched(rows), gridDay: watched(today) }
  },
})
