import { onMounted, watchEffect, type Ref } from 'vue'
import type { Page } from '@/kit/pages'

/** How near to the edge of the screen a phone takes a swipe for "back". */
const EDGE = 24

/** What a page asks of the phone's window while it is shown. */
export function useWindowOptions(page: Page, frame: Ref<HTMLElement | undefined>) {
  const { keyboardResize, swipeBackDisabled } = page.route ?? {}

  if (keyboardResize) {
    const viewport = document.querySelector<HTMLMetaElement>('meta[name=viewport]')
    const usual = viewport?.content ?? ''
    watchEffect((leave) => {
      if (!page.shown || !viewport) return
      viewport.content = `${usual}, interactive-widget=resizes-content`
      leave(() => (viewport.content = usual))
    })
  }

  if (swipeBackDisabled) {
    const hold = (event: TouchEvent) => {
      const { clientX } = event.touches[0]!
      const atEdge = clientX < EDGE || clientX > innerWidth - EDGE
      // Whatever can be tapped there still can.
      if (atEdge && !(event.target as Element).closest('button, a, input, textarea')) event.preventDefault()
    }
    onMounted(() => frame.value!.addEventListener('touchstart', hold, { passive: false }))
  }
}
