import { expect, test, vi } from 'vitest'
import { askAgain, openMedia } from './permissions'

test('a tap asks again for what was refused, and for nothing else', async () => {
  const stop = vi.fn()
  const getUserMedia = vi.fn(async (_: MediaStreamConstraints) => ({ getTracks: () => [{ stop }] }))
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } })
  getUserMedia.mockRejectedValueOnce(new DOMException('', 'NotAllowedError'))
  await expect(openMedia('audio')).rejects.toThrow()

  getUserMedia.mockClear()
  askAgain('audio', 'video')
  expect(getUserMedia.mock.calls).toEqual([[{ audio: true }]])
  await vi.waitFor(() => expect(stop).toHaveBeenCalledOnce())
  askAgain('audio', 'video')
  expect(getUserMedia).toHaveBeenCalledOnce()
})
