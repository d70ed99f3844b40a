/*
 * Compares quick ranges with fixed days, so that the results don't hang on the date of the run. A
 * Sunday and the Monday after it show where the week turns.
 */
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { quickRange, quickRanges } from './quickRange'

test.each([
  // A Sunday is the last day of its week.
  [
    '2026-03-15',
    ['03-15', '03-15'],
    ['03-14', '03-14'],
    ['03-09', '03-15'],
    ['03-02', '03-08'],
    ['03-01', '03-15'],
  ],
  [
    '2026-03-16',
    ['03-16', '03-16'],
    ['03-15', '03-15'],
    ['03-16', '03-22'],
    ['03-09', '03-15'],
    ['03-01', '03-16'],
  ],
])('quick ranges on %s', (today, ...expected) => {
  const found = quickRanges.map((range) => quickRange(range, dayjs(today)))
  expect(found).toEqual(
    [...expected, ['02-01', '02-28']].map(([from, to]) => ({
      from: `2026-${from} 00:00:00`,
      to: `2026-${to} 23:59:59`,
    })),
  )
})

test('last month has all its days, on the 31st and in January', () => {
  // A month before 31 March is 28 February, as dayjs stops at the last day of a shorter month.
  expect(quickRange('上月', dayjs('2026-03-31')).to).toBe('2026-02-28 23:59:59')
  expect(quickRange('上月', dayjs('2026-01-05')).from).toBe('2025-12-01 00:00:00')
})
