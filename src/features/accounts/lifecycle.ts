import { isLoginExpired } from '@/backend/session'
import { defineLifecycle } from '@/kit/lifecycle'
import { restart, topPage } from '@/kit/pages'
import { onWrittenElsewhere } from '@/kit/storage'
import { interrupt, LOGIN } from './interruption'

/** Whoever signs in or out does so in all windows of the app: each of the others starts afresh. */
const followOtherWindows = () =>
  onWrittenElsewhere('tokenexp', (before, after) => Boolean(before) !== Boolean(after) && restart())

/** Without a session neither the browser's back nor an address that somebody enters leads past the sign-in page. */
const guardHistory = () =>
  addEventListener('popstate', () => topPage()?.path !== LOGIN && isLoginExpired() && interrupt())

export default defineLifecycle({ launch: [followOtherWindows, guardHistory] })
