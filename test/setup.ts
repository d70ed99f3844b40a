import 'fake-indexeddb/auto'
import { configure } from '@testing-library/vue'
import { afterAll, afterEach } from 'vitest'
import { historySettled } from '@/kit/pages/stack'
import { closeApp } from './app'

globalThis.ResizeObserver ??= class {
  observe() {}
  unobserve() {}
  disconnect() {}
}

/** Everything is on the screen. */
globalThis.IntersectionObserver = class {
  constructor(private readonly seen: IntersectionObserverCallback) {}
  observe() {
    this.seen([{ isIntersecting: true, intersectionRatio: 1 } as IntersectionObserverEntry], this as never)
  }
  unobserve() {}
  disconnect() {}
} as never

// The first page of a test file has to be compiled before it shows.
configure({ asyncUtilTimeout: 15_000, getElementError: (message) => new Error(message ?? 'not found') })

afterEach(closeApp)
// A way back that is still under way would miss the browser that ends with the file.
afterAll(historySettled)
