import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { currentPosition, isRough, type Point } from './position'

type Seen = (fix: { coords: { latitude: number; longitude: number; accuracy: number } }) => void
const at = (latitude: number, accuracy: number) => ({ coords: { latitude, longitude: 100, accuracy } })

let see: Seen
const clearWatch = vi.fn()
function answerFirst(latitude: number, accuracy: number) {
  const watchPosition = (seen: Seen) => ((see = seen), 7)
  const getCurrentPosition = (seen: Seen) => seen(at(latitude, accuracy))
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition, watchPosition, clearWatch } })
}
beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('a rough first answer gives way to the right one, and does meanwhile', async () => {
  answerFirst(24.02, 2500)
  const meanwhile = vi.fn<(point: Point) => void>()
  const found = currentPosition('WGS-84', meanwhile)
  await vi.advanceTimersByTimeAsync(4000)
  const [[rough]] = meanwhile.mock.calls as [[Point]]
  expect([rough.lat, isRough(rough)]).toEqual([24.02, true])
  see(at(24.01, 3000))
  see(at(24.001, 300))
  see(at(24, 20))
  const point = await found
  expect([point.lat, isRough(point)]).toEqual([24, false])
  expect(clearWatch).toHaveBeenCalledWith(7)
})

test('where nothing better comes, the best so far has to do', async () => {
  answerFirst(24.02, 2500)
  const found = currentPosition('WGS-84')
  await vi.advanceTimersByTimeAsync(1000)
  see(at(24.01, 1500))
  await vi.advanceTimersByTimeAsync(10_000)
  const point = await found
  expect([point.lat, isRough(point)]).toEqual([24.01, true])
})
