import { defineApi, get, post } from '@/backend/api'
import type { TobaccoUser } from './records'

export const loginApi = defineApi('worker', {
  modifyUserPasswordById: post<{ oldPassword: string; newPassword: string; againNewPwd: string }>(
    '/back-stage-server/api/account/v1/change-password',
  ),
})

/** The tobacco backend keeps accounts of its own. */
export const tobaccoAuthApi = defineApi('loginSYZL', {
  getCurrentUserInfo: get<void, TobaccoUser>('/sys/platform/sys-user/current-user'),
  modifyPassword: post<{ userId: string; newPwd: string; newPwdconfirm: string; okdPwd: string }>(
    '/sys/platform/sys-user/change-password',
  ),
})
