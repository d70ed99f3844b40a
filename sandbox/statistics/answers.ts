import type { LiveOverview } from '@/features/statistics/records'
import { homeLiveDataApi } from '@/features/statistics/api'
import { play } from '../machinery/play'
import { domains } from '../machinery/domains'
import business from './business'
import disputes from './disputes'
import events from './events'
import tables from './tables'

export default [
  ...play(homeLiveDataApi, {
    queryAppOverview: ({ regionCode }, { world }) =>
      Object.assign({}, ...domains.map((domain) => domain.overview(world, regionCode))) as LiveOverview,
  }),
  ...business,
  ...disputes,
  ...events,
  ...tables,
]
