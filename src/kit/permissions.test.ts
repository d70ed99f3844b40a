/*
 * Runs the permission helpers against a stubbed navigator whose getUserMedia grants, refuses or
 * stays silent, and checks what gets asked. The helpers keep the last answer for each kind as long
 * as the module lives, so the tests lean on their order: the one about video needs a kind that was
 * not asked for before it.
 */
import { expect, test, vi } from 'vitest'
import { askAgain, askAhead, isRefused, openMedia } from './permissions'

test('a tap asks again for what was refused, and for nothing else', async () => {
  const stop = vi.fn()
  const getUserMedia = vi.fn(async (_: MediaStreamConstraints) => ({ getTracks: () => [{ stop }] }))
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } })
  getUserMedia.mockRejectedValueOnce(new DOMException('', 'NotAllowedError'))
  await expect(openMedia('audio')).rejects.toThrow()

  getUserMedia.mockClear()
  // The question goes out before askAgain returns, so its calls can be compared without waiting.
  // Video has no answer yet, which is no refusal, and is passed over.
  askAgain('audio', 'video')
  expect(getUserMedia.mock.calls).toEqual([[{ audio: true }]])
  await vi.waitFor(() => expect(stop).toHaveBeenCalledOnce())
  // A stream is closed after its answer was kept as granted, so once stop was called there is no
  // refusal left to ask about.
  askAgain('audio', 'video')
  expect(getUserMedia).toHaveBeenCalledOnce()
})

test('the tap that calls asks for what the phone would ask for once the other one answers', async () => {
  const getUserMedia = vi.fn(async (_: MediaStreamConstraints) => ({ getTracks: () => [] }))
  const states: Record<string, string> = { microphone: 'prompt', camera: 'granted' }
  const query = async ({ name }: { name: string }) => ({ state: states[name] })
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia }, permissions: { query } })
  // Audio was granted in the test before, yet what the query says goes first: prompt asks, granted
  // doesn't.
  askAhead('audio', 'video')
  await vi.waitFor(() => expect(getUserMedia).toHaveBeenCalled())
  expect(getUserMedia.mock.calls).toEqual([[{ audio: true }]])
})

test('where nobody tells what is allowed, as within other apps, the tap that calls asks until it is', async () => {
  const getUserMedia = vi.fn(async (_: MediaStreamConstraints) => ({ getTracks: () => [] }))
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } })
  getUserMedia.mockRejectedValueOnce(new DOMException('', 'NotAllowedError'))
  expect(await isRefused('video')).toBe(false)
  askAhead('video')
  await vi.waitFor(async () => expect(await isRefused('video')).toBe(true))
  askAhead('video')
  await vi.waitFor(async () => expect(await isRefused('video')).toBe(false))
  // The second question was granted and nothing was refused since, so this tap adds no third.
  askAhead('video')
  await new Promise((resolve) => setTimeout(resolve))
  expect(getUserMedia).toHaveBeenCalledTimes(2)
})

test('whoever allows what he had refused before is not told that he refuses it', async () => {
  const getUserMedia = vi.fn()
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } })
  getUserMedia.mockRejectedValueOnce(new DOMException('', 'NotAllowedError'))
  await expect(openMedia('audio')).rejects.toThrow()
  getUserMedia.mockImplementationOnce(async () => {
    await new Promise((resolve) => setTimeout(resolve))
    return { getTracks: () => [] }
  })
  askAhead('audio')
  // The refusal still stands when this is called; it has to wait for the open question before it
  // reads the answer.
  expect(await isRefused('audio')).toBe(false)
})

test('another app that never answers has refused; while its question is open, its user has time', async () => {
  vi.useFakeTimers()
  const stop = vi.fn()
  let answer: (stream: object) => void = () => undefined
  const getUserMedia = () => new Promise((resolve) => (answer = resolve))
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia }, userAgent: 'Android 12; wv)' })
  const hasFocus = vi.spyOn(document, 'hasFocus').mockReturnValue(false)
  const told = vi.fn()
  openMedia('audio').catch(told)
  // Without focus each tick sets the count back to 0, so 59 seconds bring no refusal nearer. With
  // focus it reaches 9 after nine more, and 10 is silence.
  await vi.advanceTimersByTimeAsync(59_000)
  hasFocus.mockReturnValue(true)
  // He has answered, and the camera takes its time.
  await vi.advanceTimersByTimeAsync(9000)
  expect(told).not.toHaveBeenCalled()

  await vi.advanceTimersByTimeAsync(1000)
  expect(told).toHaveBeenCalledWith(expect.objectContaining({ name: 'NotAllowedError' }))
  // The promise is rejected by now, so a stream that comes this late must be stopped by the helper
  // itself.
  answer({ getTracks: () => [{ stop }] })
  await vi.advanceTimersByTimeAsync(0)
  expect(stop).toHaveBeenCalledOnce()
})
