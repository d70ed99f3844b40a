/*
 * Answers the event figures: totals by region, township, type and month, and the comparison with
 * the month before. All of them count events as seen by the caller; `here` also binds them to one
 * region, while the lists of regions and townships are split by the counter.
 */
import { eventTargetApi } from '@/features/events/api'
import { commandCentreApi, dataQueryApi, homeLiveDataApi } from '@/features/statistics/api'
import { dictionaries } from '../directory/dictionaries'
import rows from '../events/rows'
import { play, type Who } from '../machinery/play'

const here = (regionCode: string, who: Who) => rows.seenBy(who).in(regionCode)

/**
 * Goes through the dictionary and not the events found, so each type is listed, if need be with 0.
 * The dictionary must hold `event_report_type`.
 */
const byType = ({ regionCode }: { regionCode: string }, who: Who) => ({
  all: dictionaries
    .event_report_type!.map(({ innerId, text: name }) => ({
      name,
      ct: here(regionCode, who).ofType(innerId).total,
    }))
    .sort((a, b) => b.ct - a.ct),
})

export default [
  ...play(homeLiveDataApi, {
    // `banjie` and `guidang` count different states, 0 and 3, so an event moving from one to the
    // other leaves the first figure. `baosong` counts events in whatever state.
    queryEventInputCountByCode: ({ regionCode }, who) =>
      rows
        .seenBy(who)
        .regions(regionCode)
        .map(({ region, regionName, found }) => ({
          regionCode: region,
          region: regionName,
          baosong: found.total,
          banjie: found.inState(0).total,
          guidang: found.inState(3).total,
          yzmdjf: 0,
        })),
  }),
  ...play(eventTargetApi, {
    getEventReportDataMonthOnMonth: ({ regionCode }, who) => here(regionCode, who).compare(),
  }),
  ...play(commandCentreApi, {
    queryEventReportMonthTrendChartNoType: ({ regionCode }, who) =>
      here(regionCode, who)
        .months(6)
        .map(({ name, found }) => ({ month: name, value: found.total })),
  }),
  ...play(dataQueryApi, {
    queryEventReportAreaRank: ({ regionCode }, who) =>
      rows
        .seenBy(who)
        .townships(regionCode)
        .map(({ code, name, found }) => ({ code, name, value: found.total })),
    // `queryEventReportType` asks the same.
    getEventReportAreaType: byType,
  }),
]
