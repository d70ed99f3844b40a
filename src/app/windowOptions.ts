import { watchEffect, watchSyncEffect, type Ref } from 'vue'
import type { Page } from '@/kit/pages'

/** How near to the edge of the screen a phone takes a swipe for "back". */
const EDGE = 24

/** What a page asks of the phone's window while it is shown. */
export function useWindowOptions(page: Page, frame: Ref<HTMLElement | undefined>) {
  // The page that is left gives the window back before the next one asks.
  watchSyncEffect((leave) => {
    const viewport = document.querySelector<HTMLMetaElement>('meta[name=viewport]')
    if (!page.route?.keyboardResize || !page.shown || !viewport) return
    const usual = viewport.content
    viewport.content = `${usual}, interactive-widget=resizes-content`
    leave(() => (viewport.content = usual))
  })

  watchEffect((leave) => {
    const element = frame.value
    if (!page.route?.swipeBackDisabled || !element) return
    const hold = (event: TouchEvent) => {
      const { clientX } = event.touches[0]!
      const atEdge = clientX < EDGE || clientX > innerWidth - EDGE
      // Whatever can be tapped there still can.
      if (atEdge && !(event.target as Element).closest('button, a, input, textarea')) event.preventDefault()
    }
    element.addEventListener('touchstart', hold, { passive: false })
    leave(() => element.removeEventListener('touchstart', hold))
  })
}
