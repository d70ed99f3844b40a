import { defineApi, get } from '@/backend/api'

/** A region's total with what today added. */
export interface RegionTally {
  id: string
  name: string
  total: number
  today: number
}

export const pfqjApi = defineApi('loginJCZL', {
  getBriefReportListByRegion: get<{ regionCode: string }, RegionTally>(
    '/pfqj/brief-report/app/query-by-region/:regionCode',
  ),
  queryPFDWByRegion: get<{ regionCode: string }, Omit<RegionTally, 'today'>>(
    '/pfqj/user-stat/query-by-region/:regionCode',
  ),
})
