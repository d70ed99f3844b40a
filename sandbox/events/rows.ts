/*
 * Tells the shared row machinery which fields of an event hold its grid, reporter, time, type and
 * state, and what searches and summaries show of it.
 */
import { defineRows } from '../machinery/rows'
import { events } from './records'

export default defineRows(events, {
  grid: 'happenGridId',
  reporter: 'sourceOrgId',
  time: 'reportTime',
  type: ({ eventTypeCode }) => eventTypeCode,
  // These numbers are the ones query.ts hands to inState.
  state: ({ status }) => status,
  search: {
    type: 'eventReport',
    words: ({ title, content, eventType }) => [title, content, eventType],
    found: ({ id, title, eventType, eventLevelCode, sourceOrgName, reportTime }) => ({
      id,
      title,
      eventType,
      eventLevelCode,
      sourceOrgName,
      reportTimeLong: new Date(reportTime).getTime(),
    }),
  },
  figures: (here) => ({ event_all: here.total }),
  overview: (here) => ({ eventAll: here.total, eventDay: here.current('day').total }),
})
