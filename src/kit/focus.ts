import { nextTick } from 'vue'

/** Notes where somebody works who uses keys or a screen reader; the returned function takes him back there. */
export function keepFocus() {
  const place = globalThis.document?.activeElement as HTMLElement | null
  return () => void nextTick(() => place?.focus({ preventScroll: true }))
}
