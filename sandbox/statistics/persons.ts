/*
 * Answers figures on persons who need help, and on helpings and pushed persons beside them. The
 * groupings by sex, age and area share `asked`, which applies the caller, region, period and
 * level. Rankings and monthly trends count with `count(world)` instead, so they don't depend on
 * who asks. Departures have no counter of their own and are derived from applications.
 */
import dayjs from 'dayjs'
import { levelApi } from '@/features/care/api'
import { removal } from '@/features/care/records'
import { dataQueryApi } from '@/features/grid-levels/api'
import { commandCentreApi } from '@/features/statistics/api'
import { stabilityLevels } from '../care/classification'
import rows from '../care/rows'
import { applications } from '../care/turns'
import { pushedPersons } from '../grid-levels/pushed'
import { census } from '../grids/people'
import grids from '../grids/rows'
import helping from '../helping/rows'
import { Counter } from '../machinery/counter'
import { paged, play, type Who } from '../machinery/play'
import { allRegions, liesIn } from '../prefecture/regions'
import { byAge, bySex } from './groups'

type GroupQuery = Parameters<typeof levelApi.needHelpQueryAgeGroup>[0]
function asked({ regionCode, helpLevel, createTimeS, createTimeE }: GroupQuery, who: Who) {
  const here = rows.seenBy(who).in(regionCode).within(createTimeS, createTimeE)
  // Without a level, persons of all levels stay in.
  return helpLevel ? here.ofType(helpLevel) : here
}
/**
 * `bySex` and `byAge` need nothing but the identity numbers, so both groupings go through here and
 * cover the same persons.
 */
const idCards = (query: GroupQuery, who: Who) => asked(query, who).rows.map(({ idCard }) => idCard)

export default [
  ...play(levelApi, {
    needHelpQueryGenderGroup: (query, who) => bySex(idCards(query, who)),
    needHelpQueryAgeGroup: (query, who) => byAge(who.world, idCards(query, who)),
    needHelpQueryAreaGroup: (query, who) =>
      asked(query, who)
        .places(query.regionCode)
        .slice(1)
        .map(({ regionName, found }) => ({ name: regionName, ct: found.total })),
    // The cut follows directly on `townships`, so the order in which that lists them decides who
    // is in. The ranking per hundred has an order of its own and must sort before it cuts.
    needHelpQueryRankTotalXZ: ({ code, limit }, { world }) =>
      rows
        .count(world)
        .townships(code)
        .slice(0, limit)
        .map(({ code, name, found }) => ({ code, name, total: found.total })),
    /** How many of a hundred residents need help. */
    needHelpQueryRankPerXZ: ({ code, limit }, { world }) =>
      rows
        .count(world)
        .townships(code)
        .map(({ code, name, found }) => {
          // The whole is the census over the township's grids, while the part is the persons
          // counted in the township.
          const { total } = census(world, grids.count(world).in(code).rows)
          // Rounding before dividing by 100 keeps two decimals: 3 of 700 gives 42.86, rounded to
          // 43, so 0.43. A township without residents gets 0, which avoids a division by zero.
          return { code, name, helpAvgPer: total ? Math.round((found.total / total) * 10_000) / 100 : 0 }
        })
        .sort((a, b) => b.helpAvgPer - a.helpAvgPer)
        .slice(0, limit),
  }),
  ...play(commandCentreApi, {
    queryNeedHelpResidentAreaType({ regionCode }, who) {
      // Each level is linked with each of these places, so four places and three levels make
      // twelve links, including those with value 0.
      const below = rows.seenBy(who).places(regionCode).slice(1)
      return {
        linkList: stabilityLevels.flatMap(({ id, name }) =>
          below.map(({ regionName, found }) => ({
            source: name,
            target: regionName,
            value: found.ofType(id).total,
          })),
        ),
      }
    },
    queryNeedhelpInoroutYear({ regionCode }, { world }) {
      // An application counts as a departure if its status is 0 and the level it leads to is
      // `removal`. It is dated by its last turn and placed by the person's region, so that it can
      // be counted by month like an arrival. The person must be present on each such application.
      const left = new Counter(
        world,
        applications(world)
          .filter(({ status, afterDataVO }) => status === 0 && afterDataVO.levelId === removal.id)
          .map(({ lastTurnTime, needHelpResident }) => ({
            time: lastTurnTime,
            regionCode: needHelpResident!.regionCode,
          })),
        { time: 'time' },
      )
      // Arrivals and departures are read over the same twelve months as `xAxis`, so positions
      // match. The casts to `never` only let counters of different records through one function
      // and do nothing at run time.
      const months = (found: Counter<never>) => found.months(12).map(({ found }) => found.total)
      // The region itself comes first in the answer, then its children. The code has to be a known
      // one, since `children` is read from the result.
      const region = allRegions(world).get(regionCode)!
      return {
        xAxis: left.months(12).map(({ name }) => name),
        yAxis: [region, ...region.children].map(({ id, name }) => ({
          id,
          name,
          addData: months(rows.count(world).in(id) as never),
          removeData: months(left.in(id) as never),
        })),
      }
    },
    /** How many there were at the end of each month. */
    queryNeedHelpMonthTrendChart: ({ regionCode }, { world }) => ({
      monthTrendChart: rows
        .count(world)
        .months(12)
        .map(({ from }) => {
          // `months` serves here only to give the start of each month, from which its last second
          // is worked out.
          const until = dayjs(from).endOf('month').format('YYYY-MM-DD HH:mm:ss')
          // The period has no real start, so earlier months are included: with 5 persons from
          // before and 2 added in the month, the figure is 7. Levels are those on the records now,
          // also for past months.
          const then = rows.count(world).in(regionCode).within('', until)
          return { data: stabilityLevels.map(({ id }) => ({ ct: then.ofType(id).total })) }
        }),
    }),
    queryHelpCountByArea({ regionCode }, { world }) {
      const months = helping.count(world).in(regionCode).months(12)
      return { xAxis: months.map(({ name }) => name), series: months.map(({ found }) => found.total) }
    },
  }),
  ...play(dataQueryApi, {
    /** How many had been pushed by the end of yesterday; today isn't over. */
    queryNeedHelpStatDay({ regionCode, statDateS }, { world }) {
      // Only the day of the push is compared, so a person pushed late on `statDateS` still counts
      // for it.
      const here = pushedPersons(world).filter(
        (person) => liesIn(person.regionCode, regionCode) && person.pushedDate.slice(0, 10) <= statDateS,
      )
      return paged([{ statDate: statDateS, allCount: here.length }], {})
    },
  }),
]
