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

/** Where the phone is. */
export function currentPosition(system: PointSystem) {
  return new Promise<Point>((resolve, reject) => {
    if (!isSecure()) return reject(new NoPosition('当前网址不是 HTTPS，浏览器不提供定位'))
    if (!navigator.geolocation) return reject(new NoPosition('这台设备不支持定位'))
    navigator.geolocation.getCurrentPosition(
      ({ coords }) =>
        resolve(convertPoint({ lat: coords.latitude, lng: coords.longitude }, 'WGS-84', system)),
      ({ code }) => reject(new NoPosition(code === DENIED ? '请在手机设置中允许本应用定位' : '暂时无法定位')),
      { enableHighAccuracy: true, timeout: 20_000, maximumAge: 30_000 },
    )
  })
}
