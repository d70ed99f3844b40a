import type { CurrentOrg } from '@/backend/records'
import { defineRecords } from '../machinery/world'
import { allRegions } from './regions'

export interface Organisation extends CurrentOrg {
  /** The organisation above, empty for the prefecture. */
  parentId: string
}

const units = {
  1: ['公安局', '司法局', '烟草专卖局', '民政局'],
  2: ['公安局', '司法局', '烟草专卖局', '民政局'],
  3: ['派出所', '司法所'],
  4: [],
}
/** Founded for the law-popularisation action, with roles of its own. */
export const OUTREACH_UNIT = 'unit-990821000000-5'
const numerals = ['一', '二', '三', '四']

/** Centres of the prefecture, counties and townships, villages, grids and member units. A grid's id is its organisation's. */
export const organisations = defineRecords('organisations', (world) => {
  const all = new Map<string, Organisation>()
  const add = (org: Organisation) => all.set(org.id, org)
  for (const region of allRegions(world).values()) {
    const { id, name, level } = region
    const place = { region: name, regionCode: id }
    const orgId = `org-${id}`
    const parentId = level === 1 ? '' : `org-${region.pid}`
    add({ id: orgId, name: level === 4 ? name : `${name}综治中心`, properties: level, parentId, ...place })
    units[level].forEach((unit, index) =>
      add({
        id: `unit-${id}-${index + 1}`,
        name: `${name}${unit}`,
        properties: 6,
        parentId: orgId,
        ...place,
      }),
    )
    if (level !== 4) continue
    numerals.forEach((numeral, index) =>
      add({
        id: `grid-${id}-${index + 1}`,
        name: `${name}第${numeral}网格`,
        properties: 5,
        parentId: orgId,
        ...place,
      }),
    )
  }
  const { id: parentId, region, regionCode } = all.get('org-990821000000')!
  add({ id: OUTREACH_UNIT, name: `${region}普法强基工作组`, properties: 6, parentId, region, regionCode })
  return all
})
