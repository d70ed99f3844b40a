import { computed } from 'vue'
import { storage } from '@/kit/storage'
import { countOf } from '../toDoCounters'
import { borderMenus } from './border'
import { governanceMenus } from './governance'
import { outreachMenus } from './outreach'
import { tobaccoMenus } from './tobacco'

/** Everything the user may use, by domain. */
export const domains = {
  基层治理: governanceMenus,
  涉烟治理: tobaccoMenus,
  强边固防: borderMenus,
  普法强基: outreachMenus,
}
export type Domain = keyof typeof domains

export const offered = computed(() =>
  (Object.keys(domains) as Domain[]).filter((name) => name !== '强边固防' || storage.get('qbgfUesrId')),
)

/** Everything that waits behind the tiles; what stands on two of them waits once. */
export const waiting = computed(() => {
  const tiles = offered.value.flatMap((name) => Object.values(domains[name].value).flat())
  const counts = new Set(tiles.flatMap(({ todo }) => todo ?? []))
  return [...counts].reduce((sum, todo) => sum + countOf(todo), 0)
})
