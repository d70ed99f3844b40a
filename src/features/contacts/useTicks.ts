import { computed, reactive, shallowReactive, watch } from 'vue'
import { useDraft } from '@/ui/drafts'
import type { Listed } from './listed'

/**
 * Who is ticked, in the order of ticking. Ticks belong to ids: they outlast a search, another tab and a reload.
 * Each row follows its own tick alone, so that one among thousands comes at once.
 */
export function useTicks() {
  const kept = useDraft(reactive({ people: [] as Listed[] }), 'ticks')
  const ticked = shallowReactive(new Map(kept.people.map((person) => [person.id, person])))
  const chosen = computed({
    get: () => [...ticked.values()],
    set(people) {
      ticked.clear()
      for (const person of people) ticked.set(person.id, person)
    },
  })
  watch(chosen, (people) => (kept.people = people))
  return {
    chosen,
    isTicked: ({ id }: Listed) => ticked.has(id),
    tick: (person: Listed) => void (ticked.delete(person.id) || ticked.set(person.id, person)),
  }
}
