import { expect, test, vi } from 'vitest'
import { foreground } from './foreground'
import { push } from './push'

test('whoever is called again is alerted again, though the notice of the first call still stands', async () => {
  // A phone keeps still about a notice that takes the place of another one, unless it is told otherwise.
  const standing = new Set<string>()
  const alerted: string[] = []
  const showNotification = async (title: string, given: { tag: string; renotify?: boolean }) => {
    if (!standing.has(given.tag) || given.renotify) alerted.push(title)
    standing.add(given.tag)
  }
  vi.stubGlobal('Notification', { permission: 'granted' })
  Object.defineProperty(navigator, 'serviceWorker', {
    configurable: true,
    value: { ready: Promise.resolve({ showNotification }) },
  })
  foreground.value = false
  for (const caller of ['周强', '周强', '王军']) await push.show(caller, '邀请你进行语音通话')
  expect(alerted).toEqual(['周强', '周强', '王军'])
})
