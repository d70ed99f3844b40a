import { expect, test, vi } from 'vitest'
import { pickDocuments } from './media'

test('what is chosen at leisure arrives, also when the page was touched before a slow chooser came', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const chosen = pickDocuments()
  vi.runAllTimers()
  dispatchEvent(new Event('pointerdown'))
  vi.runAllTimers()
  vi.useRealTimers()
  const input = document.querySelector('input')!
  Object.defineProperty(input, 'files', { value: [new File(['x'], 'notice.pdf')] })
  input.dispatchEvent(new Event('change'))
  expect(await chosen).toHaveLength(1)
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
