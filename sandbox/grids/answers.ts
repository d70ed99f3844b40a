import { gridApi } from '@/features/grids/api'
import { paged, play } from '../play'
import { liesIn } from '../regions'
import { grids } from './records'

export default play(gridApi, {
  queryGridList({ code, gridType, filter, ...page }, { world, org }) {
    const found = grids(world).filter(
      (grid) =>
        liesIn(grid.regionCode, code || org.regionCode) &&
        (!gridType || String(grid.gridType) === gridType) &&
        (!filter || grid.name.includes(filter)),
    )
    return paged(found, page)
  },
})
