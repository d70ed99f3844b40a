import { fireEvent, render, screen } from '@testing-library/vue'
import { defineComponent, h } from 'vue'
import { expect, test, vi } from 'vitest'
import { openPage, topPage, type PagePath } from '@/kit/pages'
import { providePage } from '@/kit/pages/page'
import type { Recording } from '@/kit/recorder'
import { longPress } from './longPress'
import VoiceButton from './VoiceButton.vue'

const opened = vi.hoisted(() => [] as (() => Recording)[])
vi.mock('@/kit/recorder', () => ({
  LONGEST_NOTE: 60,
  record: () =>
    new Promise<Recording>((resolve) => {
      opened.push(() => {
        const recording = { note: new Promise<undefined>(() => undefined), stop: vi.fn(), drop: vi.fn() }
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
  vi.runAllTimers()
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
  expect(opened).toHaveLength(1)
  const recording = opened[0]!()
  await screen.findByText(/说话中/)
  unmount()
  expect(recording.drop).toHaveBeenCalled()
})
