import { defineApi, get } from '@/backend/api'
import type { PagedReply, PageQuery } from '@/backend/envelope'
import type { Grid } from './records'

interface GridQuery extends Partial<PageQuery> {
  /** The region whose grids are listed, with everything below it. */
  code?: string | undefined
  gridType?: string | undefined
  /** Part of the grid's name. */
  filter?: string | undefined
}

export const gridApi = defineApi('loginJCZL', {
  queryGridList: get<GridQuery, PagedReply<Grid>>('/grid/query'),
})
