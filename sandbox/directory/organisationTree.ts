/*
 * Builds the organisation tree out of two sources, the divisions of the region and the
 * organisations that serve them. Both become nodes of the same shape and share one space of ids,
 * so a caller can follow any node without knowing its kind. A division counts one child more than
 * its subdivisions and so never shows zero.
 */
import type { OrgDetail } from '@/backend/records'
import { organisations, type Organisation } from '../prefecture/organisations'
import { refuse } from '../machinery/play'
import { allRegions, type Region } from '../prefecture/regions'
import type { World } from '../machinery/world'

/**
 * Keyed by the level of an organisation; divisions use 0 and bring their own text.
 */
const kinds = { 1: '州级单位', 2: '县（市）级单位', 3: '乡镇单位', 4: '村（社区）', 5: '网格', 6: '成员单位' }

/** A division of the region; its id in the tree is its region code. */
const divisionNode = (region: Region): OrgDetail => ({
  id: region.id,
  name: region.name,
  shortName: region.shortName,
  properties: 0,
  propertiesDesc: '行政区划',
  typeDesc: '行政区划',
  parentOrg: { id: region.pid },
  children: region.children.length + 1,
  regionLevel: region.level + 1,
  region: region.name,
  regionCode: region.id,
})

/** Organisations hang below the division they serve and hold nothing themselves. */
const orgNode = ({ id, name, properties, region, regionCode }: Organisation): OrgDetail => ({
  id,
  name,
  shortName: name,
  properties,
  propertiesDesc: kinds[properties],
  typeDesc: kinds[properties],
  parentOrg: { id: regionCode },
  children: 0,
  region,
  regionCode,
})

export function nodeOf(world: World, id: string) {
  // Divisions are tried first, so an id known to both sources would give the division.
  const region = allRegions(world).get(id)
  return region ? divisionNode(region) : orgNode(organisations(world).get(id) ?? refuse('单位不存在'))
}

/**
 * Organisations come before subdivisions. An unknown parent gives an empty list, not a refusal.
 */
export const childrenOf = (world: World, parentId: string) => [
  ...[...organisations(world).values()].filter((org) => org.regionCode === parentId).map(orgNode),
  ...(allRegions(world).get(parentId)?.children ?? []).map(divisionNode),
]

/**
 * Divisions are not searched, and an empty name matches every organisation.
 */
export const nodesNamed = (world: World, name: string) =>
  [...organisations(world).values()].filter((org) => org.name.includes(name)).map(orgNode)
