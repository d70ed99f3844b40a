import { defineApi, get } from '@/backend/api'

export interface AppVersion {
  id: string
  versionCode: string
  updateContent: string
  versionName?: string
  createdDate?: string
  /** 1 or 11: the whole app; anything else: only its own files. */
  updateFlag: number
  /** Bytes. */
  fileSize?: number
}

export const updateApi = defineApi('worker', {
  getUpdateinfo: get<void, AppVersion>('/back-stage-server/api/app-version/v1/newest'),
  getIosUpdateinfo: get<void, AppVersion>('/back-stage-server/api/app-version/v1/ios/newest'),
  /** Up to this version the app has to be updated. */
  getUpdateLimitVersion: get<void, { limitVersion?: string } | undefined>(
    '/back-stage-server/api/app-version/v1/update-limit-version',
  ),
  GetVersionInfo: get.page<{ versionCode?: string; page?: number; limit?: number }, AppVersion>(
    '/back-stage-server/api/app-version/v1/query',
  ),
})
