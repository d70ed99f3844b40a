import { convertPoint, type Point, type PointSystem } from '@/kit/position'
import { timeLimit } from '@/kit/transfer'
import { addressOf } from './client'
import { settings } from './settings'

const [lng, lat] = settings.map.centre.split(',').map(Number) as [number, number]
/** The middle of the prefecture, in GCJ-02. */
export const mapCentre: Point = { lat, lng }

/** A place that the user chose on the map, in GCJ-02. */
export interface ChosenPlace {
  name: string
  address: string
  latitude: number
  longitude: number
}

/** What the map web service knows of a point. */
export interface FoundAddress {
  address: string
  /** The county with its six digits. */
  regionCode: string
  regionName: string
  /** Named places around the point, nearest first. */
  places: ChosenPlace[]
}

/** The service writes an empty list where it has no text. */
type Text = string | []
const text = (value: Text | undefined) => (typeof value === 'string' ? value : '')

export interface MapPlace {
  name: string
  address: Text
  /** Longitude and latitude. */
  location: string
  pname?: Text
  cityname?: Text
  adname?: Text
}

export interface MapReply {
  /** "1" is success. */
  status: string
  regeocode?: {
    formatted_address: Text
    addressComponent: { province: Text; city: Text; district: Text; adcode: Text }
    pois?: MapPlace[]
  }
  pois?: MapPlace[]
}

/** The service belongs to no backend and takes no headers of ours. `cut` hears that there was no signal. */
async function ask(
  path: string,
  params: Record<string, string>,
  cut?: () => unknown,
): Promise<MapReply | undefined> {
  const query = new URLSearchParams({ ...params, key: settings.map.key })
  try {
    const reply = await fetch(`${addressOf('Map', path)}?${query}`, {
      signal: timeLimit().signal,
    })
    const found = reply.ok ? ((await reply.json()) as MapReply) : undefined
    return found?.status === '1' ? found : undefined
  } catch (error) {
    // What can't be read has come from a gateway, which answers the same again.
    if (!(error instanceof SyntaxError)) cut?.()
    return undefined
  }
}

const pair = ({ lat, lng }: Point) => `${lng.toFixed(6)},${lat.toFixed(6)}`

/** `within` goes in front of addresses that name only street and number. */
function chosen({ name, address, location }: MapPlace, within: string): ChosenPlace {
  const [longitude, latitude] = location.split(',').map(Number) as [number, number]
  const own = text(address)
  return { name, address: own.startsWith(within) ? own : within + own, latitude, longitude }
}

/**
 * The address of a point; nothing when the service has no answer, or no words for it, as on a river. `cut` hears when it
 * was not reached at all: the next signal may bring one.
 */
export async function findAddress(
  point: Point,
  system: PointSystem = 'GCJ-02',
  { places = false, cut }: { places?: boolean; cut?: () => unknown } = {},
): Promise<FoundAddress | undefined> {
  const about = {
    location: pair(convertPoint(point, system, 'GCJ-02')),
    radius: places ? '1000' : '100',
    extensions: places ? 'all' : 'base',
  }
  const reply = await ask('/v3/geocode/regeo', about, cut)
  const { formatted_address, addressComponent: part, pois = [] } = reply?.regeocode ?? {}
  if (!part || !text(formatted_address)) return undefined
  const within = text(part.province) + text(part.city) + text(part.district)
  return {
    address: text(formatted_address),
    regionCode: text(part.adcode),
    regionName: text(part.district),
    places: pois.map((place) => chosen(place, within)),
  }
}

/** Places by name, within 50 km of the point. */
export async function findPlaces(keywords: string, { lat, lng }: Point): Promise<ChosenPlace[] | undefined> {
  const reply = await ask('/v3/place/around', { keywords, location: pair({ lat, lng }), radius: '50000' })
  return reply?.pois?.map((place) =>
    chosen(place, text(place.pname) + text(place.cityname) + text(place.adname)),
  )
}
