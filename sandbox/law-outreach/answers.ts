import { pfqjApi } from '@/features/law-outreach/api'
import { Counter } from '../machinery/counter'
import { organisations } from '../prefecture/organisations'
import { play } from '../machinery/play'
import { allRegions, liesIn, regionTree } from '../prefecture/regions'
import { users } from '../prefecture/users'
import { defineRecords, timeText, type World } from '../machinery/world'

/** Briefs on the special action, written in the counties. */
const briefs = defineRecords('briefs', (world, random) =>
  Array.from({ length: 64 }, (_, index) => ({
    id: `brief-${index + 1}`,
    regionCode: random.pick(regionTree(world).children).id,
    createdDate: timeText(world.now() - index * 11 * 3_600_000),
  })),
)

const region = (world: World, id: string) => ({ id, name: allRegions(world).get(id)?.name ?? '' })

export default play(pfqjApi, {
  getBriefReportListByRegion({ regionCode }, { world }) {
    const found = new Counter(world, briefs(world), { time: 'createdDate' }).in(regionCode)
    return { ...region(world, regionCode), ...found.totalAndToday }
  },
  queryPFDWByRegion({ regionCode }, { world }) {
    const staff = [...users(world).values()].filter(({ posts }) =>
      posts.some(
        ({ orgId, roleIds }) =>
          roleIds.some((id) => id.startsWith('pfqj_gzz_')) &&
          liesIn(organisations(world).get(orgId)!.regionCode, regionCode),
      ),
    )
    return { ...region(world, regionCode), total: staff.length }
  },
})
