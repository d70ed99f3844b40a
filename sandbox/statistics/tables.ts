/*
 * Answers tables with one row per region. `regionsOf` chooses the regions and `table` calls a
 * function for the figures of each; `tableOf` first takes a domain's records, as seen by the
 * caller, inside that region. A region is listed along with those below it, so a record can count
 * in several rows and the rows must not be added up.
 */
import { secretaryDataApi } from '@/features/statistics/api'
import care from '../care/rows'
import { watched } from '../cases/rows'
import { caseTypes } from '../cases/records'
import { mediationsOf } from '../disputes/records'
import disputes from '../disputes/rows'
import eventFlow from '../events/flow'
import events from '../events/rows'
import { census, membersOf } from '../grids/people'
import grids from '../grids/rows'
import { stabilityLevels } from '../care/classification'
import type { Counter } from '../machinery/counter'
import { play, refuse, type Who } from '../machinery/play'
import { organisations } from '../prefecture/organisations'
import { allRegions, liesIn } from '../prefecture/regions'
import { DAY } from '../machinery/world'

interface Asked {
  regionCode?: string | undefined
  keyWords: string
}

/** A region with those directly below it, or all with a name; nobody sees more than his own. */
function regionsOf({ regionCode, keyWords }: Asked, { world, org }: Who) {
  // Both ways of asking choose from the regions within the caller's own. With key words, a region
  // code is an extra bound and may be unset; without them, it has to name the region to show.
  const own = [...allRegions(world).values()].filter(({ id }) => liesIn(id, org.regionCode))
  const townOf = (pid: string) => allRegions(world).get(pid)!.name
  if (keyWords)
    return (
      own
        .filter(
          ({ id, name }) => (regionCode === undefined || liesIn(id, regionCode)) && name.includes(keyWords),
        )
        // Villages have namesakes.
        .map(({ id, pid, name, level }) => ({ id, name: level === 4 ? townOf(pid) + name : name }))
    )
  // A code outside the caller's regions is refused just like an unknown or unset one. The children
  // need no check, as they lie below a region that passed it.
  const region = own.find(({ id }) => id === regionCode) ?? refuse('您没有查看该辖区的权限')
  return [region, ...region.children]
}

/**
 * Text is allowed beside numbers because shares and averages are answered with their unit.
 */
type Figures = Record<string, number | string>
const table = (figures: (region: string, who: Who) => Figures) => (asked: Asked, who: Who) =>
  regionsOf(asked, who).map(({ id, name }) => ({ name, ...figures(id, who) }))

/** The same over a domain's records. */
const tableOf = <Row extends object>(
  rows: { seenBy: (who: Who) => Counter<Row> },
  figures: (found: Counter<Row>, who: Who) => Figures,
) => table((region, who) => figures(rows.seenBy(who).in(region), who))
/** Whoever works for a grid knows those beside it. */
const everyGrid = { seenBy: ({ world }: Who) => grids.count(world) }

/**
 * Rounds to one decimal: 1 of 3 gives 333.3 thousandths, rounded to 333, so `33.3%`. A whole of 0
 * gives empty text, which differs from the `0%` of a part of 0.
 */
const share = (part: number, whole: number) => (whole ? `${Math.round((part / whole) * 1000) / 10}%` : '')

/** How long records took, on average, from their first moment to their last. */
function average<Row extends object>({ rows }: Counter<Row>, took: (row: Row) => readonly [string, string]) {
  // Adds up the spans in days, with fractions, so `took` has to give two moments that `Date` can
  // parse.
  const days = rows.reduce((sum, row) => {
    const [from, until] = took(row)
    return sum + (new Date(until).getTime() - new Date(from).getTime()) / DAY
  }, 0)
  // Records whose two moments are equal also count in the divisor: spans of 3 and 0 days give
  // `1.5天`. Without records the text is empty, which avoids dividing by zero.
  return rows.length ? `${(days / rows.length).toFixed(1)}天` : ''
}

/**
 * Two averages below need a fallback for the end. A dispute without mediation ends on the day it
 * was registered, and an event whose last step isn't done ends when it was reported, so each adds
 * 0 days. Events in states 0 and 3 both count as `bjCount`, but only those in state 0 enter the
 * average.
 */
