/*
 * Plays the phone's part in a search for its place: the stubs keep the callbacks that the search
 * hands over, and each test calls them when the phone would answer, with fake timers for the time
 * between. Refusals, their count and the asking frame live in the module and outlast a test, so
 * the order of the tests matters.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { foreground } from './foreground'
import { askAnew, firstPosition, isRough, seekPosition, type NoPosition, type Point } from './position'

type Seen = (fix: {
  coords: { latitude: number; longitude: number; accuracy: number; speed?: number | undefined }
}) => void
/**
 * The longitude stays the same, so the distance between two places comes from the latitude alone:
 * 0.005 degrees are 555 metres.
 */
const at = (latitude: number, accuracy: number, speed?: number) => ({
  coords: { latitude, longitude: 100, accuracy, speed },
})

let see: Seen
let answer: Seen
let refuse: (error: { code: number }) => void
const clearWatch = vi.fn()
/**
 * Hands out 7 as the id of the watch, which clearWatch must get back.
 */
const watchPosition = vi.fn((seen: Seen) => ((see = seen), 7))
const getCurrentPosition = (seen: Seen, failed: typeof refuse) => void ([answer, refuse] = [seen, failed])
beforeEach(() => {
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition, watchPosition, clearWatch } })
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.clearAllMocks()
})

/** What is found and what goes wrong, as it comes. */
function seek() {
  const told: unknown[] = []
  const take = (point: Point, metres: number) => told.push([point.lat, metres, isRough(metres)])
  const stop = seekPosition('WGS-84', take, ({ message }: NoPosition) => told.push(message))
  return { told, stop }
}
/**
 * The async variant also lets promises settle, without which an answer would not have reached the
 * search yet.
 */
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)

test('a rough first answer gives way to each better one, until one is exact', async () => {
  const { told } = seek()
  answer(at(24.02, 2500))
  await pass(40)
  see(at(24.01, 3000))
  // Hardly better ones would have its address looked up every second.
  see(at(24.01, 2400))
  // After 2500 metres a fix has to be within 2000 to count, so 3000 and 2400 were dropped. This
  // one sets the next bound to 240, and 20 is exact: it is told as 0 and ends the watch.
  see(at(24.001, 300))
  see(at(24, 20))
  expect(told).toEqual([
    [24.02, 2500, true],
    [24.001, 300, false],
    [24, 0, false],
  ])
  expect(clearWatch).toHaveBeenCalledWith(7)
})

test('satellites that come late are waited for, but not where nobody may ask them', async () => {
  const { told } = seek()
  refuse({ code: 3 })
  await pass(40)
  see(at(24, 20))
  expect(told).toEqual(['暂时无法定位', [24, 0, false]])
  watchPosition.mockClear()
  seek()
  refuse({ code: 1 })
  await pass(1)
  expect(watchPosition).not.toHaveBeenCalled()
})

test('a phone that answers nothing is told of once, and its first answer counts, however late it comes', async () => {
  const first = expect(firstPosition('WGS-84')).rejects.toThrow('暂时无法定位')
  const { told } = seek()
  await pass(600)
  await first
  answer(at(24, 20))
  await pass(1)
  expect(told).toEqual(['暂时无法定位', [24, 0, false]])
  const slow = seek()
  await pass(35)
  // A timeout also clears the refusal that the test before left behind; the tests below need that,
  // as nothing is watched while it stands.
  refuse({ code: 3 })
  await pass(1)
  expect(slow.told).toEqual(['暂时无法定位'])
})

test('nothing is taken that comes when its user may be elsewhere, or needs no place any more', async () => {
  const { told, stop } = seek()
  answer(at(24.02, 2500))
  await pass(1)
  stop()
  see(at(24, 20))
  expect(told).toHaveLength(1)
  const slept = seek()
  answer(at(24.02, 2500))
  await pass(1)
  // The phone has slept with all its timers.
  vi.setSystemTime(Date.now() + 600_000)
  see(at(25, 20))
  expect(slept.told).toHaveLength(1)
})

test.each([
  ['where its user has moved on', 180, undefined, [24, 150, false]],
  ['where nobody can have come so far', 3, undefined, [24.005, 0, false]],
  ["where he stands still, and can't have walked so far", 180, 0, [24.005, 0, false]],
])('the place that was found first stays or goes, %s', async (_, seconds, speed, last) => {
  const { told } = seek()
  answer(at(24, 150))
  // One second less than the row says keeps the longest search, of 180 seconds, from ending before
  // the fix comes.
  await pass(seconds - 1)
  // The fix lies 555 metres off, more than twice the 150 of the first. In 179 seconds he can have
  // driven 3580 metres, so he has moved on and the first place stays. In 2 seconds he gets 40
  // metres far, and on foot 358 in 179: there the first was wrong and gives way.
  see(at(24.005, 20, speed))
  expect(told.at(-1)).toEqual(last)
  expect(clearWatch).toHaveBeenCalledWith(7)
})

test('whoever has refused is asked by a new document once he is back, and by his own taps alone after the second time', async () => {
  const { geolocation } = navigator
  const asked: string[] = []
  /** Seconds that a refusal takes: the settings of a phone need none. */
  let hesitation = 0
  const refusing = (name: string) => ({
    getCurrentPosition(_: Seen, failed: typeof refuse) {
      asked.push(name)
      setTimeout(() => failed({ code: 1 }), hesitation * 1000)
    },
  })
  Object.assign(geolocation, refusing('app'))
  let frames = 0
  vi.spyOn(document.body, 'append').mockImplementation((frame) => {
    const contentWindow = { navigator: { geolocation: refusing(`frame ${++frames}`) } }
    Object.defineProperty(frame, 'contentWindow', { value: contentWindow })
  })
  async function ask(isBack: boolean) {
    // The watcher hears only changes, so it has to go false first. It runs at once, so the new
    // frame is there before the search asks.
    if (isBack) foreground.value = false
    foreground.value = true
    seek()
    await pass(4)
  }
  for (const isBack of [false, false, true, false, true]) await ask(isBack)
  expect(asked.splice(0)).toEqual(['app', 'app', 'frame 1', 'frame 1', 'frame 2'])
  hesitation = 3
  // Three seconds are longer than the settings take, so these refusals count: after the second,
  // coming back makes no new frame, and frame 4 is asked again.
  for (const isBack of [true, true, true]) await ask(isBack)
  expect(asked.splice(0)).toEqual(['frame 3', 'frame 4', 'frame 4'])
  askAnew()
  await ask(false)
  expect(asked).toEqual(['frame 5'])
})
