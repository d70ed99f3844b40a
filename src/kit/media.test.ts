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

test('an impatient second tap opens no second chooser, and whoever is back from one opens the next at once', async () => {
  const open = () => document.querySelectorAll('input')
  const chosen = pickDocuments()
  expect(await pickDocuments()).toEqual([])
  expect(open()).toHaveLength(1)
  open()[0]!.dispatchEvent(new Event('cancel'))
  expect(await chosen).toEqual([])

  vi.useFakeTimers({ toFake: ['setTimeout'] })
  void pickDocuments()
  // This phone doesn't tell that nothing was chosen.
  vi.runAllTimers()
  void pickDocuments()
  vi.useRealTimers()
  expect(open()).toHaveLength(2)
})
