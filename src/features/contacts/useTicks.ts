import { computed, shallowRef } from 'vue'
import type { Listed } from './listed'

/** Who is ticked, in the order of ticking. Ticks belong to ids: they outlast a search and another tab. */
export function useTicks() {
  const chosen = shallowRef<Listed[]>([])
  const ids = computed(() => new Set(chosen.value.map(({ id }) => id)))
  return {
    chosen,
    isTicked: ({ id }: Listed) => ids.value.has(id),
    tick(person: Listed) {
      chosen.value = ids.value.has(person.id)
        ? chosen.value.filter(({ id }) => id !== person.id)
        : [...chosen.value, person]
    },
  }
}
