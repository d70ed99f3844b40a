import { storage } from '@/kit/storage'
import { dictApi } from './dictApi'
import { me } from './me'
import { readOnce } from './readOnce'
import type { RegionNode } from './records'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** The user's region and everything below it. */
    regionTreeList: RegionNode[]
  }
}

/** Leaves have no `children`, so that pickers offer no empty next level. */
export function deleteChildren(nodes: RegionNode[]) {
  for (const node of nodes) {
    if (node.children?.length) deleteChildren(node.children)
    else delete node.children
  }
  return nodes
}

const read = readOnce('regions', async (rootId: string) => {
  const { code, data } = await dictApi.getDictRegionTree({ rootId })
  return code === 0 && data ? deleteChildren(data)[0] : undefined
})

let stored: RegionNode | undefined

/** The region with everything below it, by default the user's own; each is read once. */
export async function regionTree(rootId = me.regionCode) {
  const tree = await read(rootId)
  const isOwn = rootId === me.org?.regionCode
  if (tree && isOwn && (tree !== stored || !storage.get('regionTreeList'))) {
    storage.set('regionTreeList', [tree])
    stored = tree
  }
  return tree
}

/** The way from the tree's root down to a region, both included; empty when it is not in the tree. */
export function regionPath(root: RegionNode | undefined, id: string): RegionNode[] {
  if (!root) return []
  if (root.id === id) return [root]
  for (const child of root.children ?? []) {
    const path = regionPath(child, id)
    if (path.length) return [root, ...path]
  }
  return []
}

/** The region above one of the user's regions; there is none above his own. */
export const parentRegion = async (id: string) => regionPath(await regionTree(), id).at(-2)
