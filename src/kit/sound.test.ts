import { expect, test, vi } from 'vitest'
import { keepRinging, ring } from './sound'

/** Notes that have been told to fall silent before their end. */
const hushed = vi.fn()

/** Its time goes on while it runs, and it takes a moment to start. */
class Context {
  state = 'suspended'
  currentTime = 0
  async suspend() {
    this.state = 'suspended'
  }
  async resume() {
    await new Promise((resolve) => setTimeout(resolve, 200))
    this.state = 'running'
    this.currentTime += 0.1
  }
}
class Note {
  onended?: () => void
  connect = () => this
  start = () => undefined
  stop(end?: number) {
    if (end === undefined) hushed()
    else setTimeout(() => this.onended?.(), 700)
  }
}
const volume = { setValueAtTime() {}, linearRampToValueAtTime() {}, exponentialRampToValueAtTime() {} }

test('a call is heard that comes just after a message', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('AudioContext', Context)
  vi.stubGlobal('OscillatorNode', Note)
  vi.stubGlobal('GainNode', function () {
    return { gain: volume, connect: () => undefined }
  })
  void ring()
  await vi.advanceTimersByTimeAsync(1900)
  const stop = keepRinging('incoming')
  await vi.advanceTimersByTimeAsync(300)
  expect(hushed).not.toHaveBeenCalled()
  stop()
  expect(hushed).toHaveBeenCalled()
})
