import { shallowReactive } from 'vue'
import { layOver } from './layers'

/** The open scanner; the app draws it. */
export const scanner = shallowReactive({
  answer: undefined as ((text?: string) => void) | undefined,
  isSeen: (): boolean => true,
})

/** Reads a QR code with the camera or from a picture; nothing when the user gives up. */
export function scanCode() {
  scanner.answer?.()
  return new Promise<string | undefined>((resolve) => {
    const { isSeen, remove } = layOver(() => scanner.answer?.())
    scanner.isSeen = isSeen
    scanner.answer = (text) => {
      scanner.answer = undefined
      remove()
      resolve(text)
    }
  })
}
