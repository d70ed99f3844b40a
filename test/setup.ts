import 'fake-indexeddb/auto'
import { configure } from '@testing-library/vue'
import { afterEach } from 'vitest'
import { closeApp } from './app'

globalThis.ResizeObserver ??= class {
  observe() {}
  unobserve() {}
  disconnect() {}
}

// The first page of a test file has to be compiled before it shows.
configure({ asyncUtilTimeout: 15_000, getElementError: (message) => new Error(message ?? 'not found') })

afterEach(closeApp)
