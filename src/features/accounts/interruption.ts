import { isBorderUser } from '@/backend/session'
import { openPages, relaunch, resumePages, stack, topPage, type Entry } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { inTime } from '@/kit/until'
import { layAside } from '@/ui/keptDrafts'
import { readBorderUser, signOnBorder } from './border'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** Where somebody was when his session ended. */
    interrupted: { account: string | undefined; pages: Entry[]; isAtBorder: boolean }
  }
}

export const LOGIN = '/pages/login/index'
const isBorderPage = ({ path }: Entry) => path.startsWith('/strongBoderProtection/')

/** The session has ended while the user was at work: he signs in again and goes on there. */
export function interrupt() {
  if (stack.pages.length > 1 && topPage()!.path !== LOGIN) {
    stack.pages.forEach(layAside)
    const pages = openPages()
    const isAtBorder = isBorderUser() && pages.some(isBorderPage)
    storage.set('interrupted', { account: storage.get('account'), pages, isAtBorder })
  }
  relaunch(LOGIN)
}

/** How long a user who comes back waits for the border defence, in milliseconds. */
const PATIENCE = 8000

/** Pages of the border defence need its token, and find in the storage who their user is there. Answers whether they do. */
async function canEnterBorder(isAtBorder: boolean | undefined) {
  if (isAtBorder && !isBorderUser()) await signOnBorder(storage.get('account')!)
  return isBorderUser() ? Boolean(await readBorderUser()) : !isAtBorder
}

/** Leads to the pages to go on with, which nobody else gets to see; what was opened before the first sign-in is nobody's. */
export function takeInterrupted(): (() => Promise<void>) | undefined {
  const interrupted = storage.get('interrupted')
  storage.remove('interrupted')
  const { account = storage.get('account'), pages, isAtBorder } = interrupted ?? {}
  if (!pages || account !== storage.get('account')) return undefined
  return async () => {
    const canEnter = await inTime(canEnterBorder(isAtBorder).catch(console.warn), PATIENCE)
    const first = pages.findIndex(isBorderPage)
    // Nothing could be sent there. What he has written stands in its form as soon as he opens that again.
    resumePages(canEnter || first < 0 ? pages : pages.slice(0, Math.max(1, first)))
  }
}
