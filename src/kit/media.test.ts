import { expect, test, vi } from 'vitest'
import { dialogs } from './dialogs'
import { pickDocuments, pickPictures } from './media'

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

test('a second tap while the album comes asks no more where the picture is from', async () => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Android')
  const chosen = pickPictures()
  dialogs.sheet!.answer(1)
  const input = await vi.waitUntil(() => document.querySelector('input'))
  void pickPictures()
  expect(dialogs.sheet).toBeUndefined()
  input.dispatchEvent(new Event('cancel'))
  expect(await chosen).toEqual([])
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
