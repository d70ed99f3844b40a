import { isLoginExpired } from '@/backend/session'
import { defineLifecycle } from '@/kit/lifecycle'
import { restart, topPage } from '@/kit/pages'
import { onWrittenElsewhere, storage } from '@/kit/storage'
import { interrupt, LOGIN } from './interruption'

/**
 * Whoever signs in or out does so in all windows of the app: each of the others starts afresh, also one whose first page is
 * still on its way. A sign-in page that came late would end the new session.
 */
onWrittenElsewhere('tokenexp', (before, after) => Boolean(before) !== Boolean(after) && restart())

const whoIsIn = () => storage.get('tokenexp') && storage.get('account')

/** Browsers show a page that was left as it was, with all that it remembers, also to whoever has signed in meanwhile. */
const followKeptPage = () =>
  addEventListener('pageshow', ({ persisted }) => {
    if (!persisted) return
    const before = whoIsIn()
    storage.refresh()
    if (before !== whoIsIn()) void restart()
  })

/** Without a session neither the browser's back nor an address that somebody enters leads past the sign-in page. */
const guardHistory = () =>
  addEventListener('popstate', () => topPage()?.path !== LOGIN && isLoginExpired() && interrupt())

export default defineLifecycle({ launch: [followKeptPage, guardHistory] })
