/*
 * Checks when `push.show` alerts the user, against a fake service worker. The first test uses the
 * modules as imported here; the second loads them anew for each of two windows, which share the
 * stubbed `navigator` and its locks. Nothing is shown in the foreground or without permission, so
 * both tests arrange for these first.
 */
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
  // The body serves as the tag, so all three notices take one place, whoever calls: without
  // `renotify` only the first 周强 would get into `alerted`.
  for (const caller of ['周强', '周强', '王军']) await push.show(caller, '邀请你进行语音通话')
  expect(alerted).toEqual(['周强', '周强', '王军'])
})

test('a window behind another one of the app tells nothing that its user reads in that one', async () => {
  const held = new Set<{ name: string }>()
  const locks = {
    query: async () => ({ held: [...held] }),
    // The lock stands while the promise of `hold` is pending, and `push.ts` lets that end when its
    // window leaves the foreground.
    request: async (name: string, _: unknown, hold: () => Promise<void>) => {
      const lock = { name }
      held.add(lock)
      await hold()
      held.delete(lock)
    },
  }
  const showNotification = vi.fn(async () => undefined)
  vi.stubGlobal('Notification', { permission: 'granted' })
  const serviceWorker = Object.assign(new EventTarget(), { ready: Promise.resolve({ showNotification }) })
  vi.stubGlobal('navigator', { locks, serviceWorker })
  const openWindow = async () => {
    // Without the reset the second import would return the same `foreground`, and both windows
    // would be one.
    vi.resetModules()
    return { ...(await import('./foreground')), ...(await import('./push')) }
  }
  const [behind, front] = [await openWindow(), await openWindow()]
  behind.foreground.value = false
  await vi.waitFor(() => expect(held.size).toBe(1))
  await behind.push.show('澄川', '您有一条新的消息')
  expect(showNotification).not.toHaveBeenCalled()

  front.foreground.value = false
  await vi.waitFor(() => expect(held.size).toBe(0))
  await behind.push.show('澄川', '您有一条新的消息')
  expect(showNotification).toHaveBeenCalledOnce()
})
