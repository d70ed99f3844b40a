/*
 * Pins the wording of times, durations and sizes. The time formatters compare with the current
 * moment, so those tests fix the clock first.
 */
import { expect, test, vi } from 'vitest'
import { computed } from 'vue'
import { bytesToSize, formatConversionTime, sec2Time, secFormat } from './texts'

test.each([
  ['刚刚', '2026-05-20 15:59:40'],
  ['刚刚', '2026-05-20 16:03:00'],
  ['5 分钟前', '2026-05-20 15:55:00'],
  ['今天 09:05', '2026-05-20 09:05:00'],
  ['昨天 23:50', '2026-05-19 23:50:00'],
  ['2026-05-17', '2026-05-17 12:00:00'],
  ['2025-12-31', '2025-12-31 12:00:00'],
  ['明天 08:00', '2026-05-21 08:00:00'],
  ['星期六 08:00', '2026-05-23 08:00:00'],
])('%s: %s', (text, time) => {
  // The rows' times carry no zone and are read as local, like this one, so the differences hold in
  // any zone.
  vi.useFakeTimers({ now: new Date('2026-05-20 16:00:00') })
  expect(formatConversionTime(new Date(time).getTime())).toBe(text)
})

test('what is on the screen grows older', async () => {
  vi.useFakeTimers({ now: new Date('2026-05-20 16:00:00') })
  // The module starts its interval when it loads. Only a fresh import after the clock is faked
  // puts that interval under the test's control.
  vi.resetModules()
  const { formatMoment } = await import('./texts')
  const now = Date.now()
  const shown = computed(() => formatMoment(now))
  expect(shown.value).toBe('刚刚')
  vi.advanceTimersByTime(300_000)
  expect(shown.value).toBe('今天 16:00')
})

// Only more than 60 is divided: 3600 seconds become 60 minutes, which stay 60分钟.
test.each([
  [0, '', '00:00'],
  [60, '60秒', '01:00'],
  [75, '1分钟15秒', '01:15'],
  [3600, '60分钟', '60:00'],
  [3661, '1小时1分钟1秒', '61:01'],
  [5400, '1小时30分钟', '90:00'],
  [86_400, '24小时', '1440:00'],
  [90_000, '1天1小时', '1500:00'],
])('%d seconds', (seconds, long, short) => {
  expect([sec2Time(seconds), secFormat(seconds)]).toEqual([long, short])
})

// 1023 is rounded as a whole number, because three significant digits would print it as 1.02e+3.
test.each([
  [0, '0 B'],
  [500, '500 B'],
  [1023, '1023 B'],
  [1536, '1.50 KB'],
  [1_048_576, '1.00 MB'],
])('%d bytes are %s', (bytes, text) => expect(bytesToSize(bytes)).toBe(text))
