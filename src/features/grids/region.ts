import { shallowRef } from 'vue'
import { me } from '@/backend/me'
import type { RegionNode } from '@/backend/records'
import { regionPath, regionTree } from '@/backend/regions'
import type { Grid } from './records'

/** The region that a page was opened for, else the one of the user's organisation. */
export function regionOf(code?: string, name?: string) {
  return { id: code || me.regionCode, name: name || me.org?.region || '' }
}

/** Tells where a grid lies, from below the user's own region on: many villages share a name. */
export function useGridPlace() {
  const root = shallowRef<RegionNode>()
  void regionTree().then((tree) => (root.value = tree))
  return ({ region, regionCode }: Grid) =>
    regionPath(root.value, regionCode)
      .slice(1)
      .map(({ name }) => name)
      .join('') || region
}
