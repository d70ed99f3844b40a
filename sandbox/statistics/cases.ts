/*
 * Answers figures on the watched cases and on the parties to them. Each call starts from the cases
 * seen by the caller and narrows them by region, then splits them by type, month, station or
 * place. The groupings of parties by sex, age and area share `partiesAsked`, so they cover the
 * same cases when asked with the same conditions.
 */
import { focusCase } from '@/features/cases/api'
import { commandCentreApi, homeLiveDataApi } from '@/features/statistics/api'
import { caseTypes, type CaseRecord } from '../cases/records'
import { watched } from '../cases/rows'
import type { Counter } from '../machinery/counter'
import { play, type Who } from '../machinery/play'
import { organisations } from '../prefecture/organisations'
import { byAge, bySex } from './groups'

/**
 * Someone who is a party to two cases appears twice, so figures built on this count participations
 * and not distinct people.
 */
const parties = ({ rows }: Counter<CaseRecord>) => rows.flatMap(({ caseInfPartyList }) => caseInfPartyList)
/**
 * One counter per case type, in the order of `caseTypes`. Callers take them by position, so a
 * change in that order would put totals under the wrong fields.
 */
const ofKinds = (found: Counter<CaseRecord>) => caseTypes.map(({ innerId }) => found.ofType(innerId))

/** The cases whose parties are asked for. */
function partiesAsked(
  {
    caseTypeId,
    happenRegionCode,
    happenTimeS,
    happenTimeE,
  }: Parameters<typeof focusCase.queryPartyAgeGroup>[0],
  who: Who,
) {
  // Both bounds are inclusive, and an unset one leaves its side open. Times are compared as text,
  // which holds as long as bounds and records are written alike, from year down to second.
  const here = watched
    .seenBy(who)
    .in(happenRegionCode)
    .where(
      ({ happenTime }) =>
        (!happenTimeS || happenTime >= happenTimeS) && (!happenTimeE || happenTime <= happenTimeE),
    )
  // Without a type, cases of all types stay in.
  return caseTypeId ? here.ofType(caseTypeId) : here
}
const idCards = (found: Counter<CaseRecord>) => parties(found).map(({ certificateCode }) => certificateCode)

export default [
  ...play(homeLiveDataApi, {
    queryFocusCaseByCode: ({ regionCode }, who) =>
      watched
        .seenBy(who)
        .regions(regionCode)
        .map(({ region, found }) => {
          // The three names rely on the first three entries of `caseTypes`; the totals per type
          // add up to `ajzs` only if no case has another type.
          const [zaxxzs, djdo, gysh] = ofKinds(found)
          return {
            regionCode: region,
            ajzs: found.total,
            ajzsZaxxzs: zaxxzs!.total,
            ajzsDjdo: djdo!.total,
            ajzsGysh: gysh!.total,
            sars: parties(found).length,
            sarsZaxxzs: parties(zaxxzs!).length,
            sarsDjdo: parties(djdo!).length,
            sarsGysh: parties(gysh!).length,
          }
        }),
  }),
  ...play(commandCentreApi, {
    queryCaseInfAreaTypeData: ({ regionCode }, who) => ({
      data: watched
        .seenBy(who)
        .places(regionCode)
        .slice(1)
        .map(({ regionName, found }) => {
          const [one, two, three] = ofKinds(found)
          return {
            region: regionName,
            name: regionName,
            case_type_01: one!.total,
            case_type_02: two!.total,
            case_type_03: three!.total,
          }
        }),
    }),
    // Total and text are paired by index, which works because `ofKinds` maps `caseTypes` one to
    // one. A type without cases in a month stays in with 0.
    queryCaseInfMonthTrendChart: ({ regionCode }, who) => ({
      caseInfMonthTrendChart: watched
        .seenBy(who)
        .in(regionCode)
        .months(12)
        .map(({ name, found }) => ({
          month: name,
          data: ofKinds(found).map(({ total }, index) => ({ _text_: caseTypes[index]!.text, ct: total })),
        })),
    }),
  }),
  ...play(focusCase, {
    /** No police station of the prefecture belongs to the border. */
    queryPoliceByXz({ code, policeType }, who) {
      const here = watched.seenBy(who).in(code)
      // Stations come from the cases themselves, so one that has no case in the region is missing
      // from the answer and not listed with 0.
      const stations = [...new Set(here.rows.map(({ orgId }) => orgId))]
      // The condition doesn't look at the station: type `BJPCS` empties the whole list, and any
      // other value keeps all of it.
      return stations
        .filter(() => policeType !== 'BJPCS')
        .map((orgId) => ({
          orgId,
          orgName: organisations(who.world).get(orgId)!.name,
          ct: here.where((found) => found.orgId === orgId).total,
        }))
        .sort((a, b) => b.ct - a.ct)
    },
    queryPartyGenderGroup: (asked, who) => bySex(idCards(partiesAsked(asked, who))),
    queryPartyAgeGroup: (asked, who) => byAge(who.world, idCards(partiesAsked(asked, who))),
    queryPartyAreaGroup: (asked, who) =>
      partiesAsked(asked, who)
        .places(asked.happenRegionCode)
        .slice(1)
        .map(({ regionName, found }) => ({ name: regionName, ct: parties(found).length })),
  }),
]
