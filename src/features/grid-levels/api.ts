/*
 * Declares the typed backend calls for grid levels, in two groups with the same first argument.
 * The type arguments give what a call sends and what it answers; `get.page` and `get.list` stand
 * where rows come back. Persons are queried and assessed in one step, while grids take two: the
 * `zzzxzr` path receives the centre's opinion, then the `zffsj` paths show it and receive the
 * deputy secretary's confirmation.
 */
import { defineApi, get, post } from '@/backend/api'
import type { PageQuery } from '@/backend/envelope'
import type {
  DayCount,
  GridGradingConfirmed,
  GridVerifyRequest,
  KeyGridConfirmation,
  KeyGridMark,
  KeyGridMarkView,
  KeyGridQuery,
  PersonVerifyRequest,
  PushedGrid,
  PushedPerson,
  PushedPersonQuery,
  VerifyRecord,
} from './records'

/**
 * Each path with `:id` is declared with a request type that has an `id`; a new one must keep to
 * that.
 */
type Id = { id: string }

/** Key problems that townships enter by themselves. */
export const gridGradingApi = defineApi('loginJCZL', {
  addGridGradingConfirmed: post<GridGradingConfirmed, null>('/grid/grid-grading-confirmed/add'),
  queryGridGradingConfirmedList: get.page<PageQuery, GridGradingConfirmed>(
    '/grid/grid-grading-confirmed/query',
  ),
  handleGridGradingConfirmed: post<Id>('/grid/grid-grading-confirmed/deal/:id'),
  deleteGridGradingConfirmed: post<Id>('/grid/grid-grading-confirmed/delete/:id'),
  viewGridGradingConfirmedDetail: get<Id, GridGradingConfirmed>('/grid/grid-grading-confirmed/view/:id'),
})

/**
 * Region and both dates are required, paging may be left out. The rows are running totals up to
 * the end of a day, so what one day added is a difference of two rows.
 */
interface StatDay extends Partial<PageQuery> {
  regionCode: string
  statDateS: string
  statDateE: string
}
/** What the comparison of all records has pushed for an assessment. */
export const dataQueryApi = defineApi('loginJCZL', {
  getPersonMoreCaseList: get.page<PushedPersonQuery, PushedPerson>('/big-data/need-help/query'),
  queryNeedHelpStatDay: get.page<StatDay, DayCount>('/big-data/stat-day/query-need-help-stat-day'),
  getPersonVerifyRecord: get.list<{ id: string }, VerifyRecord>('/big-data/need-help/verify-record/:id'),
  verifyPerson: post<PersonVerifyRequest, null>('/big-data/need-help/verify/:id'),

  getGridMoreCaseList: get.page<KeyGridQuery, PushedGrid>('/big-data/key-grid/query'),
  queryKeyGridMarkStatDay: get.page<StatDay, DayCount>('/big-data/stat-day/query-key-grid-mark-stat-day'),
  getKeyGridList: get.page<KeyGridQuery, KeyGridMark>('/big-data/key-grid/zzzxzr/query'),
  getGridVerifyRecord: get.list<{ id: string }, VerifyRecord>('/big-data/key-grid/verify-record/:id'),
  verifyGridZZZXZR: post<GridVerifyRequest, null>('/big-data/key-grid/zzzxzr/verify/:id'),
  verifyGridView: get<{ id: string }, KeyGridMarkView>('/big-data/key-grid/zffsj/view/:id'),
  verifyGridZFFSJ: post<KeyGridConfirmation, null>('/big-data/key-grid/zffsj/verify/:id'),
  verifyGrid: post<{ id: string }>('/big-data/key-grid/verify/:id'),
  getAllCaseByGridId: get<{ gridId: string }>('/big-data/key-grid/query-case'),
})
