/*
 * Checks that `fetchToDoReminder` keeps the answer to the newest question when two runs overlap
 * and their answers arrive in reverse order.
 */
import { expect, test, vi } from 'vitest'
import { storage } from '@/kit/storage'
import { countOf, fetchToDoReminder } from './toDoCounters'

test('an older answer that comes late changes no count', async () => {
  const answers: ((count: number) => void)[] = []
  // Holds back the `icon-num` answers until the test releases them; other requests fail, which
  // must not make a run reject.
  vi.stubGlobal('fetch', (url: string) =>
    url.includes('icon-num')
      ? new Promise((resolve) => {
          answers.push((count) => resolve(Response.json({ code: 0, desc: '', data: { MDJF_BL: count } })))
        })
      : Promise.reject(new TypeError('offline')),
  )
  const runs = [fetchToDoReminder(), fetchToDoReminder()]
  await vi.waitFor(() => expect(answers).toHaveLength(2))
  // The second run stores 3 first; the 5 of the first run then comes too late and is dropped.
  answers[1]!(3)
  await runs[1]
  answers[0]!(5)
  await runs[0]
  expect(countOf('disWaitCount')).toBe(3)
  expect(storage.get('homepageOtherToDo')).toBeUndefined()
})
