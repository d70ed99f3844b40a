import { defineApi, get, post } from '@/backend/api'
import type { PagedReply, PageQuery } from '@/backend/envelope'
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

const scored = { counts: ['score'] }

export const pointsApi = defineApi('loginJCZL', {
  queryMyselfContent: get<void, MyPointsStat>('/points-management/stat/myself/content', { counts: ['all'] }),
  queryMypointsList: get<
    { startTime: string; endTime: string; sorts?: string },
    PagedReply<PointsDetailEntry>
  >('/points-management/stat/myself/detail', scored),
  queryOrgRank: get<void, OrgRank[]>('/points-management/stat/org/rank', scored),
  querySystemRank: get<PageQuery, PagedReply<StateRank>>('/points-management/stat/state/rank', scored),
  querypointsRuleMain: get<void, PagedReply<PointType>>('/points-management/point-type/query'),
  querypointsItems: get<void, PagedReply<PointItem>>('/points-management/point-item/query'),
})

/** The points mall knows users by the id of the governance backend. */
export const mallIntegralApi = defineApi('MallApi', {
  integralInit: post<{ rvUserId: string; mobile: string; name: string }>('integral/integral-initialize'),
  getMallUserInfo: get<{ id: string }, MallUser>('integral/integral-userIndo/:id'),
  getIntegralExchangeList: get<PageQuery & { rvUserId: string }, PagedReply<ExchangeRecord>>(
    'member/integral-exchange/list/page',
    { flag: 'MallLoginApi' },
  ),
})

export const generalFileApi = defineApi('loginJCZL', {
  getGeneralFileListByType: get<{ type: string }, GeneralFile[]>('/general-file/list/:type'),
})
