import { defineApi, post } from '@/backend/api'

/** One stay in the app or on a page; times are milliseconds since 1970. */
export interface UsageRecord {
  appVersion: string
  bizName: 'JCZL'
  categoryName: string
  deviceBrand: string
  deviceId: string
  deviceOrientation: string
  devicePixelRatio: number
  deviceType: string
  pageAlias: string
  pageEnterTime: number | ''
  pageLeaveTime: number | ''
  pageName: string
  pageUrl: string
  platform: string
  system: string
  extJson?: string
}

export const registerLogApi = defineApi('loginJCZL', {
  dataBuryingPoint: post<UsageRecord>('/app/data-burying-point/add-log'),
})
