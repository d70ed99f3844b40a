import { effectScope, watch } from 'vue'
import { coverPages, isCovered, livePages, topPage } from './pages/stack'

/**
 * Lays something over the page that the user is on. It belongs to that page: a call that covers the page covers it too,
 * and once the page is gone, `leave` runs. `close` answers a back press.
 */
export function layOver(close: () => void, leave = close) {
  const page = topPage()
  const uncover = coverPages(close)
  const isGone = () => page && !livePages.value.includes(page)
  const stop = effectScope(true).run(() => watch(isGone, leave))!
  return {
    isSeen: () => !isCovered(page),
    remove() {
      stop()
      uncover()
    },
  }
}
