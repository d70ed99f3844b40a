import gcoord from 'gcoord'
import { watch } from 'vue'
import { isSecure } from './device'
import { foreground } from './foreground'

/** Degrees. */
export interface Point {
  lat: number
  lng: number
}
/** What phones measure, and what maps in China are drawn in; some hundred metres lie between them. */
export type PointSystem = 'WGS-84' | 'GCJ-02'

const systems = { 'WGS-84': gcoord.WGS84, 'GCJ-02': gcoord.GCJ02 }

export function convertPoint({ lat, lng }: Point, from: PointSystem, to: PointSystem): Point {
  const [east, north] = gcoord.transform([lng, lat], systems[from], systems[to])
  return { lat: north, lng: east }
}

/** No position; the message tells the user why. */
export class NoPosition extends Error {
  constructor(
    message: string,
    /** The phone may still find its place. */
    readonly mayEnd = false,
  ) {
    super(message)
  }
}

const DENIED = 1
const notYet = () => new NoPosition('暂时无法定位', true)
/** Milliseconds until the phone's silence is told: other apps that show the page may answer neither yes nor no. */
const SILENT = 30_000

/** Metres. Within the first a position is as good as it gets; beyond the second it may lie in another village. */
const [EXACT, ROUGH] = [100, 1000]
/** A better one is off by this share of the former at most: the address is looked up for each, often on a weak signal. */
const BETTER = 0.8
/** Milliseconds that a better one is looked for: in the mountains satellites take a minute, and later the user may be elsewhere. */
const LONGEST = 180_000

/** Metres a second: nobody gets about faster on these roads, or on foot. */
const [FASTEST, ON_FOOT] = [20, 2]

type Coordinates = GeolocationCoordinates
const metresBetween = (one: Point, other: Point) =>
  111_000 * Math.hypot(one.lat - other.lat, (one.lng - other.lng) * Math.cos((one.lat * Math.PI) / 180))
export const isRough = (metres: number) => metres > ROUGH

const pointOf = ({ latitude: lat, longitude: lng }: Coordinates, system: PointSystem) =>
  convertPoint({ lat, lng }, 'WGS-84', system)

/** iPhones keep a refusal as long as the document lives that has asked: another one asks in its place. */
let asking: HTMLIFrameElement | undefined
const phone = () => (asking?.contentWindow ?? window).navigator.geolocation
let isRefused = false
/** How often its user has refused, who takes longer for it than the settings of his phone, in milliseconds. */
let refusals = 0
const AT_ONCE = 500

/** Lets a user who has refused be asked once more: he may have changed his mind, or the settings of his phone. */
export function askAnew() {
  if (!isRefused) return
  isRefused = false
  asking?.remove()
  asking = Object.assign(document.createElement('iframe'), { hidden: true })
  document.body.append(asking)
}
// Whoever waits for a place asks as the user is back; who refuses again is asked by his own taps alone.
watch(foreground, (isSeen) => isSeen && refusals < 2 && askAnew(), { flush: 'sync' })

const askPhone = () =>
  new Promise<Coordinates>((resolve, reject) => {
    if (!isSecure()) return reject(new NoPosition('当前网址不是 HTTPS，浏览器不提供定位'))
    if (!navigator.geolocation) return reject(new NoPosition('这台设备不支持定位'))
    const begun = Date.now()
    phone().getCurrentPosition(
      ({ coords }) => resolve(coords),
      ({ code }) => {
        isRefused = code === DENIED
        if (isRefused && Date.now() - begun > AT_ONCE) refusals++
        reject(isRefused ? new NoPosition('请在手机设置中允许本应用定位') : notYet())
      },
      { enableHighAccuracy: true, timeout: 20_000, maximumAge: 30_000 },
    )
  })

/** Lets the phone look for its place, unless its user has refused it, until the returned function is called. */
export function keepLooking(see: (coords: Coordinates) => unknown = () => undefined) {
  const asked = isRefused ? undefined : phone()
  const id = asked?.watchPosition(
    ({ coords }) => see(coords),
    () => undefined,
    { enableHighAccuracy: true },
  )
  return () => asked?.clearWatch(id!)
}

/** What the phone answers first, or knows by now, for whoever asks again a moment later. */
export const firstPosition = (system: PointSystem) =>
  new Promise<Point>((resolve, reject) => {
    setTimeout(() => reject(notYet()), SILENT)
    askPhone().then((coords) => resolve(pointOf(coords, system)), reject)
  })

/** A place as the phone has found it: how many metres it may be off, and when that was. */
interface FoundPlace {
  point: Point
  metres: number
  time: number
}

/**
 * Looks for the place where the phone is. Indoors and in valleys its first answer may lie kilometres off: `take` gets that,
 * and each better one with the metres that it may be off, 0 for the last, which is exact. `fail` hears why there is none yet.
 * Whoever needs no better one calls what this returns. A search that the phone has cut short goes on from its `former` place.
 */
export function seekPosition(
  system: PointSystem,
  take: (point: Point, metres: number) => unknown,
  fail: (problem: NoPosition) => unknown = () => undefined,
  former?: FoundPlace,
) {
  let endWatch = () => {}
  /** The first answer counts whenever it comes: the phone may have asked its user, or slept. */
  let end = Infinity
  let patience: ReturnType<typeof setTimeout> | undefined
  let isOver = false
  let isSilent = false
  const silence = setTimeout(() => {
    isSilent = true
    fail(notYet())
  }, SILENT)
  function stop() {
    isOver = true
    clearTimeout(silence)
    clearTimeout(patience)
    endWatch()
  }

  /**
   * Its user has moved on since; further off than he can have come, the former was wrong. Who stands still has hardly
   * been driven, while rough positions are often worse than they say. Phones don't always know how fast they are.
   */
  function isElsewhere(point: Point, speed: number | null) {
    if (!former) return false
    const way = metresBetween(former.point, point)
    const pace = (speed ?? FASTEST) < 0.5 ? ON_FOOT : FASTEST
    return way > 2 * former.metres && way < (pace * (Date.now() - former.time)) / 1000
  }

  function see(coords: Coordinates) {
    // While the app was in the background, its timers slept too.
    if (Date.now() > end) stop()
    const { accuracy: metres, speed } = coords
    if (isOver || (former && metres > Math.max(former.metres * BETTER, EXACT))) return
    const point = pointOf(coords, system)
    // What he tells of lies where he was first.
    if (isElsewhere(point, speed)) return stop()
    former = { point, metres, time: Date.now() }
    const isExact = !(metres > EXACT)
    if (isExact) stop()
    take(point, isExact ? 0 : metres)
  }
  function goOn() {
    if (isOver) return
    end = Date.now() + LONGEST
    patience = setTimeout(stop, LONGEST)
    endWatch = keepLooking(see)
  }
  askPhone().then(
    (coords) => {
      clearTimeout(silence)
      see(coords)
      goOn()
    },
    (problem: NoPosition) => {
      clearTimeout(silence)
      if (isOver) return
      // That it has no place yet was said by then.
      if (!isSilent || !problem.mayEnd) fail(problem)
      if (problem.mayEnd) goOn()
      else stop()
    },
  )
  return stop
}
