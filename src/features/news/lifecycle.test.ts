/*
 * Runs the first `show` hook of the lifecycle against a sandbox world and reads the mark on tab 2.
 */
import { expect, test, vi } from 'vitest'
import { signIn, startWorld, trouble } from '@test/app'
import { setRedDot, tabMarks } from '@/kit/badges'
import { storage } from '@/kit/storage'
import { workReportApi } from './api'
import lifecycle from './lifecycle'

test.each([
  ['2026-03-01 08:00:00', '2026-03-01 07:59:59', true],
  ['2026-03-01 08:00:00', '2026-03-01 08:00:00', undefined],
  ['2026-03-01 08:00:00', undefined, undefined],
])('a report of %s marks the news tab for who has seen that of %s: %s', async (newest, seen, dot) => {
  // As phones do that read no date with a space in it.
  vi.spyOn(Date, 'parse').mockReturnValue(NaN)
  const world = startWorld()
  signIn(world, 'wg_01')
  storage.set('workRecordReporterDate', seen!)
  trouble(world, workReportApi.getWorkList, { data: { content: [{ reporterDate: newest }] } })
  // The mark starts as the opposite of what is expected, so a hook that does nothing fails: a
  // newer report must set it, an equal or unseen one must clear it.
  setRedDot(2, !dot)
  await lifecycle.show![0]!()
  expect(tabMarks.get(2)).toBe(dot)
})
