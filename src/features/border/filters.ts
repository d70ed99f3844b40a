import type { Criterion } from '@/ui/criteria'
import { ownRegion, ownRegions } from './regions'

/** What lists and figures of a region are narrowed by. */
export interface Scope {
  regionCode: string
  region: string
  startTime: string
  endTime: string
}

export const regionFilter: Criterion<Scope> = {
  kind: 'region',
  label: '地区',
  field: 'regionCode',
  name: 'region',
  tree: ownRegions,
}
export const periodFilter = (label = '上报日期'): Criterion<Pick<Scope, 'startTime' | 'endTime'>> => ({
  kind: 'period',
  label,
  field: 'startTime',
  to: 'endTime',
})

/** Where a page begins: with what it was opened for, or in the user's own region. */
export function scopeOf({ regionCode, region, ...period }: Partial<Scope>): Partial<Scope> {
  const own = ownRegion()
  return { regionCode: regionCode || own.id, region: regionCode ? region : own.name, ...period }
}
