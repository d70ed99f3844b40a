/*
 * Checks how presses by finger, mouse and pointer end. The first three tests hand made-up events
 * straight to the handlers of `longPress` and count its calls; the others press a rendered
 * `VoiceButton` on an open page. There the recorder is replaced by one whose microphone opens only
 * when the test calls the next function in `opened`. That list is shared and never emptied, so the
 * order of the tests matters.
 */
import { fireEvent, render, screen } from '@testing-library/vue'
import { defineComponent, h } from 'vue'
import { expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { openPage, topPage, type PagePath } from '@/kit/pages'
import { providePage } from '@/kit/pages/page'
import type { Recording } from '@/kit/recorder'
import { longPress } from './longPress'
import VoiceButton from './VoiceButton.vue'

/**
 * `vi.mock` is moved above the imports, and `vi.hoisted` makes the list that its factory refers to
 * just as early.
 */
const opened = vi.hoisted(() => [] as (() => Recording)[])
vi.mock('@/kit/recorder', () => ({
  LONGEST_NOTE: 60,
  record: () =>
    new Promise<Recording>((resolve) => {
      // Until this runs, the promise of `record` stays pending, so a test can lift or cancel the
      // finger before the microphone opens.
      opened.push(() => {
        let end = () => {}
        const note = new Promise<undefined>((resolve) => (end = () => resolve(undefined)))
        // `end` is read only now, after the promise has put its resolver there. Both ways to
        // finish settle `note` alike; only the mocks tell which was taken.
        const recording = { note, ended: note, stop: vi.fn(end), drop: vi.fn(end) }
        resolve(recording)
        return recording
      })
    }),
}))

test.each([
  [8, 1],
  [20, 0],
])('a finger that moves by %d pixels presses %d times', (pixels, times) => {
  vi.useFakeTimers()
  const run = vi.fn()
  const { touchstart, touchmove } = longPress(run)
  const at = (clientX: number) => ({ touches: [{ clientX, clientY: 0 }] }) as unknown as TouchEvent
  touchstart(at(100))
  touchmove(at(100 + pixels))
  // Runs whatever delay the press has, so the distance alone decides: 8 pixels still press, 20 do
  // not.
  vi.runAllTimers()
  expect(run).toHaveBeenCalledTimes(times)
})

test.each([
  ['rests until it acts', 600, false, 1],
  ['rests on a phone that tells so itself, and earlier', 450, true, 1],
  ['taps', 100, false, 0],
])('a finger that %s taps nothing else as it is lifted', (_, rest, isTold, times) => {
  vi.useFakeTimers()
  const run = vi.fn()
  const { touchstart, touchend, contextmenu } = longPress(run)
  touchstart({ touches: [{ clientX: 0, clientY: 0 }] } as unknown as TouchEvent)
  vi.advanceTimersByTime(rest)
  if (isTold) contextmenu(new Event('contextmenu'))
  // 450 and 200 ms make 650, past the 600 at which the first case has acted: a timer left running
  // would press twice.
  vi.advanceTimersByTime(isTold ? 200 : 0)
  // Without `cancelable`, `preventDefault` would leave no trace to check.
  const lifted = new Event('touchend', { cancelable: true }) as TouchEvent
  touchend(lifted)
  expect(run).toHaveBeenCalledTimes(times)
  expect(lifted.defaultPrevented).toBe(times > 0)
  // A mouse has no finger to lift.
  contextmenu(new Event('contextmenu'))
  contextmenu(new Event('contextmenu'))
  expect(run).toHaveBeenCalledTimes(times + 2)
})

test.each([
  ['marked before is for the browser, which copies it', '收到', 0],
  ['marks the word under it on a Mac, and opens the menu', '', 1],
])('a right click on a text %s', (_, before, times) => {
  let marked = before
  vi.stubGlobal('getSelection', () => ({ toString: () => marked, containsNode: () => true }))
  const run = vi.fn()
  const { mousedown, contextmenu } = longPress(run)
  const click = Object.assign(new Event('contextmenu'), { pointerType: 'mouse' })
  mousedown(click)
  // At `contextmenu` both cases read the same selection, so only what was marked at `mousedown`
  // can tell them apart.
  marked = '收到'
  contextmenu(click)
  expect(run).toHaveBeenCalledTimes(times)
})

test('a tap and a press before the microphone opens make one recording, which ends with its page', async () => {
  openPage('/form' as PagePath)
  const { unmount } = render(
    defineComponent({ setup: () => (providePage(topPage()!), () => h(VoiceButton)) }),
  )
  const button = screen.getByRole('button')
  await fireEvent.pointerDown(button)
  await fireEvent.pointerUp(button)
  await fireEvent.pointerDown(button)
  // Two presses asked for one recording. The length of 1 also relies on no earlier test having
  // started any.
  expect(opened).toHaveLength(1)
  expect(button.textContent).toBe('请稍候…')
  const recording = opened[0]!()
  await screen.findByText(/说话中/)
  unmount()
  expect(recording.drop).toHaveBeenCalled()
})

test.each([
  ['on the button, where it may tremble', 20, 0, 'stop'],
  ['away from it, as after scrolling', 90, 0, 'drop'],
  ['where the button was, while a film has arrived above it', 0, 54, 'stop'],
] as const)('a note that is let go %s', async (_, clientY, moved, end) => {
  vi.useFakeTimers()
  openPage('/form' as PagePath)
  render(defineComponent({ setup: () => (providePage(topPage()!), () => h(VoiceButton)) }))
  const button = screen.getByRole('button')
  Object.defineProperty(button, 'offsetParent', { value: document.body })
  await fireEvent.pointerDown(button)
  const recording = opened.at(-1)!()
  await vi.advanceTimersByTimeAsync(2000)
  // In the last case the finger stays at 0 while the button's top is now at 54, which must not
  // count as leaving it.
  button.getBoundingClientRect = () => new DOMRect(0, moved)
  await fireEvent.pointerMove(button, { clientY })
  await fireEvent.pointerUp(button)
  // Comparing the whole list also proves that the other ending was not called.
  const ended = (['stop', 'drop'] as const).filter((name) => vi.mocked(recording[name]).mock.calls.length)
  expect(ended).toEqual([end])
})

test('a page that is scrolled from the button records nothing, and says nothing', async () => {
  openPage('/form' as PagePath)
  dialogs.toast = ''
  render(defineComponent({ setup: () => (providePage(topPage()!), () => h(VoiceButton)) }))
  const button = screen.getByRole('button')
  await fireEvent.pointerDown(button)
  await fireEvent.pointerCancel(button)
  const recording = opened.at(-1)!()
  // The recording arrives after the cancel and has to be dropped even so; the toast is checked
  // only after that.
  await vi.waitFor(() => expect(recording.drop).toHaveBeenCalled())
  expect(dialogs.toast).toBe('')
})
