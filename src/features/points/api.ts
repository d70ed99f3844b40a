import { defineApi, get } from '@/backend/api'

export const pointsApi = defineApi('loginJCZL', {
  /** The signed-in user's points; `all` is their total. */
  queryMyselfContent: get<void, { all: number }>('/points-management/stat/myself/content'),
})
