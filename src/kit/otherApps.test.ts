/*
 * Checks that `openOutside` asks the user only where another app shows the page and nothing covers
 * it in time.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { dialogs } from './dialogs'
import { openOutside } from './otherApps'

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test.each([
  ['an app that opens nothing', 'Android 12; wv)', false, 1],
  ['an app that opens a page of its own', 'Android 12; wv)', true, 0],
  ['an app with an engine of its own', 'Android 12) Chrome/100 Mobile Safari/537.36 AliApp(', false, 1],
  ['a browser', 'Android 12', false, 0],
])('a link out of %s', async (_, agent, isCovered, questions) => {
  vi.useFakeTimers()
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(agent)
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  dialogs.modals = []
  // Not awaited, because it waits for the faked timer that runs only further down.
  void openOutside('https://example.com/notice.pdf')
  expect(open).toHaveBeenCalledOnce()
  vi.spyOn(document, 'hasFocus').mockReturnValue(!isCovered)
  // The call above has run up to its wait, so its blur listener is already in place.
  if (isCovered) dispatchEvent(new Event('blur'))
  await vi.runAllTimersAsync()
  expect(dialogs.modals).toHaveLength(questions)
})
