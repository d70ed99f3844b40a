import dayjs from 'dayjs'
import { uuid } from '@/kit/device'
import { storage } from '@/kit/storage'
import { table } from '@/kit/tables'
import { vault } from '@/kit/vault'

/** "fingerprint" is the recorded word for a sign-in by SMS code. */
export type LoginWay = 'password' | 'fingerprint'

/** The last sign-in on this phone. The password is kept apart, in protected storage under the device id. */
interface LoginInformation {
  id: string
  account: string
  userId: string
  userName: string
  organizationId: string
  organizationName: string
  isUseFingerprint: 1
  lastLoginType: LoginWay
  localTime: string
  deviceId: string
}

const rows = table<LoginInformation>('login_information', 'id', ['deviceId'])

/** Account and password that fill the form in advance. */
export async function recallLogin(deviceId: string) {
  const [row] = await rows.where('deviceId', deviceId)
  return { account: row?.account ?? '', password: (row && (await vault.get(deviceId))) ?? '' }
}

/** Notes a sign-in. The password that the form held is kept, or none; a sign-in without the form changes nothing there. */
export async function rememberLogin(
  deviceId: string,
  account: string,
  way: LoginWay | undefined,
  password: string,
) {
  const [known] = await rows.where('deviceId', deviceId)
  await rows.put({
    id: known?.id ?? uuid(),
    account,
    userId: storage.get('userid') ?? '',
    userName: storage.get('username') ?? '',
    organizationId: storage.get('organizationId') ?? '',
    organizationName: storage.get('organizationName') ?? '',
    isUseFingerprint: 1,
    lastLoginType: (known && way) ?? 'password',
    localTime: dayjs().format('YYYY-MM-DD HH:mm:ss'),
    deviceId,
  })
  if (way && password) await vault.set(deviceId, password)
  else if (way) await vault.remove(deviceId)
}

/** Whoever signs out leaves the phone to others. */
export async function forgetPassword() {
  const deviceId = storage.get('deviceId')
  if (deviceId) await vault.remove(deviceId)
}

/** The next sign-in gives the phone another id, and nothing tells the one that it had. */
export async function forgetPhone() {
  storage.remove('deviceId', 'installationId', 'deviceInfo')
  await rows.clear()
}

/** Keeps a changed password where the old one was kept. */
export async function replacePassword(password: string) {
  const deviceId = storage.get('deviceId')
  if (deviceId && (await vault.get(deviceId))) await vault.set(deviceId, password)
}
