import { defineApi, get, post } from '@/backend/api'

export const pointsApi = defineApi('loginJCZL', {
  /** The signed-in user's points; `all` is their total. */
  queryMyselfContent: get<void, { all: number }>('/points-management/stat/myself/content'),
})

/** The user's account in the points mall. */
export interface MallUser {
  id: string
  /** What he can spend, and all he ever earned. */
  moneybag: number
  points: number
  /** The carrier of his number: 0 China Telecom, 1 China Mobile, 2 China Unicom. */
  mobileMno: number
}

/** The points mall knows users by the id of the governance backend. */
export const mallIntegralApi = defineApi('MallApi', {
  integralInit: post<{ rvUserId: string; mobile: string; name: string }>('integral/integral-initialize'),
  getMallUserInfo: get<{ id: string }, MallUser>('integral/integral-userIndo/:id'),
})
