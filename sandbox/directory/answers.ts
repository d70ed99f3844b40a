import { dictApi, registerLogApi } from '@/features/directory/api'
import { play, refuse } from '../play'
import { allRegions } from '../regions'

export default [
  ...play(dictApi, {
    getDictRegionTree: ({ rootId }, { world }) => [allRegions(world).get(rootId) ?? refuse('区划不存在')],
  }),
  ...play(registerLogApi, { dataBuryingPoint: () => null }),
]
