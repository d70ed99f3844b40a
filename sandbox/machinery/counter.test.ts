/*
 * Compares figures from Counter with sums and with counts worked out by hand. The first test takes
 * the records of three domains through places, from the prefecture down to a village. The second
 * counts four bare times against a fixed date.
 */
import { expect, test } from 'vitest'
import care from '../care/rows'
import { watched } from '../cases/rows'
import disputes from '../disputes/rows'
import { Counter } from './counter'
import { createWorld } from './world'

test('at every level the rows of a region add up to its total', () => {
  const world = createWorld()
  for (const { count } of [disputes, watched, care] as Pick<typeof disputes, 'count'>[])
    for (const region of ['990800000000', '990821000000', '990821100000', '990821100001']) {
      const [total, ...rows] = count(world).places(region)
      // Without this an empty region would pass, with 0 equal to 0.
      expect(total!.found.total).toBeGreaterThan(0)
      expect(rows.reduce((sum, { found }) => sum + found.total, 0)).toBe(total!.found.total)
    }
})

test('weeks begin on Monday, and a change from nothing is a whole', () => {
  const world = createWorld()
  // A Sunday, and the first day of a month.
  world.setClock('2026-02-01 12:00:00')
  // The week of that Sunday starts on 2026-01-26, so one second parts the second time from the
  // third.
  const times = ['2026-02-01 08:00:00', '2026-01-26 00:00:00', '2026-01-25 23:59:59', '2026-01-01 00:00:00']
  const found = new Counter(
    world,
    times.map((time) => ({ time })),
    { time: 'time' },
  )
  // One against none gives 100, and (1 - 3) / 3 gives -66.7.
  expect(found.compare()).toEqual({
    today: 1,
    yesterday: 0,
    dayRatio: 100,
    thisWeek: 2,
    lastWeek: 1,
    weekRatio: 100,
    thisMonth: 1,
    lastMonth: 3,
    monthRatio: -66.7,
  })
  expect(found.months(3).map(({ name, found }) => [name, found.total])).toEqual([
    ['2025-12', 0],
    ['2026-01', 3],
    ['2026-02', 1],
  ])
})
