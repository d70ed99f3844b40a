import { clearStorage } from '@/backend/session'
import { storage } from '@/kit/storage'
import { borderAuthApi } from './api'
import type { BorderGrant } from './records'
import { answered, claimPhone, trustedUntil } from './workerSession'

/**
 * Signs on to the border-defence backend with a one-time code that the app fetches and sends by itself.
 * Without a grant `desc` tells why there was no code; when the code was refused there is none.
 */
export async function signOnBorder(account: string): Promise<{ grant?: BorderGrant; desc?: string }> {
  const otp = await answered(borderAuthApi.getOtpToolCode({ mobile: account }))
  if (otp.code !== 0) return { desc: otp.desc }
  const { code, data } = await answered(borderAuthApi.borderOtplogin({ account, otpCode: otp.data.code }))
  const grant = code === 0 ? data : undefined
  if (grant) await claimPhone(account)
  storage.set('tokenQBGF', grant?.token ?? '')
  storage.set('qbgfUesrId', grant?.expand.id ?? '')
  storage.set('qbgfUserName', grant?.expand.name ?? '')
  storage.set('qbgfUserMobile', grant?.expand.mobile ?? '')
  return grant ? { grant } : {}
}

/** Signs the user on to the border defence again. Whoever has no other account goes on with it, or has to sign in. */
export async function renewBorder() {
  const { grant } = await signOnBorder(storage.get('account') ?? '')
  if (storage.get('userid')) return
  // He has signed out meanwhile.
  if (!storage.get('tokenexp')) return clearStorage()
  if (grant) storage.set('tokenexp', trustedUntil(grant.expiresTime))
  else storage.remove('tokenQBGF')
}

/**
 * Reads organisation and roles of the signed-on border user; answers nothing when that failed.
 * Whoever has no other account keeps what was read before.
 */
export async function readBorderUser() {
  const { code, data } = await answered(borderAuthApi.getCurrentUserInfo())
  const user = code === 0 ? data : undefined
  if (!user && !storage.get('token')) return undefined
  storage.set('qbgfOrgId', user?.currentOrg.id ?? '')
  storage.set('qbgfOrgName', user?.currentOrg.name ?? '')
  storage.set('qbgfRegionCode', user?.currentOrg.regionCode ?? '')
  storage.set('qbgfRegionName', user?.currentOrg.regionName ?? '')
  storage.set('qbgfRoles', user?.roles ?? [])
  return user
}
