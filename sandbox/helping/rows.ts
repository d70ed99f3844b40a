/*
 * Tells the row machinery where a help record keeps its grid and time.
 */
import { defineRows } from '../machinery/rows'
import { helpRecords } from './records'

export default defineRows(helpRecords, {
  grid: 'gridId',
  time: 'createdDate',
  overview: (here) => ({ helpRecordDay: here.current('day').total }),
})
