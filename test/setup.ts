import { cleanup, configure } from '@testing-library/vue'
import 'fake-indexeddb/auto'
import { afterEach, vi } from 'vitest'
import { storage } from '@/kit/storage'

globalThis.ResizeObserver ??= class {
  observe() {}
  unobserve() {}
  disconnect() {}
}

/** No test asks the network; what a closed app still wants to know gets no answer. */
globalThis.fetch = () => new Promise(() => {})

/** Nothing is drawn, so no picture gets smaller; charts measure their labels. */
HTMLCanvasElement.prototype.getContext = () =>
  ({ fillRect() {}, drawImage() {}, measureText: (text: string) => ({ width: text.length * 12 }) }) as never
HTMLCanvasElement.prototype.toBlob = (done) => done(null)

/** Everything is on the screen. */
globalThis.IntersectionObserver = class {
  constructor(private readonly seen: IntersectionObserverCallback) {}
  observe(target: Element) {
    const entry = { isIntersecting: true, intersectionRatio: 1, target } as IntersectionObserverEntry
    this.seen([entry], this as never)
  }
  unobserve() {}
  disconnect() {}
} as never

// The first page of a test file has to be compiled before it shows.
configure({ asyncUtilTimeout: 15_000, getElementError: (message) => new Error(message ?? 'not found') })

// A test of a plain function pays for no more than this; `@test/app` closes the app besides.
afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
  vi.useRealTimers()
  localStorage.clear()
  storage.refresh()
})
