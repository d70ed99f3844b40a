import { borderDictApi } from '@/features/border/api'
import { play } from '../machinery/play'
import { allRegions, type Region } from '../prefecture/regions'

const withoutVillages = ({ children, ...region }: Region): Region => ({
  ...region,
  children: region.level < 3 ? children.map(withoutVillages) : [],
})

export default play(borderDictApi, {
  getAreaList: ({ pid }, { world }) => allRegions(world).get(pid)?.children.map(withoutVillages) ?? [],
})
