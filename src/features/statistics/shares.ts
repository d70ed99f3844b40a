import { tierOf } from '@/backend/me'
import type { ChartData } from '@/ui/chart'
import type { RegionCount, TypeCountItem } from './records'

/** What a region's own level is called beside the regions below it. */
export function ownLevel(regionCode: string, name = '') {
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

/** The types of a whole region, and below them those of each part on one another: all that there are, or some. */
export function typesByRegion(
  regions: { name: string; types: TypeCountItem[] | undefined }[],
  some = [...new Set(regions.flatMap(({ types = [] }) => types.map(({ name }) => name)))],
): ChartData[] {
  const count = ({ types }: { types: TypeCountItem[] | undefined }, name: string) =>
    Number(types?.find((type) => type.name === name)?.ct ?? 0)
  const names = some.filter((name) => name && regions.some((region) => count(region, name)))
  const [whole, ...parts] = regions
  return [
    {
      kind: 'bars',
      labels: names,
      series: whole ? [{ name: whole.name, values: names.map((name) => count(whole, name)) }] : [],
    },
    {
      kind: 'columns',
      labels: parts.map(({ name }) => name),
      series: names.map((name) => ({ name, values: parts.map((region) => count(region, name)) })),
    },
  ]
}
