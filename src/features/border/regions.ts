import { keepBorderRegions, named, regionsBelow } from '.'
import { me } from '@/backend/me'
import { readOnce } from '@/backend/readOnce'
import type { RegionNode } from '@/backend/records'
import { regionPath, regionTree } from '@/backend/regions'
import { isBorderUser } from '@/backend/session'
import { storage } from '@/kit/storage'
import { borderDictApi } from './api'

/** Where lists and figures begin: users of the border defence have a region there, others that of their post. */
export const ownRegion = () =>
  isBorderUser()
    ? { id: storage.get('qbgfRegionCode') ?? '', name: storage.get('qbgfRegionName') ?? '' }
    : { id: me.regionCode, name: me.org?.region ?? '' }

const above = (id: string, name: string, children: RegionNode[]): RegionNode => ({
  id,
  pid: '',
  name,
  shortName: name,
  ...(children.length && { children }),
})

/** The own region with everything below it. */
export async function ownRegions() {
  if (!isBorderUser()) return regionTree()
  const { id, name } = ownRegion()
  await keepBorderRegions(id)
  const below = storage.get('borderRegionTreeList')
  return below && above(id, name, below)
}

const PREFECTURE = '990800000000'
/** All townships, to say where something happened. */
export async function townships() {
  const counties = await regionsBelow(PREFECTURE)
  return counties && above(PREFECTURE, '岚江自治州', counties)
}
/** The only one that an address names: "…松岭县云溪乡…". Maps call a county otherwise, and people leave it out. */
export function townshipIn(root: RegionNode | undefined, address: string) {
  const named = (root?.children ?? []).flatMap(({ name, children = [] }) =>
    children.filter((below) => {
      const [before = '', after] = address.split(below.name)
      const county = /[^省州市县区]+(?=[市县区]$)/.exec(before)?.[0] ?? name
      return after !== undefined && county.slice(0, 2) === name.slice(0, 2)
    }),
  )
  return named.length === 1 ? named[0] : undefined
}

/** Where people are registered, all over the country. */
const readHouseholds = readOnce('households', async (_: 'all') => {
  const { code, data } = await borderDictApi.getAreaListOutside()
  return code === 0 && data ? above('', '全国', named(data)) : undefined
})
export const households = () => readHouseholds('all')

/** A region's whole name: "岚江自治州松岭县云溪乡". */
export const wholeName = (root: RegionNode | undefined, id: string) =>
  regionPath(root, id)
    .filter((region) => region.id)
    .map(({ name }) => name)
    .join('')
