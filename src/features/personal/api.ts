/*
 * Declares the requests for points, for the points mall and for pictures of the back office, each
 * with the types of its argument and its answer. The mall is a backend of its own, and a user has
 * to be made known there with `integralInit` before `getMallUserInfo` is asked; `fetchPoints`
 * keeps that order.
 */
import { defineApi, get, post } from '@/backend/api'
import type { PageQuery } from '@/backend/envelope'
import type {
  ExchangeRecord,
  GeneralFile,
  MallUser,
  MyPointsStat,
  OrgRank,
  PointItem,
  PointsDetailEntry,
  PointType,
  StateRank,
} from './records'

/**
 * Shared by the three requests whose rows have a `score`. The name has to match the field in the
 * row types.
 */
const scored = { counts: ['score'] }

export const pointsApi = defineApi('loginJCZL', {
  queryMyselfContent: get<void, MyPointsStat>('/points-management/stat/myself/content', { counts: ['all'] }),
  queryMypointsList: get.page<{ startTime: string; endTime: string; sorts?: string }, PointsDetailEntry>(
    '/points-management/stat/myself/detail',
    scored,
  ),
  queryOrgRank: get.list<void, OrgRank>('/points-management/stat/org/rank', scored),
  querySystemRank: get.page<PageQuery, StateRank>('/points-management/stat/state/rank', scored),
  querypointsRuleMain: get.page<void, PointType>('/points-management/point-type/query'),
  querypointsItems: get.page<void, PointItem>('/points-management/point-item/query'),
})

/** The points mall knows users by the id of the governance backend. */
export const mallIntegralApi = defineApi('MallApi', {
  integralInit: post<{ rvUserId: string; mobile: string; name: string }>('integral/integral-initialize'),
  getMallUserInfo: get<{ id: string }, MallUser>('integral/integral-userIndo/:id'),
  getIntegralExchangeList: get.page<PageQuery & { rvUserId: string }, ExchangeRecord>(
    'member/integral-exchange/list/page',
    { flag: 'MallLoginApi' },
  ),
})

/**
 * `:type` in the path belongs to the argument `type`. A file's `param` is JSON of the kind that
 * `launchApp` parses.
 */
export const generalFileApi = defineApi('loginJCZL', {
  getGeneralFileListByType: get.list<{ type: string }, GeneralFile>('/general-file/list/:type'),
})
