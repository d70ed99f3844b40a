/*
 * Describes the calls that post one stay in the app and those that register a user, all in one API
 * definition. The three registration calls share one set of options, while the usage record goes
 * out without it.
 */
import { defineApi, get, post } from './api'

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
  /**
   * Either time may be an empty string, which Number() turns into 0, so check both before
   * computing a stay.
   */
  pageEnterTime: number | ''
  pageLeaveTime: number | ''
  pageName: string
  pageUrl: string
  platform: string
  system: string
  extJson?: string
}

const unsigned = { flag: 'publish', backend: 'JCZL' } as const

export const registerLogApi = defineApi('loginJCZL', {
  dataBuryingPoint: post<UsageRecord>('/app/data-burying-point/add-log'),

  getRegionTree: get<Record<string, string>>('/system/user/sys-register-no-auth/region_tree', unsigned),
  getOrgListByRegionCode: get<Record<string, string>>(
    '/system/user/sys-register-no-auth/query-org',
    unsigned,
  ),
  onLineRegister: post<Record<string, unknown>>('/system/user/sys-register-no-auth/register', unsigned),
})
