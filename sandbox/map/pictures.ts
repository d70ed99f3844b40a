import type { Point } from '@/kit/position'
import type { Village } from './places'
import { drawTile } from './tiles'

const ZOOM = 16
const TILE = 256

/** Where a point lies on the map of the whole earth, in tiles. */
function tileAt({ lat, lng }: Point) {
  const tiles = 2 ** ZOOM
  const angle = (lat * Math.PI) / 180
  return { x: ((lng + 180) / 360) * tiles, y: ((1 - Math.asinh(Math.tan(angle)) / Math.PI) / 2) * tiles }
}

/** A picture of the map around a point, which a pin marks. */
export function drawMap(cells: Map<string, Village>, point: Point, width: number, height: number) {
  const centre = tileAt(point)
  const [left, top] = [centre.x - width / TILE / 2, centre.y - height / TILE / 2]
  const tiles: string[] = []
  for (let x = Math.floor(left); x < left + width / TILE; x++)
    for (let y = Math.floor(top); y < top + height / TILE; y++) {
      const place = `x="${((x - left) * TILE).toFixed(1)}" y="${((y - top) * TILE).toFixed(1)}"`
      tiles.push(drawTile(cells, ZOOM, x, y).replace('<svg', `<svg ${place}`))
    }
  const pin = `<path d="M0 0C-30-36-18-58 0-58S30-36 0 0z" fill="#E45656" stroke="#FFF" stroke-width="2" transform="translate(${width / 2} ${height / 2})"/>`
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">${tiles.join('')}${pin}</svg>`
}
