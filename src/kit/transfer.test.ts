/*
 * Tests how `download` and `timeLimit` judge time: by what arrives, and by how late a timer comes.
 */
import { expect, test, vi } from 'vitest'
import { download, NETWORK_TIMEOUT, timeLimit } from './transfer'

test('the screen stays on while a long file travels, and no longer', async () => {
  const release = vi.fn()
  const request = vi.fn().mockResolvedValue({ release })
  Object.defineProperty(navigator, 'wakeLock', { value: { request }, configurable: true })
  let line!: ReadableStreamDefaultController<Uint8Array>
  const body = new ReadableStream<Uint8Array>({ start: (opened) => void (line = opened) })
  vi.spyOn(globalThis, 'fetch').mockResolvedValue(new Response(body))
  const heard = vi.fn()
  const film = download('/film', { progress: heard })

  // Only the clock is faked, so ten seconds pass at once while real timers go on running.
  vi.useFakeTimers({ toFake: ['Date'] })
  line.enqueue(new Uint8Array(1))
  await vi.waitUntil(() => heard.mock.calls.length === 1)
  vi.setSystemTime(Date.now() + 10_000)
  // Where nothing arrives, the phone may save its battery.
  expect(request).not.toHaveBeenCalled()
  // The first chunk came too early to count as long. This one comes over 5000 ms after the start,
  // and its `renew` asks for the lock.
  line.enqueue(new Uint8Array(1))
  await vi.waitUntil(() => request.mock.calls.length)
  expect(release).not.toHaveBeenCalled()
  line.close()
  expect((await film).file.size).toBe(2)
  await vi.waitUntil(() => release.mock.calls.length)
  vi.useRealTimers()
})

test('a phone that has stopped the app for longer hears what arrived meanwhile, and gives up only then', () => {
  vi.useFakeTimers()
  const { signal } = timeLimit()
  vi.advanceTimersByTime(NETWORK_TIMEOUT - 1)
  // The timer has 1 ms left but then finds itself about ten minutes late, far beyond `ASLEEP`, so
  // it renews for 5000 ms instead of aborting.
  vi.setSystemTime(Date.now() + 10 * NETWORK_TIMEOUT)
  vi.advanceTimersByTime(1000)
  expect(signal.aborted).toBe(false)
  vi.advanceTimersByTime(NETWORK_TIMEOUT)
  expect(signal.aborted).toBe(true)
  vi.useRealTimers()
})
