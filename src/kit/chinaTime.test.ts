/*
 * Loads the replaced `Date` once, then moves the process from zone to zone and expects dayjs and
 * plain dates to give China's time in each; the last test covers what the replacement must leave
 * alone.
 */
import dayjs from 'dayjs'
import { afterAll, beforeAll, expect, test } from 'vitest'

const zone = process.env.TZ
beforeAll(() => import('./chinaTime'))
afterAll(() => void (process.env.TZ = zone))

/** 2026-03-08 is the night in which clocks change in Los Angeles. */
const moment = Date.UTC(2026, 2, 7, 18, 30)

test.each(['Asia/Yangon', 'America/Los_Angeles', 'Asia/Shanghai'])(
  'a phone in the zone %s reads, reckons and writes in the time of China',
  (name) => {
    process.env.TZ = name
    expect(dayjs(moment).format('YYYY-MM-DD HH:mm:ss')).toBe('2026-03-08 02:30:00')
    // In Los Angeles this half hour is skipped that night, so reckoning in the phone's own zone
    // could not give it back.
    expect(dayjs('2026-03-08 02:30:00').valueOf()).toBe(moment)
    expect(dayjs('2026-03-08').add(1, 'day').endOf('month').format('YYYY-MM-DD HH:mm')).toBe(
      '2026-03-31 23:59',
    )
    expect(new Date(2026, 2, 8, 2, 30).getTime()).toBe(moment)
    expect(new Date('2026-03-08 02:30').getTime()).toBe(moment)
    expect(new Date('2026-03-07T18:30:00Z').getTime()).toBe(moment)
    expect(new Date(moment).toLocaleString('sv')).toBe('2026-03-08 02:30:00')
    // Midnight in China is 16:00 UTC of the day before.
    expect(new Date(moment).setHours(0, 0, 0, 0)).toBe(Date.UTC(2026, 2, 7, 16))
    expect(new Date(moment).getDay()).toBe(0)
  },
)

test('a date is what it was otherwise', () => {
  const now = new Date()
  expect(now).toBeInstanceOf(Date)
  expect(now.constructor).toBe(Date)
  expect(Date.now() - now.getTime()).toBeLessThan(1000)
  expect(new Date(now).getTime()).toBe(now.getTime())
  // One argument that is no text goes to the native constructor unchanged.
  expect(new Date(undefined as never).getTime()).toBeNaN()
  expect(dayjs('soon').isValid()).toBe(false)
  expect(structuredClone(now)).toEqual(now)
})
