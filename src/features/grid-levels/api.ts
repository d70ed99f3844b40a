import { defineApi, get, post } from '@/backend/api'
import type { PagedReply, PageQuery } from '@/backend/envelope'
import type {
  GridGradingConfirmed,
  GridVerifyRequest,
  KeyGridConfirmation,
  KeyGridMark,
  KeyGridMarkView,
  PersonVerifyRequest,
  PushedPerson,
  VerifyRecord,
} from './records'

type Id = { id: string }

export interface KeyGridQuery extends Partial<PageQuery> {
  /** The region, with everything below it. */
  code?: string | undefined
  gridType?: string | number | undefined
  handleStatus?: string | undefined
  /** "YES" lists grids that the analysis has not marked too. */
  allNormal?: string | undefined
  filter?: string | undefined
  /** Whose confirmation they await or have. */
  confirmOrgId?: string | undefined
  flowStatus?: 1 | 2 | undefined
}

export interface PushedPersonQuery extends Partial<PageQuery> {
  regionCode?: string | undefined
  handleStatus?: string | undefined
  needHelpStatus?: string | undefined
  /** Exactly as many cases. */
  allCount?: number | undefined
  id?: string | undefined
  mobile?: string | undefined
  name?: string | undefined
}

/** What the analysis of the prefecture's data points out, and what townships make of it. */
export const assessmentApi = defineApi('loginJCZL', {
  getKeyGridList: get<KeyGridQuery, PagedReply<KeyGridMark>>('/big-data/key-grid/zzzxzr/query'),
  getGridVerifyRecord: get<Id, VerifyRecord[]>('/big-data/key-grid/verify-record/:id'),
  verifyGridZZZXZR: post<GridVerifyRequest, null>('/big-data/key-grid/zzzxzr/verify/:id'),
  verifyGridView: get<Id, KeyGridMarkView>('/big-data/key-grid/zffsj/view/:id'),
  verifyGridZFFSJ: post<KeyGridConfirmation, null>('/big-data/key-grid/zffsj/verify/:id'),

  getPersonMoreCaseList: get<PushedPersonQuery, PagedReply<PushedPerson>>('/big-data/need-help/query'),
  getPersonVerifyRecord: get<Id, VerifyRecord[]>('/big-data/need-help/verify-record/:id'),
  verifyPerson: post<PersonVerifyRequest, null>('/big-data/need-help/verify/:id'),
})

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
