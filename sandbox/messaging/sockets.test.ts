/*
 * Plays a phone with faked timers and checks that pongs keep its connection and silence ends it.
 */
import { EventEmitter } from 'node:events'
import { expect, test, vi } from 'vitest'
import { createWorld } from '../machinery/world'
import sockets from './sockets'

test('a phone that stops answering is dropped', () => {
  vi.useFakeTimers()
  const phone = Object.assign(new EventEmitter(), {
    ping: vi.fn(),
    terminate: vi.fn(),
    send() {},
    close() {},
  })
  Object.values(sockets)[0]!(phone as never, new URL('http://sandbox'), createWorld())
  for (let minute = 0; minute < 3; minute++) {
    vi.advanceTimersByTime(20_000)
    phone.emit('pong')
  }
  expect([phone.ping.mock.calls.length, phone.terminate.mock.calls.length]).toEqual([3, 0])
  // The first 20 seconds bring one more ping, the next tick finds it unanswered and terminates the
  // connection.
  vi.advanceTimersByTime(40_000)
  expect(phone.terminate).toHaveBeenCalledTimes(1)
})
