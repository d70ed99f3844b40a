import { shallowReactive } from 'vue'
import { outlast, stack, usePage, type Page } from '@/kit/pages'

const ticks = new WeakMap<Page, Map<string, unknown>>()

/**
 * What is ticked, by ids. It belongs to the picker that the form has opened: whoever goes back from the people of a unit
 * and on to those of another one has all of them.
 */
export function useTicks<Row extends { id: string }>(chosen: Row[]) {
  const { page } = usePage()
  const picker = stack.pages.findLast(({ isPicker }) => isPicker) ?? page
  const left = outlast(page, 'ticks', (): Row[] => [...ticked.values()])
  const ticked =
    (ticks.get(picker) as Map<string, Row> | undefined) ??
    shallowReactive(new Map((left ?? chosen).map((row) => [row.id, row])))
  ticks.set(picker, ticked)
  return ticked
}
