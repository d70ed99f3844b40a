import { shallowReactive } from 'vue'
import { backGuards } from './pages/stack'

/** The open scanner; the app draws it. */
export const scanner = shallowReactive({
  answer: undefined as ((text?: string) => void) | undefined,
})

/** Reads a QR code with the camera or from a picture; nothing when the user gives up. */
export function scanCode() {
  scanner.answer?.()
  return new Promise<string | undefined>((resolve) => {
    scanner.answer = (text) => {
      scanner.answer = undefined
      resolve(text)
    }
  })
}

backGuards.add(() => {
  const { answer } = scanner
  answer?.()
  return Boolean(answer)
})
