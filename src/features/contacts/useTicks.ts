import { computed, shallowReactive } from 'vue'
import type { Listed } from './listed'

/**
 * Who is ticked, in the order of ticking. Ticks belong to ids: they outlast a search and another tab.
 * Each row follows its own tick alone, so that one among thousands comes at once.
 */
export function useTicks() {
  const ticked = shallowReactive(new Map<string, Listed>())
  return {
    chosen: computed({
      get: () => [...ticked.values()],
      set(people) {
        ticked.clear()
        for (const person of people) ticked.set(person.id, person)
      },
    }),
    isTicked: ({ id }: Listed) => ticked.has(id),
    tick: (person: Listed) => void (ticked.delete(person.id) || ticked.set(person.id, person)),
  }
}
