import { expect, test, vi } from 'vitest'
import { pickDocuments } from './media'

test('a chooser that closes without a word is over once the user touches the page again', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const chosen = pickDocuments()
  const touch = () => {
    dispatchEvent(new Event('pointerdown'))
    vi.runAllTimers()
  }
  // An impatient second tap, before the chooser has come.
  touch()
  expect(document.querySelector('input')).not.toBeNull()
  touch()
  vi.useRealTimers()
  expect(await chosen).toEqual([])
  expect(document.querySelector('input')).toBeNull()
})
