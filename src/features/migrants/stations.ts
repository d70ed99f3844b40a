import { needed } from '@/backend/envelope'
import type { StepOption } from '@/ui/steps'
import { migrantsApi } from './api'

/** The police stations of a grid, the one in charge first. */
export async function stationsOf(grid: string, name: 'name' | 'shortName'): Promise<StepOption[]> {
  const stations = await needed(migrantsApi.queryPCSOrgList({ id: grid }))
  return (stations ?? []).map((station) => ({ value: station.id, text: station[name] }))
}
