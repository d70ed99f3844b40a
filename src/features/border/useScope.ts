import dayjs from 'dayjs'
import { computed, ref, shallowRef } from 'vue'
import { dataOf, type ReplyEnvelope } from '@/backend/envelope'
import { onShow } from '@/kit/pages'
import { queryOf, type Criterion } from '@/ui/criteria'
import { periodFilter, regionFilter, scopeOf, type Scope } from './filters'
import type { FigureQuery } from './records'
import { ownRegion } from './regions'

type Ask<Data> = (query: FigureQuery) => Promise<ReplyEnvelope<Data>>

/** A figure of a region. */
export interface Total<Only extends object = object> {
  label: string
  /** Missing where it can't be read. */
  total: number | undefined
  unit?: string
  /** What today has brought, where that is known. */
  today?: number | undefined
  /** What narrows the records behind it, besides region and period. */
  only?: Only
}

function todayOf() {
  const today = dayjs().format('YYYY-MM-DD')
  return { startTime: `${today} 00:00:00`, endTime: `${today} 23:59:59` }
}

/** Region and period of a page of figures; by default it begins with all of the user's own region. */
export function useScope(given: Partial<Scope> = {}, period?: string) {
  const filters: Criterion<Scope>[] = [regionFilter, periodFilter(period)]
  const scope = shallowRef(queryOf(filters, scopeOf(given)))
  const now = ref('')
  onShow(() => {
    // Whoever comes back from the records finds figures that count the same.
    if (now.value) scope.value = { ...scope.value }
    now.value = dayjs().format('YYYY-MM-DD HH:mm')
  })

  const read =
    <Data>(ask: Ask<Data>) =>
    () => {
      const { regionCode, startTime, endTime } = scope.value
      return ask({ page: 1, limit: 10, regionCode, startTime, endTime })
    }
  /** What today has brought to the user's own region, whatever is chosen; nothing when that can't be read. */
  const readToday = <Data>(ask: Ask<Data>) => dataOf(ask(todayOf()))
  /** Which records a figure counts: those of the scope, or what today has brought. */
  const behind = (isToday = false): Scope => (isToday ? queryOf(filters, scopeOf(todayOf())) : scope.value)
  /** Whose the figures of today are, where the others are those of another region. */
  const todayNote = computed(() =>
    scope.value.regionCode === ownRegion().id ? '' : `当日新增为${ownRegion().name}的数据`,
  )
  return { filters, scope, now, read, readToday, behind, todayNote }
}

export type ScopeState = ReturnType<typeof useScope>
