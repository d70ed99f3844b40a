/*
 * Tells the row machinery which fields of a dispute hold its grid, time, type and state, what a
 * search matches and shows, and which figures are counted.
 */
import { defineRows } from '../machinery/rows'
import { disputes } from './records'

export default defineRows(disputes, {
  grid: 'happenGridId',
  time: 'registDate',
  type: ({ type }) => type.innerId,
  // The outcome serves as the state, not status: 2 has succeeded, 3 has failed.
  state: ({ flowStatus }) => flowStatus,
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
  figures: (here) => ({
    disputes_all: here.total,
    disputes_fail: here.inState(3).total,
    disputes_month_all: here.current('month').total,
    disputes_month_finish: here.current('month').inState(2).total,
  }),
  overview: (here) => ({ disputesAll: here.total, disputesDay: here.current('day').total }),
})
