/*
 * Declares the requests of the search and of the log of used functions, in two groups with a
 * service name each. The searches share one query and one form of hit, so that kinds.ts can
 * exchange them freely.
 */
import { defineApi, get, post } from '@/backend/api'
import type { FoundDispute, FoundEvent, FoundPerson, FoundUser, SearchHit, SearchQuery } from './records'

/**
 * Hits of `commonSearch` mix types, so their `data` stays unknown until sorted by `type`.
 */
export const searchApi = defineApi('ZHCXApi', {
  /** A few hits of every type. */
  commonSearch: get.list<SearchQuery, SearchHit>('/api/v1/common/search'),
  sysUserSearch: get.list<SearchQuery, SearchHit<FoundUser>>('/api/v1/biz/sys-user/search'),
  eventReportSearch: get.list<SearchQuery, SearchHit<FoundEvent>>('/api/v1/biz/event-report/search'),
  disputesInfoSearch: get.list<SearchQuery, SearchHit<FoundDispute>>('/api/v1/biz/disputes-info/search'),
  needHelpInfoSearch: get.list<SearchQuery, SearchHit<FoundPerson>>('/api/v1/biz/need-help-resident/search'),
})

export const hotResourceApi = defineApi('loginJCZL', {
  addHotFunctionLog: post<Record<string, unknown>>('/app/hot-resource/add-log'),
  queryTopSixFunction: get<Record<string, string | number>>('/app/hot-resource/query-top-six'),
})
