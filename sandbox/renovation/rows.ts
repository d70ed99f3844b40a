/*
 * Offers the renovation tasks as rows by grid and start time, with totals.
 */
import { defineRows } from '../machinery/rows'
import { renovationTasks } from './records'

export default defineRows(renovationTasks, {
  grid: 'gridId',
  time: 'startTime',
  figures: (here) => ({ grid_record: here.total }),
  overview: (here) => ({ taskMainAll: here.total }),
})
