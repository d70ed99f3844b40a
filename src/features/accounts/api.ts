import { defineApi, post } from '@/backend/api'

export const loginApi = defineApi('worker', {
  modifyUserPasswordById: post<{ oldPassword: string; newPassword: string; againNewPwd: string }>(
    '/back-stage-server/api/account/v1/change-password',
  ),
})

/** The tobacco backend keeps accounts of its own. */
export const tobaccoAuthApi = defineApi('loginSYZL', {
  modifyPassword: post<{ userId: string; newPwd: string; newPwdconfirm: string; okdPwd: string }>(
    '/sys/platform/sys-user/change-password',
  ),
})
