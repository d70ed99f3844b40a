import { ref, shallowRef, watch } from 'vue'
import type { PagedReply, PageQuery, ReplyEnvelope } from '@/backend/envelope'
import { outlast, usePage } from '@/kit/pages'
import { compact } from './checks'
import { periodOf, queryOf, type Criterion } from './criteria'
import { wholeDays, type Period } from './quickRange'
import { usePagedList } from './usePagedList'
import { useRegionDrill, type RegionDrillOptions, type RegionRow } from './useRegionDrill'

type Field<Query> = keyof Query & string

interface Options<Query, Row, Item> extends Omit<RegionDrillOptions<Row>, 'load' | 'start' | 'left'> {
  /** The rows of the form that the query comes from. One of them is the region. */
  criteria: Criterion<Query>[]
  /** What the form, or a page with figures, asks for. */
  given?: Partial<Query> | undefined
  /** The field that the search bar of the records changes. */
  word: Field<Query>
  /** The field with the grid, where a village's rows stand for its grids. */
  gridField?: Field<Query>
  /** The name of a row's region. */
  name: (row: Row) => string
  /** Asks for the figures of the query's region. */
  figures: (query: Query) => Promise<ReplyEnvelope<Row[]>>
  /** Asks for the records behind them. */
  records: (query: Query, page: PageQuery) => Promise<ReplyEnvelope<PagedReply<Item>>>
  map?: (item: Item) => Item
  /** Tells the records apart, by default by their `id`. */
  key?: (item: Item) => string
}

/**
 * A query as figures by type are asked for: they know a grid by its id in place of a region, as the rows of an overview
 * name it.
 */
export const byType = <
  Query extends { regionCode: string } & { [Field in Grid]?: string },
  Grid extends string,
>(
  query: Query,
  gridField: Grid,
): Query => (query[gridField] ? { ...query, regionCode: query[gridField], [gridField]: '' } : query)

/**
 * A precise query: figures by region and the records behind them under the same conditions. `<RegionQuery>` draws it.
 * Whoever looks for words wants the records first.
 */
export function useRegionQuery<Query extends object, Row extends RegionRow, Item extends object>({
  criteria,
  given,
  word,
  gridField,
  name,
  figures,
  records,
  map = (item) => item,
  key = (item) => (item as { id: string }).id,
  ...options
}: Options<Query, Row, Item>) {
  const region = criteria.find(({ kind }) => kind === 'region')!
  const period = criteria.find((row) => row.kind === 'period')
  const asksWords = criteria.some(({ kind, field }) => kind === 'text' && given?.[field])
  const tab = ref(asksWords ? '列表' : '概览')

  const left = outlast(usePage().page, 'query', (): [Query, string] => [conditions.value, drill.code.value])
  const conditions = shallowRef(left?.[0] ?? queryOf(criteria, given))
  const change = (changed: object) => (conditions.value = { ...conditions.value, ...changed })
  const setPeriod = (chosen: Period) => {
    const { from, to } = wholeDays(chosen)
    if (period) change({ [period.field]: from, [period.to]: to })
  }
  if (period) setPeriod(periodOf(period, conditions.value))

  const at = (regionCode: string) => ({ ...conditions.value, [region.field]: regionCode })
  const drill = useRegionDrill<Row>({
    ...options,
    start: String(conditions.value[region.field]),
    left: left?.[1],
    load: (regionCode) => figures(at(regionCode)),
  })
  const list = usePagedList<Item>({
    load: (page) => records(at(drill.code.value), page),
    map,
    key,
    on: 'show',
    cue: 'plain',
    isShown: () => tab.value === '列表',
  })

  // Whatever was chosen within the former region, such as a grid, would leave the other one without its records.
  const within = Object.fromEntries((region.empties ?? []).map((field) => [field, '']))
  watch(drill.code, () => change(within), { flush: 'sync' })
  watch(drill.code, list.restart)
  // Figures that have come by themselves, after some minutes, bring the records that they count.
  watch(drill.reading.data, () => void (drill.reading.state.loading || list.reload()), { flush: 'sync' })

  /** Asks for both again under other conditions. */
  const restart = () => Promise.all([drill.reload(), list.restart()])
  return {
    criteria,
    conditions,
    word,
    name,
    tab,
    drill,
    list,
    search(text: string) {
      change({ [word]: compact(text) })
      return restart()
    },
    changePeriod(chosen: Period) {
      setPeriod(chosen)
      return restart()
    },
    /** The query behind a figure, for the page that the figure opens. */
    behind(row: Row): Query & { currentLevel?: 'YES' } {
      const gridRow = row.region.length !== 12 && criteria.find(({ field }) => field === gridField)
      if (gridRow)
        return {
          ...at(drill.code.value),
          ...(region.name && { [region.name]: '' }),
          [gridRow.field]: row.region,
          [gridRow.name!]: name(row),
        }
      const isOwnLevel = row.levelType === 'currentLevel'
      return {
        ...at(row.region),
        ...(region.name && { [region.name]: (name(row) ?? '') + (isOwnLevel ? '(本级)' : '') }),
        ...(isOwnLevel && { currentLevel: 'YES' }),
      }
    },
  }
}

export type RegionQueryState<Query extends object, Row extends RegionRow, Item extends object> = ReturnType<
  typeof useRegionQuery<Query, Row, Item>
>
