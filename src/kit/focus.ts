import { nextTick } from 'vue'

/**
 * Notes where somebody works who uses keys or a screen reader; the returned function takes him back there. The frame around
 * it comes back only where it was: whoever has typed a text on a phone meanwhile does not work with keys.
 */
export function keepFocus() {
  const place = globalThis.document?.activeElement as HTMLElement | null
  const focusVisible = place?.matches(':focus-visible')
  return () => void nextTick(() => place?.focus({ preventScroll: true, focusVisible }))
}
