import type { ChartData } from '@/ui/chart'
import { dataQueryApi } from '../api'
import { countiesOf, ofEach } from '../townships'

/** The events of each county by type. */
export async function typesByCounty(regionCode: string) {
  const counties = await countiesOf(regionCode)
  const reply = await ofEach(
    counties.map(({ id }) => id),
    dataQueryApi.getEventReportAreaType,
  )
  const areas = reply.data?.map(({ all }) => new Map(all.map(({ name, ct }) => [name, Number(ct)])))
  const names = [...new Set(areas?.flatMap((types) => [...types.keys()].filter((name) => types.get(name))))]
  const chart: ChartData = {
    kind: 'columns',
    labels: counties.map(({ name }) => name),
    series: names.map((name) => ({ name, values: areas!.map((types) => types.get(name) ?? 0) })),
  }
  return { ...reply, data: areas && chart }
}
