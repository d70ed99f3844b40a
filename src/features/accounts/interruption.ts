import { openPages, relaunch, resumePages, stack, topPage, type Entry } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { layAside } from '@/ui/keptDrafts'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** Where somebody was when his session ended. */
    interrupted: { account: string | undefined; pages: Entry[] }
  }
}

export const LOGIN = '/pages/login/index'

/** The session has ended while the user was at work: he signs in again and goes on there. */
export function interrupt() {
  if (stack.pages.length > 1 && topPage()!.path !== LOGIN) {
    stack.pages.forEach(layAside)
    storage.set('interrupted', { account: storage.get('account'), pages: openPages() })
  }
  relaunch(LOGIN)
}

/** The pages to go on with, which nobody else gets to see; what was opened before the first sign-in is nobody's. */
export function takeInterrupted(): (() => void) | undefined {
  const interrupted = storage.get('interrupted')
  storage.remove('interrupted')
  const { account = storage.get('account'), pages } = interrupted ?? {}
  return pages && account === storage.get('account') ? () => resumePages(pages) : undefined
}
