import { shallowReactive } from 'vue'
import { coverPages } from './pages/stack'

/** The open scanner; the app draws it. */
export const scanner = shallowReactive({
  answer: undefined as ((text?: string) => void) | undefined,
})

/** Reads a QR code with the camera or from a picture; nothing when the user gives up. */
export function scanCode() {
  scanner.answer?.()
  return new Promise<string | undefined>((resolve) => {
    const uncover = coverPages(() => scanner.answer?.())
    scanner.answer = (text) => {
      scanner.answer = undefined
      uncover()
      resolve(text)
    }
  })
}
