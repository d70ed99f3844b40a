/*
 * Flicks picker wheels by touch and confirms at once, to show that a value counts even while its
 * wheel still turns. The page table set here first sends one path to the sample form and every
 * other path to a single route.
 */
import { fireEvent, screen } from '@testing-library/vue'
import { expect, test, vi } from 'vitest'
import { openApp } from '@test/app'
import SampleRows from '@test/SampleRows.vue'
import { tap } from '@test/hands'
import { usePageTable, type PagePath } from '@/kit/pages'
import { routeOf } from '@/kit/pages/route'

const FORM = '/form' as PagePath
const DAYS = '/strongBoderProtection/workDaily/index'
const days = routeOf(DAYS)
usePageTable({
  route: (path) => (path === FORM ? { page: async () => ({ default: SampleRows }) } : days),
  tabs: ['/pages/home/index2'],
})

/** Turns a wheel, which does not come to rest by itself: nothing is drawn here. The finger is fast on any machine. */
async function turn(wheel: Element) {
  const at = (clientY: number) => ({ touches: [{ clientX: 0, clientY }] })
  // Only the clock stands still, so the 60 pixels take 0 ms on it; timers stay real.
  vi.useFakeTimers({ toFake: ['Date'] })
  await fireEvent.touchStart(wheel, at(200))
  await fireEvent.touchMove(wheel, at(260))
  await fireEvent.touchEnd(wheel)
  vi.useRealTimers()
}

const wheels = () => [...document.querySelectorAll('.van-picker-column')]

test('a time is taken from wheels that still turn', async () => {
  openApp(FORM)
  const label = await screen.findByText('开始时间')
  await fireEvent.click(label)
  await fireEvent.click(await screen.findByText('下一步'))
  // Hour and minute are the last two columns; pulled down, they run to their first option, hence
  // 00:00.
  for (const wheel of wheels().slice(-2)) await turn(wheel)
  await tap('确定')
  await expect.poll(() => label.closest('.van-field')!.querySelector('textarea')!.value).toMatch(/ 00:00$/)
})

test('both ends of a period are taken from a wheel that still turns', async () => {
  openApp(DAYS)
  await tap('上报日期')
  for (const end of [/^开始日期/, /^结束日期/]) {
    await tap(end)
    // Pulled down, the year runs back to its first, 2020.
    await turn(wheels()[0]!)
  }
  await tap('确定')
  await screen.findByText(/2020-\d\d-\d\d — 2020-/)
})
