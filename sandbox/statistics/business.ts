/*
 * Answers command centre calls on sign-ins, earned points, killings, rented houses and industry
 * places. Each puts records into a counter, narrows it to a region and reads totals by period,
 * place or type. Where records don't hold what the counter needs, as with the region of earned
 * points, it is added first.
 */
import { commandCentreApi } from '@/features/statistics/api'
import { signIns, type Client } from '../accounts/signIns'
import { killings } from '../cases/rows'
import { industryPlaces } from '../grids/industry'
import { Counter } from '../machinery/counter'
import { play } from '../machinery/play'
import type { World } from '../machinery/world'
import houses from '../migrants/rows'
import { allEarned, sumOf } from '../personal/points'
import { organisations } from '../prefecture/organisations'
import { users } from '../prefecture/users'

/**
 * The counter is built anew for each call. `type` hands out the place's own type, which is what
 * `ofType` is asked for further down.
 */
const places = (world: World) =>
  new Counter(world, industryPlaces(world), { grid: 'gridId', time: 'createdDate', type: ({ type }) => type })

export default play(commandCentreApi, {
  /** Who signed in several times on a day counts once. */
  querySystemUserLoginStatus: (_, { world, org }) =>
    new Counter(world, signIns(world), { time: 'time', type: ({ client }) => client })
      .in(org.regionCode)
      .last(7, 'day')
      .map(({ from, found }) => {
        // Ids are made unique per client, so a user who signs in on one day from a phone and a
        // desktop counts once under each.
        const people = (client: Client) => new Set(found.ofType(client).rows.map(({ userId }) => userId)).size
        return {
          vis_time: from.slice(0, 10),
          cnt_andriod: people('cnt_andriod'),
          cnt_ios: people('cnt_ios'),
          cnt_desktop: people('cnt_desktop'),
          cnt_miniapp: people('cnt_miniapp'),
        }
      }),
  /** Points count where those work who earned them. */
  queryPointsMonthTrendData({ regionCode }, { world }) {
    // Goes from the user to his current post, its organisation and that one's region. A gap on the
    // way gives an empty region instead of an error.
    const regionOf = (userId: string) =>
      organisations(world).get(users(world).get(userId)?.current.orgId ?? '')?.regionCode ?? ''
    // As the current post decides, points earned in a former post move with the user to his new
    // region.
    const earned = allEarned(world).map((entry) => ({ ...entry, regionCode: regionOf(entry.userId) }))
    return new Counter(world, earned, { time: 'createdDate' })
      .in(regionCode)
      .months(12)
      .map(({ name, found }) => ({ month: name, ct: sumOf(found.rows) }))
  },
  queryHomicideCaseData({ regionCode }, who) {
    // Names and totals are read from the same list, which keeps the two arrays in step.
    const years = killings.seenBy(who).in(regionCode).last(5, 'year')
    return { xAxis: years.map(({ name }) => name), series: years.map(({ found }) => found.total) }
  },
  queryIndustryPlaceArea({ regionCode }, who) {
    // Both counters are asked for the same region, so their places can be matched by region code.
    const [rented, others] = [houses.count(who.world), places(who.world)].map((all) =>
      all.seenBy(who).places(regionCode),
    )
    // Both answered lists are built from this one, so equal positions mean the same place; one
    // without industry places gets 0 and keeps its position.
    const below = rented!.filter(({ levelType }) => !levelType)
    return {
      czf: below.map(({ regionName, found }) => ({ name: regionName, czf: found.total })),
      hycs: below.map(({ region }) => ({
        hycs: others!.find((place) => place.region === region)?.found.total ?? 0,
      })),
    }
  },
  queryIndustryPlaceResident({ regionCode }, { world }) {
    const here = places(world).in(regionCode)
    // Types are gathered from the places found, so a type without any in this region is left out
    // and not shown as 0.
    const types = [...new Set(here.rows.map(({ type }) => type))]
    return { data: types.map((name) => ({ name, ct: here.ofType(name).total })) }
  },
})
