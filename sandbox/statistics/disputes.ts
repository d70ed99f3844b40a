/*
 * Answers the dispute figures. Those for a single region start from `here`, which is bound to the
 * caller and the region; those listing regions or townships start from `rows` and let the counter
 * do the splitting. `byType` serves two calls, one of which takes the first ten only.
 */
import { disputesApi } from '@/features/disputes/api'
import {
  commandCentreApi,
  commandCentreV2Api,
  dataQueryApi,
  homeLiveDataApi,
} from '@/features/statistics/api'
import { disputeTypes } from '../disputes/records'
import rows from '../disputes/rows'
import { play, type Who } from '../machinery/play'
import { industryOf } from '../prefecture/industries'

const here = (regionCode: string, who: Who) => rows.seenBy(who).in(regionCode)

/**
 * Types without disputes stay in with 0 and sink to the end; equal totals keep the order of
 * `disputeTypes`.
 */
const byType = (regionCode: string, who: Who) =>
  disputeTypes
    .map(({ innerId, text: name }) => ({ name, ct: here(regionCode, who).ofType(innerId).total }))
    .sort((a, b) => b.ct - a.ct)

/**
 * Index 0 is Monday, so the parts of a week have to start there too.
 */
const weekdays = ['周一', '周二', '周三', '周四', '周五', '周六', '周日']
/**
 * Turns the index of a part, counted from 0, into its label. Hours start at 0, so index 0 is `0时`,
 * but days of a month start at 1, so index 0 is `1日`.
 */
const partNames = {
  day: (index: number) => `${index}时`,
  week: (index: number) => weekdays[index]!,
  month: (index: number) => `${index + 1}日`,
}

export default [
  ...play(homeLiveDataApi, {
    // Only states 2 and 3 have a field of their own; a dispute in state 1 shows in `pcdj` alone,
    // so the two needn't add up to it.
    queryDisputesCountByCode: ({ regionCode }, who) =>
      rows
        .seenBy(who)
        .regions(regionCode)
        .map(({ region, regionName, found }) => ({
          regionCode: region,
          region: regionName,
          pcdj: found.total,
          tjcg: found.inState(2).total,
          tjsb: found.inState(3).total,
        })),
  }),
  ...play(disputesApi, {
    getDisputesDataMonthOnMonth: ({ regionCode }, who) => here(regionCode, who).compare(),
  }),
  ...play(commandCentreApi, {
    queryDisputesType: ({ regionCode }, who) => byType(regionCode, who).slice(0, 10),
    queryDisputesMonthCompare({ regionCode, type }, who) {
      // `before` counts periods back: 0 is the current one, 1 the one before it.
      const [current, last] = [0, 1].map((before) =>
        here(regionCode, who)
          .parts(type, before)
          .map(({ found }) => found.total),
      )
      // Periods can differ in length. With 31 parts now and 28 before, `lastArray` gets 31
      // entries, the last three with value 0. It is the one that carries the labels, so it must
      // cover the longer period; `currentArray` keeps its own length.
      const longest = Math.max(current!.length, last!.length)
      return {
        lastArray: Array.from({ length: longest }, (_, index) => ({
          name: partNames[type](index),
          value: last![index] ?? 0,
        })),
        currentArray: current!.map((value) => ({ value })),
      }
    },
  }),
  ...play(commandCentreV2Api, {
    disputesTrendChartType({ region, startTime, endTime, type }, who) {
      // One course gives both labels and totals, so the axis always fits the series.
      const course = here(region, who).course(type, startTime, endTime)
      return { xAxis: course.map(({ name }) => name), series: course.map(({ found }) => found.total) }
    },
  }),
  ...play(dataQueryApi, {
    getDisputesAreaRank: ({ regionCode }, who) =>
      rows
        .seenBy(who)
        .townships(regionCode)
        .map(({ code, name, found }) => ({ code, name, value: found.total })),
    getDisputesAreaType: ({ regionCode }, who) => ({ finsh: byType(regionCode, who) }),
    getMemberUnitsDisputes({ regionCode }, who) {
      // The industry is derived from the name of the organisation on the dispute, so renaming an
      // organisation can move its disputes to another field. A code not asked for below appears in
      // no field.
      const of = (industry: string) =>
        here(regionCode, who).where(({ orgName }) => industryOf(orgName) === industry).total
      return {
        gongAn: of('1'),
        siFa: of('2'),
        minZheng: of('3'),
        fuLian: of('4'),
        faYuan: of('5'),
        weiJian: of('6'),
        other: of('99'),
        pfqj: 0,
      }
    },
  }),
]
