import { expect, test, vi } from 'vitest'
import { NETWORK_TIMEOUT } from '../transfer'
import { storeFile } from './files'
import type { Session } from './session'

test('a photo that breaks off while the phone has stopped the app goes out once its user is back', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const upload = vi
    .fn()
    .mockImplementationOnce(() => {
      vi.setSystemTime(Date.now() + 10 * NETWORK_TIMEOUT)
      return Promise.reject(new TypeError('the upload broke off'))
    })
    .mockResolvedValue({ statusCode: 200, data: '{"data":{"url":"/photo"}}' })
  const session = {
    config: { api_addr: '/' },
    phone: { readFile: () => Promise.resolve(new Blob(['photo'])), upload },
    server: { openSince: () => 0 },
  } as unknown as Session
  const stored = storeFile(session, 'photo.jpg', () => undefined, new AbortController().signal)
  await expect(stored).resolves.toBe('/photo')
  vi.useRealTimers()
})
