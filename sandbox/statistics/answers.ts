/*
 * Joins the answers of the statistics modules into one list and adds the home overview, which is
 * put together from a part that each domain works out for the region.
 */
import { homeOverviewApi } from '@/features/home/api'
import type { LiveOverview } from '@/features/statistics/records'
import { play } from '../machinery/play'
import { domains } from '../machinery/domains'
import business from './business'
import cases from './cases'
import disputes from './disputes'
import events from './events'
import grids from './grids'
import persons from './persons'
import tables from './tables'
import usage from './usage'

export default [
  ...play(homeOverviewApi, {
    // The parts are merged in the order of `domains`; if two shared a field name, the later one
    // would win.
    queryAppOverview: ({ regionCode }, { world }) =>
      Object.assign({}, ...domains.map((domain) => domain.overview(world, regionCode))) as LiveOverview,
  }),
  ...business,
  ...cases,
  ...disputes,
  ...events,
  ...grids,
  ...persons,
  ...tables,
  ...usage,
]
