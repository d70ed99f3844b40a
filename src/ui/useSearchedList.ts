import type { PageQuery } from '@/backend/envelope'
import { ref, shallowRef, type ShallowRef } from 'vue'
import { outlast, usePage } from '@/kit/pages'
import { compact } from './checks'
import { queryOf, type Criterion } from './criteria'
import { nameChosen } from './useConditions'
import { usePagedList, type PagedListOptions } from './usePagedList'

type Load<Row> = NonNullable<ReturnType<PagedListOptions<Row, object>['load']>>

interface SearchedListOptions<Row, Shown, Chosen> extends Omit<PagedListOptions<Row, Shown>, 'load'> {
  /** Asks for a page of what the word and the chosen filters find. */
  load: (page: PageQuery, word: string, chosen: Chosen) => Load<Row> | undefined
  /** What stands in the search field at first. */
  word?: string | undefined
  /** The conditions of the bar below it, and those that it starts with. */
  filters?: Criterion<Chosen>[]
  given?: Partial<Chosen>
}

/** Some are stored as printed lists set them: with the two characters of their names apart. */
const setApart = (word: string) => (/^\p{Script=Han}{2}$/u.test(word) ? [...word].join(' ') : word)

/** A list that is searched, fresh on every show of its page; `<SearchedList :list>` draws it. */
export function useSearchedList<Row extends object, Chosen extends object, Shown extends object = Row>({
  load,
  word: first = '',
  filters = [],
  given,
  ...options
}: SearchedListOptions<Row, Shown, Chosen>) {
  interface Search {
    word: string
    chosen: Chosen
  }
  const left = outlast(usePage().page, 'search', (): Search => ({ word: word.value, chosen: chosen.value }))
  const word = ref(left?.word ?? first)
  const chosen: ShallowRef<Chosen> = shallowRef(left?.chosen ?? queryOf(filters, given))
  function find(page: PageQuery) {
    const sought = compact(word.value).trim()
    const other = setApart(sought)
    const reply = load(page, sought, chosen.value)
    if (other === sought) return reply
    return reply?.then((found) => {
      const { data } = found
      const rows = Array.isArray(data) ? data : data?.content
      return found.code === 0 && !rows?.length ? (load(page, other, chosen.value) ?? found) : found
    })
  }
  const list = usePagedList<Row, Shown>({ on: 'show', ...options, load: find })
  nameChosen(filters, chosen)
  function choose(conditions: Chosen) {
    chosen.value = conditions
    return list.restart()
  }
  return { ...list, word, chosen, choose, filters }
}

export type SearchedListState<Row extends object, Chosen extends object> = ReturnType<
  typeof useSearchedList<never, Chosen, Row>
>
