import gcoord from 'gcoord'
import { isSecure } from './device'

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
export class NoPosition extends Error {}

const DENIED = 1

/** Metres. Within the first a position is as good as it gets; beyond the second it may lie in another village. */
const [EXACT, ROUGH] = [100, 1000]
/** Milliseconds that a better one is waited for. */
const PATIENCE = 10_000

type Coordinates = GeolocationCoordinates
const rough = new WeakSet<Point>()
/** Whether the phone could tell only roughly where it is. */
export const isRough = (point: Point) => rough.has(point)

function pointOf({ latitude: lat, longitude: lng, accuracy }: Coordinates, system: PointSystem) {
  const point = convertPoint({ lat, lng }, 'WGS-84', system)
  if (accuracy > ROUGH) rough.add(point)
  return point
}

const askPhone = () =>
  new Promise<Coordinates>((resolve, reject) => {
    if (!isSecure()) return reject(new NoPosition('当前网址不是 HTTPS，浏览器不提供定位'))
    if (!navigator.geolocation) return reject(new NoPosition('这台设备不支持定位'))
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve(coords),
      ({ code }) => reject(new NoPosition(code === DENIED ? '请在手机设置中允许本应用定位' : '暂时无法定位')),
      { enableHighAccuracy: true, timeout: 20_000, maximumAge: 30_000 },
    )
  })

/** Goes on looking until the phone knows its place, or the best that it has found by then has to do. */
const improved = (first: Coordinates) =>
  new Promise<Coordinates>((resolve) => {
    let best = first
    function end() {
      clearTimeout(patience)
      navigator.geolocation.clearWatch(watch)
      resolve(best)
    }
    const patience = setTimeout(end, PATIENCE)
    const watch = navigator.geolocation.watchPosition(
      ({ coords }) => {
        if (coords.accuracy < best.accuracy) best = coords
        if (best.accuracy <= EXACT) end()
      },
      () => undefined,
      { enableHighAccuracy: true },
    )
  })

/** What the phone answers first, for whoever asks again a moment later. */
export const firstPosition = async (system: PointSystem) => pointOf(await askPhone(), system)

/**
 * Where the phone is. Indoors and in valleys its first answer may lie kilometres off: `meanwhile` gets that, while a better
 * one is waited for.
 */
export async function currentPosition(system: PointSystem, meanwhile?: (point: Point) => unknown) {
  const first = await askPhone()
  if (!(first.accuracy > EXACT)) return pointOf(first, system)
  meanwhile?.(pointOf(first, system))
  return pointOf(await improved(first), system)
}
