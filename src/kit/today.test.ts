/*
 * Checks that a computed value built on `today` changes with the date.
 */
import { expect, test, vi } from 'vitest'
import { computed } from 'vue'

test('what was derived from the present day follows past midnight', async () => {
  vi.useFakeTimers({ now: new Date('2026-05-20 23:59:00') })
  // Imported only now, because the module reads the clock as it loads.
  const { today } = await import('./today')
  const shown = computed(today)
  expect(shown.value).toBe('2026-05-20')
  vi.advanceTimersByTime(120_000)
  expect(shown.value).toBe('2026-05-21')
})
