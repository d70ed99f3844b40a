import { dataOf } from '@/backend/envelope'
import { readOnce } from '@/backend/readOnce'
import { deleteChildren } from '@/backend/regions'
import type { RegionNode } from '@/backend/records'
import { commonToolApi } from './api'
import type { AreaNode } from './records'

const regionOf = ({ id, shortName, children = [] }: AreaNode, pid = ''): RegionNode => ({
  id,
  pid,
  shortName,
  name: shortName,
  children: children.map((child) => regionOf(child, id)),
})

const read = readOnce('areas', async () => {
  const root = await dataOf(commonToolApi.getAreaCounty())
  return root && deleteChildren([regionOf(root)])[0]
})

/** The country down to its counties, as a tree to choose from. */
export const areaTree = () => read(undefined)
