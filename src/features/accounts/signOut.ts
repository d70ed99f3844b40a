import { clearStorage, isLoginExpired } from '@/backend/session'
import { uuid } from '@/kit/device'
import { modal, showToast } from '@/kit/dialogs'
import { localFiles } from '@/kit/localFiles'
import { maskPage, relaunch, topPage } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { dropFiles } from '@/kit/transfer'
import { inTime } from '@/kit/until'
import { hasUnheard } from '@/ui/keptDrafts'
import { loginApi } from './api'
import { interrupt } from './interruption'
import { forgetPassword, forgetPhone } from './loginInformation'

const farewells = new Set<() => Promise<unknown>>()
/** Something that the backends have to hear while the user is still signed in. */
export const beforeSignOut = (run: () => Promise<unknown>) => void farewells.add(run)

/** How long a user who leaves waits for them, in milliseconds. */
const PATIENCE = 2000

/** Ends the session and leads to the sign-in page. */
export async function signOut() {
  maskPage(topPage()!, '正在退出...')
  // The phone keeps its id, and whoever finds it there would be in: from now on the user has one that no phone knows.
  let isKnown = Boolean(storage.get('token'))
  async function release() {
    if (!isKnown) return
    const { code } = await loginApi.updateDeviceId({ deviceId: uuid(), userId: storage.get('userid') ?? '' })
    isKnown = code !== 0
  }
  const told = Promise.allSettled([release, ...farewells].map((run) => run()))
  await inTime(told, PATIENCE)
  await Promise.all([clearStorage(), forgetPassword().catch(console.warn)])
  // The next sign-in binds the phone anew.
  storage.remove('deviceBound')
  // A backend that has not heard of that would still let the old one in.
  if (isKnown) await forgetPhone().catch(console.warn)
  // With that choice a single tap would let the next user in under his name.
  if (storage.get('loginType') === 'NEVER') storage.remove('loginType')
  relaunch('/pages/login/index')
  dropFiles()
  // Files that had not arrived wait on the phone, by ids that the drafts name.
  const waiting = JSON.stringify(storage.get('written') ?? '').match(/[\da-f-]{36}/g) ?? []
  for (const id of waiting) localFiles.remove(id).catch(console.warn)
  storage.remove('written')
}

/** What somebody has written and not got through goes with him. */
export async function askToSignOut() {
  const lost = hasUnheard() ? '有填写的内容还没能确认是否已提交，退出后将不再保留。' : ''
  const content = `${lost}是否确认退出登录？`
  if (await modal({ content, confirm: '确认', danger: Boolean(lost) })) await signOut()
}

let told = ''

/** Why the session ended, for the sign-in page; nothing when the user ended it himself. */
export function whyEnded() {
  const hasRunOut = storage.get('tokenexp') && isLoginExpired()
  const reason = told || (hasRunOut && '登录已过期，请重新登录')
  told = ''
  return reason
}

/** Messaging has lost its session, for instance to another device: tells why and asks to sign in again. */
export function signInAgain(reason: string) {
  showToast((told = reason))
  setTimeout(() => {
    // What the user needs to go on is seen from what the session has stored.
    interrupt()
    void clearStorage()
  }, 1000)
}
