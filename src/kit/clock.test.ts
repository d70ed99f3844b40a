import { expect, test } from 'vitest'
import { now, setClock } from './clock'

const MINUTE = 60_000
/** Minutes that the evidence's clock is ahead of the phone's, once a server has told that it is so much ahead. */
function heard(minutes?: number, slept = 0) {
  const date = minutes === undefined ? undefined : new Date(Date.now() + minutes * MINUTE).toUTCString()
  setClock(new Response(null, date ? { headers: { Date: date } } : {}), Date.now() - slept * MINUTE)
  // Asked first, or a millisecond between the two makes it -0.
  const phone = Date.now()
  return Math.round((now() - phone) / MINUTE)
}

test('evidence follows the servers’ clock, unless the phone’s is right but for a slow reply', () => {
  expect([heard(-0.5), heard(20), heard(), heard(19.5), heard(0)]).toEqual([0, 20, 20, 20, 0])
  // The reply had come before the phone slept.
  expect(heard(-10, 10)).toBe(0)
})
