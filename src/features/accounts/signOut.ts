import { clearStorage } from '@/backend/session'
import { showToast } from '@/kit/dialogs'
import { relaunch } from '@/kit/pages'

const leaveMessaging = () =>
  void import('@/features/messaging').then(({ signOutMessaging }) => signOutMessaging()).catch(console.warn)

/** Ends the session on this phone, also what a failed sign-in has begun. */
export function endSession() {
  leaveMessaging()
  return clearStorage()
}

/** Ends the session and leads to the sign-in page. */
export async function signOut() {
  await endSession()
  relaunch('/pages/login/index')
}

/** Messaging has lost its session, for instance to another device: tells why and asks to sign in again. */
export function signInAgain(reason: string) {
  showToast(reason)
  setTimeout(() => {
    leaveMessaging()
    relaunch('/pages/login/index')
  }, 1000)
}
