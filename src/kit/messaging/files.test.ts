/*
 * Plays broken uploads to `storeFile` through a made-up session and moves the clock by hand, to
 * show when it tries again and when it gives up.
 */
import { expect, test, vi } from 'vitest'
import { NETWORK_TIMEOUT, type UploadOptions } from '../transfer'
import { storeFile } from './files'
import type { Session } from './session'

/** Stores a file by the tries that `upload` plays. */
function store(upload: (url: string, file: Blob, options: UploadOptions) => Promise<unknown>) {
  // `openSince` answers 0, so the connection never makes the last step look more recent.
  const session = {
    config: { api_addr: '/' },
    phone: { readFile: () => Promise.resolve(new Blob(['photo'])), upload },
    server: { openSince: () => 0 },
  } as unknown as Session
  return storeFile(session, 'photo.jpg', () => undefined, new AbortController().signal)
}

test('a photo that breaks off while the phone has stopped the app goes out once its user is back', async () => {
  // Only the date is faked: the pause between two tries needs a real `setTimeout` to end.
  vi.useFakeTimers({ toFake: ['Date'] })
  const upload = vi
    .fn()
    .mockImplementationOnce(() => {
      vi.setSystemTime(Date.now() + 10 * NETWORK_TIMEOUT)
      return Promise.reject(new TypeError('the upload broke off'))
    })
    .mockResolvedValue({ statusCode: 200, data: '{"data":{"url":"/photo"}}' })
  await expect(store(upload)).resolves.toBe('/photo')
  vi.useRealTimers()
})

test('a film that breaks off at the same place again, after minutes each time, is given up', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const upload = vi.fn((_url: string, _file: Blob, { progress }: UploadOptions) => {
    for (const part of [0.1, 0.2, 0.3]) {
      // The first try ends at its step to 0.3, so another follows; that one gets no further, and
      // 1.5 timeouts have passed since the last step.
      vi.setSystemTime(Date.now() + NETWORK_TIMEOUT / 2)
      progress!(part)
    }
    return Promise.reject(new TypeError('the upload broke off'))
  })
  await expect(store(upload)).rejects.toThrow()
  expect(upload).toHaveBeenCalledTimes(2)
  vi.useRealTimers()
})
