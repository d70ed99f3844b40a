import type { LoginType } from '@/backend/session'
import { showToast } from '@/kit/dialogs'
import { storage } from '@/kit/storage'
import { loginApi } from './api'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** The phone to which the server has last bound the user from here. */
    deviceBound: string
  }
}

export const loginTypeList: { id: LoginType; label: string; description: string }[] = [
  {
    id: 'SMS',
    label: '短信验证码登录',
    description: '30天内无操作，自动退出，登录时优先使用短信验证码登录',
  },
  {
    id: 'PASSWORD',
    label: '账户密码登录',
    description: '30天内无操作，自动退出，登录时优先使用账户密码登录',
  },
  {
    id: 'FORCE',
    label: '定期认证登录',
    description: '满30天自动退出，需要重新通过短信或账户密码进行登录',
  },
  { id: 'NEVER', label: '本机免密登录', description: '本机密码永不过期，自动免密登录' },
]

/** Binds the user to a phone, and to no other one: its id alone can sign him in. */
export function bindDevice(deviceId: string) {
  // Where the request is lost, the next start makes up for it.
  storage.remove('deviceBound')
  return loginApi
    .updateDeviceId({ deviceId, userId: storage.get('userid') ?? '' })
    .then(({ code }) => code === 0 && storage.set('deviceBound', deviceId), console.warn)
}

/**
 * Whether the user has yet to choose how he signs in on this phone. The phone alone knows: what the server
 * keeps for it may be the choice of the user before.
 */
export function lacksLoginType() {
  const deviceId = storage.get('deviceId')
  // Once only: an old phone that is started again would take the user from the one to which he has moved.
  if (deviceId && deviceId !== storage.get('deviceBound')) void bindDevice(deviceId)
  return !storage.get('loginType')
}

/** The choice holds on this phone even when the server could not take it. */
export async function chooseLoginType(type: LoginType) {
  storage.set('loginType', type)
  const deviceId = storage.get('deviceId')
  if (!deviceId) return
  void bindDevice(deviceId)
  const mobile = storage.get('account') ?? ''
  const userId = storage.get('userid') ?? ''
  const reply = await loginApi.updateLoginType({ deviceId, mobile, type, userId }).catch(() => undefined)
  showToast(reply?.code === 0 ? '设置成功' : '设置失败')
}
