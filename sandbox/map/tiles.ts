/*
 * Draws one square of the map as an SVG text. drawTile turns the tile's corners into cells, and
 * drawCell adds what each cell in reach shows to shared layers, which are joined at the end from
 * the ground up. Neighbouring tiles draw the same cells again, each cutting off what lies outside
 * it, so whatever a cell shows must depend on the cell and the zoom alone, never on the tile.
 */
import { createRandom } from '../machinery/random'
import { toCells, villageAt, type Village } from './places'

/**
 * drawMap in pictures.ts sets tiles its own TILE apart, so the two numbers must stay equal.
 */
const SIZE = 256

/**
 * The end is excluded: zoom runs from 0 to 23, and at zoom 1 a column is 0 or 1. NaN and fractions
 * fail.
 */
const isIn = (value: number, end: number) => Number.isInteger(value) && value >= 0 && value < end

/** Whether a map is cut into such a tile. */
export const isTile = (zoom: number, x: number, y: number) =>
  isIn(zoom, 24) && isIn(x, 2 ** zoom) && isIn(y, 2 ** zoom)

/** The north-west corner of a tile in degrees. */
function corner(x: number, y: number, zoom: number) {
  // The reverse of tileAt in pictures.ts. At zoom 1, x 1 and y 1 give 0°, 0°; x and y may equal
  // the number of tiles, for the far edge of the last one.
  const tiles = 2 ** zoom
  const lat = (Math.atan(Math.sinh(Math.PI * (1 - (2 * y) / tiles))) * 180) / Math.PI
  return { lng: (x / tiles) * 360 - 180, lat }
}

type Spot = [x: number, y: number]
const between = ([ax, ay]: Spot, [bx, by]: Spot): Spot => [(ax + bx) / 2, (ay + by) / 2]

