import { nextTick } from 'vue'

/** Where the focus goes in a moment. */
let due: { place: HTMLElement | null; focusVisible: boolean | undefined } | undefined

/**
 * Notes where somebody works who uses keys or a screen reader; the returned function takes him back there, also after a
 * question that opens at the same moment. The frame around it comes back only where it was: whoever has typed a text on a
 * phone meanwhile does not work with keys.
 */
export function keepFocus() {
  const place = globalThis.document?.activeElement as HTMLElement | null
  const kept = due ?? { place, focusVisible: place?.matches(':focus-visible') }
  return () => {
    due = kept
    void nextTick(() => {
      due = undefined
      kept.place?.focus({ preventScroll: true, focusVisible: kept.focusVisible })
    })
  }
}
