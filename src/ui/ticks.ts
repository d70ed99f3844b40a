import { shallowReactive } from 'vue'
import { outlast, stack, usePage, type Page } from '@/kit/pages'
import { askBeforeLeaving } from './leaving'

/** The form below keeps what was written there. */
const UNCONFIRMED = { content: '您勾选的内容还没有确定，返回后将不再保留', confirm: '继续选择' }
const ticks = new WeakMap<Page, Map<string, unknown>>()

/**
 * What is ticked, by ids. It belongs to the picker that the form has opened: whoever goes back from the people of a unit
 * and on to those of another one has all of them. Whoever goes back to the form without having confirmed several new ones
 * is asked first.
 */
export function useTicks<Row extends { id: string }>(chosen: Row[]) {
  const { page } = usePage()
  const picker = stack.pages.findLast(({ isPicker }) => isPicker) ?? page
  const left = outlast(page, 'ticks', (): Row[] => [...ticked.values()])
  const known = ticks.get(picker) as Map<string, Row> | undefined
  const ticked = known ?? shallowReactive(new Map((left ?? chosen).map((row) => [row.id, row])))
  if (known) return ticked
  ticks.set(picker, ticked)
  const given = new Set(chosen.map(({ id }) => id))
  const hasNews = () => [...ticked.keys()].filter((id) => !given.has(id)).length > 1
  askBeforeLeaving(picker, hasNews, UNCONFIRMED)
  return ticked
}
