import { defineApi, get } from '@/backend/api'
import type { LiveOverview } from './records'

export const homeLiveDataApi = defineApi('loginJCZL', {
  queryAppOverview: get<{ regionCode: string }, LiveOverview>('/app/home-live-data/overview'),
})
