import { defineApi, get, post } from '@/backend/api'
import type { PagedReply, PageQuery } from '@/backend/envelope'
import type { GridGradingConfirmed } from './records'

type Id = { id: string }

/** Key problems that townships enter by themselves. */
export const gridGradingApi = defineApi('loginJCZL', {
  addGridGradingConfirmed: post<GridGradingConfirmed, null>('/grid/grid-grading-confirmed/add'),
  queryGridGradingConfirmedList: get<PageQuery, PagedReply<GridGradingConfirmed>>(
    '/grid/grid-grading-confirmed/query',
  ),
  handleGridGradingConfirmed: post<Id>('/grid/grid-grading-confirmed/deal/:id'),
  deleteGridGradingConfirmed: post<Id>('/grid/grid-grading-confirmed/delete/:id'),
  viewGridGradingConfirmedDetail: get<Id, GridGradingConfirmed>('/grid/grid-grading-confirmed/view/:id'),
})
