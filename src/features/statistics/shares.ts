import { tierOf } from '@/backend/me'
import type { ChartData } from '@/ui/chart'
import type { RegionCount, TypeCountItem } from './records'

/** What a region's own level is called beside the regions below it. */
export function ownLevel(regionCode: string, name: string) {
  const tier = tierOf(regionCode)
  if (tier === 'prefecture') return '州本级'
  if (tier === 'county') return name.endsWith('市') ? '市本级' : '县本级'
  return name
}

/** How a region's records are spread over its own level and the regions below: a pie of the counties, else columns. */
export function shareOfRegions<Row extends RegionCount>(
  rows: Row[],
  regionCode: string,
  name: string,
  count: (row: Row) => number | string,
): ChartData {
  const named = rows.map((row) => ({
    name: row.levelType === 'currentLevel' ? ownLevel(regionCode, row.regionName) : row.regionName,
    value: count(row),
  }))
  return tierOf(regionCode) === 'prefecture'
    ? { kind: 'pie', slices: named }
    : {
        kind: 'columns',
        labels: named.map(({ name }) => name),
        series: [{ name, values: named.map(({ value }) => value) }],
      }
}

/** The types of each region on one another, by default all that there are. */
export const typesByRegion = (
  regions: { name: string; types: TypeCountItem[] }[],
  names = [
    ...new Set(regions.flatMap(({ types }) => types.filter(({ ct }) => Number(ct)).map(({ name }) => name))),
  ],
): ChartData => ({
  kind: 'columns',
  labels: regions.map(({ name }) => name),
  series: names.map((name) => ({
    name,
    values: regions.map(({ types }) => types.find((type) => type.name === name)?.ct ?? 0),
  })),
})
