import type { Point } from '@/kit/position'
import { mapCentre } from '@/backend/map'
import { createRandom } from '../machinery/random'
import { liesIn, regionTree, type Region } from '../prefecture/regions'
import { defineRecords, type World } from '../machinery/world'

/** Villages lie in the cells of a field: 2 × 3 counties of 2 × 3 townships of 4 × 2 villages each. */
const COLUMNS = 2 * 2 * 4
const ROWS = 3 * 3 * 2
/** Degrees of longitude and latitude; a cell is about two kilometres wide. */
const CELL = { lng: 0.022, lat: 0.02 }

/** The first village's cell has the middle of the map in it. */
const ORIGIN = { lng: mapCentre.lng - CELL.lng / 2, lat: mapCentre.lat + CELL.lat / 2 }

export interface Village {
  county: Region
  town: Region
  village: Region
  /** The cell. */
  column: number
  row: number
  /** Where in its cell the village lies, as parts of the cell from its north-west corner. */
  x: number
  y: number
  /** What the village has, each at its own place in the cell. */
  sites: { name: string; x: number; y: number }[]
}

const sites = ['村委会', '卫生室', '小学', '便民服务站', '文化广场', '农家超市']

export const villages = defineRecords('map-villages', (world) => {
  const random = createRandom('map')
  const cells = new Map<string, Village>()
  regionTree(world).children.forEach((county, c) =>
    county.children.forEach((town, t) =>
      town.children.forEach((village, v) => {
        const column = (c % 2) * 8 + (t % 2) * 4 + (v % 4)
        const row = Math.floor(c / 2) * 6 + Math.floor(t / 2) * 2 + Math.floor(v / 4)
        const [x, y] = [0.35 + random.next() * 0.3, 0.35 + random.next() * 0.3]
        const turn = random.next() * 6
        cells.set(`${column},${row}`, {
          county,
          town,
          village,
          column,
          row,
          x,
          y,
          sites: sites.map((name, index) => ({
            name: village.name + name,
            x: x + Math.cos(turn + index) * (0.03 + index * 0.012),
            y: y + Math.sin(turn + index) * (0.03 + index * 0.012),
          })),
        })
      }),
    ),
  )
  return cells
})

const wrap = (value: number, size: number) => ((value % size) + size) % size

/** The village of a cell. The prefecture repeats over the earth, so that a user finds himself in it anywhere. */
export const villageAt = (cells: Map<string, Village>, column: number, row: number) =>
  cells.get(`${wrap(column, COLUMNS)},${wrap(row, ROWS)}`)!

/** Cells counted from the origin, with their fractions. */
export const toCells = ({ lat, lng }: Point) => ({
  x: (lng - ORIGIN.lng) / CELL.lng,
  y: (ORIGIN.lat - lat) / CELL.lat,
})
export const toPoint = (x: number, y: number): Point => ({
  lat: ORIGIN.lat - y * CELL.lat,
  lng: ORIGIN.lng + x * CELL.lng,
})

/** Where a region's first village lies, for records that carry a position. */
export function pointOf(world: World, regionCode: string): Point {
  const found = [...villages(world).values()].find(({ village }) => liesIn(village.id, regionCode))!
  return toPoint(found.column + found.x, found.row + found.y)
}
