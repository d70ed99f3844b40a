import type { LiveOverview } from '@/features/statistics/records'
import { homeLiveDataApi } from '@/features/statistics/api'
import { play } from '../machinery/play'
import { domains } from '../machinery/domains'

export default play(homeLiveDataApi, {
  queryAppOverview: ({ regionCode }, { world }) =>
    Object.assign({}, ...domains.map((domain) => domain.overview(world, regionCode))) as LiveOverview,
})
