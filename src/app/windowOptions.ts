import { watchEffect, watchSyncEffect, type Ref } from 'vue'
import type { Page } from '@/kit/pages'

/** How near to the edge of the screen a phone takes a swipe for "back". */
const EDGE = 24

/** No keyboard is lower; browsers' own bars are. */
const KEYBOARD = 120

/** Milliseconds after which a keyboard has come or gone. */
const SETTLED = 400

/** iPhones lay the keyboard over a page and push the page up behind it: it ends above the keyboard instead. */
function fitAbove(frame: HTMLElement) {
  const { height, scale } = window.visualViewport!
  const covered = document.documentElement.clientHeight - height * scale
  const isOpen = covered > KEYBOARD
  // What a foot leaves free for the edge of the screen lies behind the keyboard.
  frame.style.marginBottom = isOpen ? `calc(${covered}px - env(safe-area-inset-bottom))` : ''
  // A finger that scrolls a chat to its end would push the page up again.
  frame.style.setProperty('--beyond', isOpen ? 'contain' : '')
  if (isOpen) scrollTo(0, 0)
}

/** Two fingers enlarge one page: the next begins at its own size, with its title and the way back in sight. */
export function endEnlarging() {
  const viewport = document.querySelector<HTMLMetaElement>('meta[name=viewport]')
  if (!viewport || (window.visualViewport?.scale ?? 1) <= 1) return
  const usual = viewport.content
  // Browsers go back to the initial scale whenever that changes.
  viewport.content = usual.replace('initial-scale=1', 'initial-scale=1.01')
  viewport.content = usual
}

/** What a page asks of the phone's window while it is shown. */
export function useWindowOptions(page: Page, frame: Ref<HTMLElement | undefined>) {
  // The page that is left gives the window back before the next one asks.
  watchSyncEffect((leave) => {
    const viewport = document.querySelector<HTMLMetaElement>('meta[name=viewport]')
    if (!page.route?.keyboardResize || !page.shown || !viewport) return
    const usual = viewport.content
    viewport.content = `${usual}, interactive-widget=resizes-content`
    // The last height that iPhones tell may be one on the way of a keyboard that closes.
    let later: ReturnType<typeof setTimeout> | undefined
    function fit() {
      fitAbove(frame.value!)
      clearTimeout(later)
      later = setTimeout(() => fitAbove(frame.value!), SETTLED)
    }
    window.visualViewport?.addEventListener('resize', fit)
    leave(() => {
      viewport.content = usual
      clearTimeout(later)
      window.visualViewport?.removeEventListener('resize', fit)
      for (const name of ['margin-bottom', '--beyond']) frame.value?.style.removeProperty(name)
    })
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
