import { storage } from '@/kit/storage'
import { dictApi } from './dictApi'
import type { RegionNode } from './records'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** The user's region and everything below it. */
    regionTreeList: RegionNode[]
  }
}

const trees = new Map<string, Promise<RegionNode | undefined>>()

/** Leaves have no `children`, so that pickers offer no empty next level. */
function deleteChildren(nodes: RegionNode[]) {
  for (const node of nodes) {
    if (node.children?.length) deleteChildren(node.children)
    else delete node.children
  }
  return nodes
}

async function read(rootId: string) {
  const { code, data } = await dictApi.getDictRegionTree({ rootId })
  if (code !== 0 || !data?.length) return undefined
  const tree = deleteChildren(data)
  if (rootId === storage.get('orgJCZL')?.regionCode) storage.set('regionTreeList', tree)
  return tree[0]
}

/** The region with everything below it, by default the user's own; each is read once. */
export function regionTree(rootId = storage.get('orgJCZL')?.regionCode ?? '') {
  const known = trees.get(rootId)
  if (known) return known
  const tree = read(rootId).catch(() => undefined)
  trees.set(rootId, tree)
  // What could not be read is asked for again the next time.
  void tree.then((found) => found || trees.delete(rootId))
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
