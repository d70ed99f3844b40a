import { expect, test, vi } from 'vitest'
import { pickDocuments } from './media'

test('a chooser that closes without a word is over once the user touches the page', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const chosen = pickDocuments()
  dispatchEvent(new Event('pointerdown'))
  vi.runAllTimers()
  vi.useRealTimers()
  expect(await chosen).toEqual([])
  expect(document.querySelector('input')).toBeNull()
})