export default play(secretaryDataApi, {
  secretaryOrg: table((region, { world }) => {
    // Takes organisations at any depth below the region. `properties` from 1 to 5 each fill one
    // column, so an organisation with another value appears in none.
    const here = [...organisations(world).values()].filter(({ regionCode }) => liesIn(regionCode, region))
    const at = (level: number) => here.filter(({ properties }) => properties === level).length
    return { zs_zzzx: at(1), xs_zzzx: at(2), xz_zzzx: at(3), csq_zzzx: at(4), wg: at(5) }
  }),
  secretaryGridInf: tableOf(everyGrid, (found, { world }) => ({
    gridCount: found.total,
    grCount: census(world, found.rows).total,
    gmCount: membersOf(world, found.rows).length,
    gridType01: found.ofType(0).total,
    gridType02: found.ofType(1).total,
    gridType03: found.ofType(2).total,
  })),
  secretaryGridResident: tableOf(everyGrid, (found, { world }) => census(world, found.rows)),
  secretaryNeedHelpResident: tableOf(care, (found) => {
    // Levels are taken by position, so the order of `stabilityLevels` decides which total goes
    // under which name.
    const [levelOne, levelTwo, levelThree] = stabilityLevels.map(({ id }) => found.ofType(id).total)
    // The conditions here and below give a length and a time instead of a boolean: an empty list
    // or a missing time counts as no.
    const hasResponsible = found.where(({ responsiblePeopleList }) => responsiblePeopleList.length).total
    const hasRecord = found.where(({ firstHelpTime }) => firstHelpTime).total
    return {
      total: found.total,
      levelOne: levelOne!,
      levelTwo: levelTwo!,
      levelThree: levelThree!,
      hasResponsible,
      percentageResponsible: share(hasResponsible, found.total),
      hasRecord,
      percentageRecord: share(hasRecord, found.total),
    }
  }),
  secretaryCaseInf: tableOf(watched, (found) => {
    // Adds up the parties of each case, so a person involved in two cases counts twice.
    const people = ({ rows }: typeof found) =>
      rows.reduce((sum, { caseInfPartyList }) => sum + caseInfPartyList.length, 0)
    // This order must match `caseTypes`, as in the case statistics; otherwise cases and parties
    // would land in each other's columns.
    const [zaxxzs, djdo, gysh] = caseTypes.map(({ innerId }) => found.ofType(innerId))
    return {
      ajzs: found.total,
      sars: people(found),
      ajzs_gysh: gysh!.total,
      sars_gysh: people(gysh!),
      ajzs_djdo: djdo!.total,
      sars_djdo: people(djdo!),
      ajzs_zaxxzs: zaxxzs!.total,
      sars_zaxxzs: people(zaxxzs!),
    }
  }),
  secretaryDisputes: tableOf(disputes, (found, { world }) => ({
    allCount: found.total,
    tjzCount: found.inState(1).total,
    tjcgCount: found.inState(2).total,
    tjsbCount: found.inState(3).total,
    tjcgRatio: share(found.inState(2).total, found.total),
    tjysAvg: average(found.inState(2), (dispute) => [
      dispute.registDate.slice(0, 10),
      mediationsOf(world, dispute)[0]?.mediateDate ?? dispute.registDate.slice(0, 10),
    ]),
  })),
  secretaryEvent: tableOf(events, (found, { world }) => ({
    allCount: found.total,
    blzCount: found.inState(2).total,
    bjCount: found.inState(0, 3).total,
    bjRatio: share(found.inState(0, 3).total, found.total),
    bjysAvg: average(found.inState(0), (event) => [
      event.reportTime,
      eventFlow.stepsOf(world, event).at(-1)?.done?.time ?? event.reportTime,
    ]),
  })),
  queryRegionData({ regionCode }, { world }) {
    // Refusing an unknown code here keeps the destructuring from failing on `undefined`.
    const { id, name, pid } = allRegions(world).get(regionCode) ?? refuse('区划不存在')
    return { id, name, pid }
  },
})
