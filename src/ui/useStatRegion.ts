import { computed, reactive, shallowRef } from 'vue'
import { me, tierOf } from '@/backend/me'
import { regionPath, regionTree } from '@/backend/regions'
import type { RegionNode } from '@/backend/records'

/**
 * The region whose figures a page shows: the one that it was opened for, else the user's own. Its name and the regions
 * below it follow as soon as the tree is there.
 */
export function useStatRegion(given?: string) {
  const code = given || me.regionCode
  const node = shallowRef<RegionNode>()
  const name = computed(() => node.value?.name ?? (code === me.regionCode ? (me.org?.region ?? '') : ''))
  void regionTree().then((root) => (node.value = regionPath(root, code).at(-1)))
  return reactive({
    code,
    tier: tierOf(code),
    name,
    /** Whose figures they are where users of a grid see its own alone. */
    own: computed(() => me.grid?.name ?? name.value),
    below: computed(() => node.value?.children ?? []),
    /** The smallest region, with none below it. */
    isVillage: !code.endsWith('000'),
  })
}
