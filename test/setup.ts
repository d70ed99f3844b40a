import 'fake-indexeddb/auto'
import { configure } from '@testing-library/vue'
import { afterEach } from 'vitest'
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
