import { defineRows } from '../machinery/rows'
import { helpRecords } from './records'

export default defineRows(helpRecords, {
  grid: 'gridId',
  time: 'createdDate',
  overview: (_, today) => ({ helpRecordDay: today.length }),
})
