import { defineRows } from '../machinery/rows'
import { events } from './records'

export default defineRows(events, {
  grid: 'happenGridId',
  time: 'reportTime',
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
  figures: (rows) => ({ event_all: rows.length }),
  overview: (rows, today) => ({ eventAll: rows.length, eventDay: today.length }),
})
