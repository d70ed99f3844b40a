import { defineRows } from '../machinery/rows'
import { renovationTasks } from './records'

export default defineRows(renovationTasks, {
  grid: 'gridId',
  time: 'startTime',
  figures: (rows) => ({ grid_record: rows.length }),
  overview: (rows) => ({ taskMainAll: rows.length }),
})