/** One tile of the map: hills, rivers, roads and names, the finer the closer. */
export function drawTile(cells: Map<string, Village>, zoom: number, tileX: number, tileY: number) {
  const start = toCells(corner(tileX, tileY, zoom))
  const end = toCells(corner(tileX + 1, tileY + 1, zoom))
  /** Pixels of one cell. */
  const scale = SIZE / (end.x - start.x)
  // Cell to pixels. Height has its own scale, as the projection stretches latitudes: both edges of
  // the tile fit exactly, and what lies between is spread evenly. At zoom 16 a cell is about 1025
  // pixels wide, at zoom 10 about 16.
  const at = (x: number, y: number): Spot => [
    (x - start.x) * scale,
    ((y - start.y) / (end.y - start.y)) * SIZE,
  ]
  const village = (column: number, row: number) => villageAt(cells, column, row)
  const home = (column: number, row: number) => {
    const { x, y } = village(column, row)
    return at(column + x, row + y)
  }

  /** A bend that leads from one neighbour's half way to the other's, so that lines meet at every edge. */
  const bend = (before: Spot, here: Spot, after: Spot) => {
    // With spots at 0, 10 and 30 the bend runs from 5 to 15, and the next cell's bend starts at 15
    // in the same direction.
    const [from, by, to] = [between(before, here), here, between(here, after)].map(
      ([x, y]) => `${x.toFixed(1)},${y.toFixed(1)}`,
    )
    return `M${from}Q${by} ${to}`
  }
  const line = (path: string, colour: string, width: number) =>
    `<path d="${path}" stroke="${colour}" stroke-width="${width.toFixed(1)}" fill="none" stroke-linecap="round"/>`
  const label = ([x, y]: Spot, text: string, size: number, colour = '#4A5563') =>
    `<text x="${x.toFixed(0)}" y="${y.toFixed(0)}" font-size="${size}" fill="${colour}">${text}</text>`

  const layers: Record<'hills' | 'water' | 'edges' | 'roads' | 'houses' | 'names', string[]> = {
    hills: [],
    water: [],
    edges: [],
    roads: [],
    houses: [],
    names: [],
  }

  function drawCell(column: number, row: number) {
    const { county, town, village: region, sites } = village(column, row)
    // Seeded by the village, so that every tile puts its hills, trees and houses in the same
    // spots. A further draw put before others would move all that follow.
    const random = createRandom(region.id)
    const here = home(column, row)

    for (const colour of ['#DCE8D0', '#E6EED6', '#CFE0C3']) {
      const [x, y] = at(column + random.next(), row + random.next())
      const size = scale * (0.18 + random.next() * 0.2)
      const turn = random.int(0, 90)
      layers.hills.push(
        `<ellipse cx="${x.toFixed(0)}" cy="${y.toFixed(0)}" rx="${size.toFixed(0)}" ry="${(size * 0.6).toFixed(0)}" fill="${colour}" transform="rotate(${turn} ${x.toFixed(0)} ${y.toFixed(0)})"/>`,
      )
    }

    if (zoom > 13)
      for (let tree = 0; tree < 60; tree++) {
        const [x, y] = at(column + random.next(), row + random.next())
        const size = scale * (0.003 + random.next() * 0.006)
        layers.hills.push(
          `<circle cx="${x.toFixed(0)}" cy="${y.toFixed(0)}" r="${size.toFixed(1)}" fill="#B5CFA6"/>`,
        )
      }

    // Rivers follow the west edge of their column, where a township begins, and the wide ones
    // where a county does. The bend needs the same spot from both rows that share it, so no random
    // number may enter.
    const river = (line: number): Spot => at(column + Math.sin(line * 2.1 + column) * 0.12, line)
    if (column % 4 === 0) {
      const width = scale * (column % 8 === 0 ? 0.07 : 0.03)
      const path = bend(river(row - 1), river(row), river(row + 1))
      layers.water.push(line(path, '#A9D3EA', Math.max(width, 1.5)))
    }

    const roads = [
      ...((column - 1) % 4 === 0
        ? [{ path: bend(home(column, row - 1), here, home(column, row + 1)), main: true }]
        : []),
      ...(zoom > 11 ? [{ path: bend(home(column - 1, row), here, home(column + 1, row)), main: false }] : []),
    ]
    for (const { path, main } of roads) {
      // At zoom 16 a main road would be 25 pixels wide and is held at 9; at zoom 10 it would be
      // 0.4 and is raised to 1.5.
      const width = Math.min(main ? 9 : 6, Math.max(1.5, scale * (main ? 0.025 : 0.016)))
      // Edges have a layer below all roads, so that no edge cuts across another road at a
      // crossing.
      layers.edges.push(line(path, main ? '#E3B866' : '#CBD0D6', width + 1.5))
      layers.roads.push(line(path, main ? '#FCE3A6' : '#FFFFFF', width))
    }

    if (zoom > 14)
      for (let house = 0; house < 16; house++) {
        const away = 0.03 + random.next() * 0.08
        const turn = random.next() * 6.3
        const [x, y] = [here[0] + Math.cos(turn) * away * scale, here[1] + Math.sin(turn) * away * scale]
        const size = scale * 0.009
        layers.houses.push(
          `<rect x="${x.toFixed(0)}" y="${y.toFixed(0)}" width="${(size * 1.5).toFixed(1)}" height="${size.toFixed(1)}" fill="#E4DCD2" stroke="#CFC4B6" stroke-width=".6" transform="rotate(${random.int(-20, 20)} ${x.toFixed(0)} ${y.toFixed(0)})"/>`,
        )
      }

    const isFirst = (other: { children: { id: string }[] }, id: string) => other.children[0]!.id === id
    // Names thin out with distance: from zoom 13 each village has its own, at 11 and 12 a
    // township's first village bears the township's name, and at 10 the first village of a
    // county's first township bears the county's.
    if (zoom > 12) layers.names.push(label([here[0], here[1] - 8], region.name, zoom > 14 ? 14 : 12))
    else if (isFirst(town, region.id) && (zoom > 10 || isFirst(county, town.id)))
      layers.names.push(label(here, zoom > 10 ? town.name : county.name, 13, '#1B2733'))
    if (zoom > 15)
      for (const { name, x, y } of sites) {
        const [left, top] = at(column + x, row + y)
        layers.names.push(
          `<circle cx="${left.toFixed(0)}" cy="${top.toFixed(0)}" r="3" fill="#398ADE"/>`,
          label([left, top + 15], name.replace(region.name, ''), 11, '#5C6B7C'),
        )
      }
  }

  // Names and hills of the cells around reach into the tile. From afar there is only land.
  if (zoom >= 10)
    for (let row = Math.floor(start.y) - 1; row <= end.y + 1; row++)
      for (let column = Math.floor(start.x) - 1; column <= end.x + 1; column++) drawCell(column, row)

  const names = `<g text-anchor="middle" font-family="sans-serif" paint-order="stroke" stroke="#FFFFFF" stroke-width="3" stroke-linejoin="round">${layers.names.join('')}</g>`
  const drawn = [layers.hills, layers.water, layers.edges, layers.roads, layers.houses].flat().join('')
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${SIZE}" height="${SIZE}"><rect width="100%" height="100%" fill="#F4F2EA"/>${drawn}${names}</svg>`
}
