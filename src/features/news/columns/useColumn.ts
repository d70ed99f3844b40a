import { computed, onActivated, onDeactivated, ref, watch } from 'vue'
import { foreground } from '@/kit/foreground'
import { storage } from '@/kit/storage'
import { usePagedList, type PagedListOptions } from '@/ui/usePagedList'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** What stood in the columns of the news tab the last time, by their names. */
    zfdt: object[]
    gzdt: object[]
    zcgg: object[]
    zxgz: object[]
  }
}
export type ColumnKey = 'zfdt' | 'gzdt' | 'zcgg' | 'zxgz'

/** Rows that are kept for the next start. */
const KEPT = 12

/**
 * A column of the news tab. What was there the last time stands there at once, until the new has come; it is asked for
 * again only when the app was away, or after a search.
 */
export function useColumn<Row extends object>(
  key: ColumnKey,
  load: (asked: {
    page: number
    limit: number
    word: string
  }) => ReturnType<PagedListOptions<Row, Row>['load']>,
  map?: (row: Row) => Row,
) {
  const word = ref('')
  const kept = ((storage.get(key) ?? []) as Row[]).map((row) => map?.(row) ?? row)
  const list = usePagedList<Row>({
    load: (asked) => load({ ...asked, word: word.value }),
    limit: 6,
    cue: kept.length ? 'plain' : 'mask',
    ...(map && { map }),
  })
  /** Stands there as long as nothing newer is known. */
  const before = computed(() =>
    word.value || list.rows.value.length || (list.state.loaded && !list.state.failed) ? [] : kept,
  )
  watch(list.rows, (rows) => {
    if (rows.length && !word.value) storage.set(key, rows.slice(0, KEPT))
  })

  let isShown = true
  let isOld = false
  function refresh() {
    if (isOld) void list.reload()
    isOld = false
  }
  watch(foreground, (shown) => {
    if (!shown) isOld = true
    else if (isShown) refresh()
  })
  onActivated(() => {
    isShown = true
    refresh()
  })
  onDeactivated(() => {
    isShown = false
    isOld ||= Boolean(word.value)
    word.value = ''
  })

  /** What it shows has changed elsewhere. */
  function renew() {
    isOld = true
    if (isShown) refresh()
  }

  return { word, list, before, renew }
}
