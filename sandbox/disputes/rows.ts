import { defineRows } from '../machinery/rows'
import { disputes } from './records'

export default defineRows(disputes, {
  grid: 'happenGridId',
  time: 'registDate',
  search: {
    type: 'disputes',
    words: ({ name, registNo, type }) => [name, registNo, type.text],
    found: ({ id, registNo, status, registDate, orgName, type }) => ({
      id,
      registNo,
      status,
      registDate,
      orgName,
      type: type.text,
    }),
  },
  figures: (rows, thisMonth) => ({
    disputes_all: rows.length,
    disputes_fail: rows.filter(({ flowStatus }) => flowStatus === 3).length,
    disputes_month_all: thisMonth.length,
    disputes_month_finish: thisMonth.filter(({ flowStatus }) => flowStatus === 2).length,
  }),
  overview: (rows, today) => ({ disputesAll: rows.length, disputesDay: today.length }),
})
