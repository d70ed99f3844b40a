import 'leaflet/dist/leaflet.css'
import leaflet, { type Map as LeafletMap } from 'leaflet'
import { mapCentre } from '@/backend/map'
import { settings } from '@/backend/settings'
import type { Point } from '@/kit/position'

// Only pages with a map import this: the map library is large.

/** Milliseconds after which a part of the map that got lost on its way is asked for again. */
const PATIENCE = 5000
function askAgain(tile: HTMLImageElement) {
  if (tile.isConnected) tile.src = `${tile.src}`
}

export function createMap(element: HTMLElement, centre: Point = mapCentre, zoom = 16): LeafletMap {
  const map = leaflet.map(element, { zoomControl: false, attributionControl: false, minZoom: 8, maxZoom: 18 })
  leaflet
    .tileLayer(settings.map.tiles)
    .on('tileerror', ({ tile }) => setTimeout(askAgain, PATIENCE, tile))
    .addTo(map)
  const resized = new ResizeObserver(() => map.invalidateSize())
  resized.observe(element)
  map.on('unload', () => resized.disconnect())
  return map.setView(centre, zoom)
}

/** A round mark without a picture of its own: `classes` draw it. */
export const mark = (point: Point, classes: string, size: number) =>
  leaflet.marker(point, {
    icon: leaflet.divIcon({ className: classes, iconSize: [size, size] }),
    interactive: false,
    keyboard: false,
  })
