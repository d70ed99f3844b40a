/*
 * Plays the map backend: tiles, a still map with a pin, the address of a point and the places
 * around it. Each answer checks its numbers first and sends 400 for what it can't use. Pictures
 * come from drawTile and drawMap, texts from placesAround, and all read the same villages, so that
 * they agree.
 */
import { addressOf } from '@/backend/client'
import type { MapPlace, MapReply } from '@/backend/map'
import type { Played } from '../machinery/play'
import { regionTree } from '../prefecture/regions'
import type { World } from '../machinery/world'
import { drawMap } from './pictures'
import { toCells, toPoint, villageAt, villages, type Village } from './places'
import { drawTile, isTile } from './tiles'

const playMap = (path: string, answer: NonNullable<Played['answer']>): Played => ({
  method: 'GET',
  path: addressOf('Map', path),
  name: path,
  flag: 'publish',
  backend: 'Map',
  answer,
})

/** The villages around a point with all their sites, the nearest first; nothing for what is no point of the earth. */
function placesAround(world: World, location: string, reach: number) {
  const [lng = NaN, lat = NaN] = location.split(',').map(Number)
  // Comparisons with NaN are false, so the negated test also refuses a location with missing or
  // unreadable numbers.
  if (!(Math.abs(lng) <= 180 && Math.abs(lat) <= 90)) return undefined
  const here = toCells({ lng, lat })
  const found: { place: MapPlace; village: Village; away: number }[] = []
  // The point's own cell and `reach` cells to each side: 1 gives 3 × 3 cells, 9 gives 19 × 19.
  // Each adds seven places, the village and its six sites.
  for (let row = Math.floor(here.y) - reach; row <= here.y + reach; row++)
    for (let column = Math.floor(here.x) - reach; column <= here.x + reach; column++) {
      const village = villageAt(villages(world), column, row)
      const spots = [{ name: village.village.name, x: village.x, y: village.y }, ...village.sites]
      for (const { name, x, y } of spots) {
        // Column and row stay unwrapped here, though villageAt wraps them, so the place lies near
        // the point that was asked for.
        const point = toPoint(column + x, row + y)
        found.push({
          village,
          away: Math.hypot(column + x - here.x, row + y - here.y),
          place: {
            name,
            address: village.town.name + village.village.name,
            location: `${point.lng.toFixed(6)},${point.lat.toFixed(6)}`,
            pname: regionTree(world).name,
            cityname: [],
            adname: village.county.name,
          },
        })
      }
    }
  return found.sort((a, b) => a.away - b.away)
}

const reply = (found: MapReply) => new Response(JSON.stringify(found))
const badRequest = () => new Response(null, { status: 400 })
const queryOf = (request: Request) => Object.fromEntries(new URL(request.url).searchParams)

export default [
  playMap('/tiles/:zoom/:x/:y', (_, { zoom, x, y }, { world }) => {
    const place = [Number(zoom), Number(x), Number(y)] as const
    if (!isTile(...place)) return badRequest()
    const drawn = drawTile(villages(world), ...place)
    return new Response(drawn, {
      headers: { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'max-age=86400' },
    })
  }),
  playMap('/v3/staticmap', (request, _, { world }) => {
    const { markers = '', size = '' } = queryOf(request)
    // The position follows the last colon: `a:104.5,30.2` gives lng 104.5 and lat 30.2.
    const [lng = NaN, lat = NaN] = markers.split(':').at(-1)!.split(',').map(Number)
    const [width = NaN, height = NaN] = size.split('*').map(Number)
    // The projection in pictures.ts runs to infinity at the poles, hence 85 degrees and not 90.
    // The largest size touches at most five tiles each way.
    if (!(Math.abs(lng) <= 180 && Math.abs(lat) < 85 && width <= 1024 && height <= 1024)) return badRequest()
    const drawn = drawMap(villages(world), { lng, lat }, width, height)
    return new Response(drawn, { headers: { 'Content-Type': 'image/svg+xml' } })
  }),
  playMap('/v3/geocode/regeo', (request, _, { world }) => {
    const { location = '', extensions } = queryOf(request)
    const found = placesAround(world, location, 1)
    if (!found) return badRequest()
    // Nine cells were searched, so there is a first place. It may be a site, but it carries its
    // village along.
    const { county, town, village } = found[0]!.village
    const province = regionTree(world).name
    return reply({
      status: '1',
      regeocode: {
        formatted_address: province + county.name + town.name + village.name,
        addressComponent: { province, city: [], district: county.name, adcode: county.id.slice(0, 6) },
        ...(extensions === 'all' && { pois: found.slice(0, 20).map(({ place }) => place) }),
      },
    })
  }),
  playMap('/v3/place/around', (request, _, { world }) => {
    const { location = '', keywords = '' } = queryOf(request)
    const found = placesAround(world, location, 9)
    if (!found) return badRequest()
    // Filtered before the cut to 20, so that farther matches can fill the list. Without keywords
    // every name matches.
    const named = found.map(({ place }) => place).filter(({ name }) => name.includes(keywords))
    return reply({ status: '1', pois: named.slice(0, 20) })
  }),
]
