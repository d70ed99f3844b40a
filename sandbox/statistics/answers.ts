import type { LiveOverview } from '@/features/statistics/records'
import { homeLiveDataApi } from '@/features/statistics/api'
import { organisations } from '../prefecture/organisations'
import { play, refuse } from '../machinery/play'
import { domains } from '../machinery/rows'

export default play(homeLiveDataApi, {
  queryAppOverview({ regionCode }, { world }) {
    const centre = organisations(world).get(`org-${regionCode}`) ?? refuse('区划不存在')
    return Object.assign({}, ...domains.map((domain) => domain.overview(world, centre))) as LiveOverview
  },
})
