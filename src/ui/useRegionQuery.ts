import { ref, watch } from 'vue'
import type { PagedReply, ReplyEnvelope } from '@/backend/envelope'
import { usePagedList } from './usePagedList'
import { useRegionDrill, type RegionDrillOptions, type RegionRow } from './useRegionDrill'

interface Options<Row, Item> extends Omit<RegionDrillOptions<Row>, 'load'> {
  /** Asks for the figures of a region. */
  figures: (regionCode: string, word: string) => Promise<ReplyEnvelope<Row[]>>
  /** Asks for the records behind them. */
  records: (
    regionCode: string,
    word: string,
    page: { page: number; limit: number },
  ) => Promise<ReplyEnvelope<PagedReply<Item>>>
  map?: (item: Item) => Item
  /** What the search bar of the records starts with. */
  word?: string | undefined
  /** Opens with the records instead of the figures. */
  recordsFirst?: boolean
}

/** A precise query: figures by region and the records behind them under the same conditions. `<RegionQuery>` draws it. */
export function useRegionQuery<Row extends RegionRow, Item extends object>({
  figures,
  records,
  map = (item) => item,
  word: given = '',
  recordsFirst = false,
  ...options
}: Options<Row, Item>) {
  const tab = ref(recordsFirst ? '列表' : '概览')
  const word = ref(given)
  const drill = useRegionDrill<Row>({ ...options, load: (regionCode) => figures(regionCode, word.value) })
  const list = usePagedList<Item>({
    load: (page) => records(drill.code.value, word.value, page),
    map,
    cue: 'plain',
    isShown: () => tab.value === '列表',
  })

  watch(drill.code, list.restart)

  /** Asks for both again, for instance under another condition. */
  const restart = () => Promise.all([drill.reload(), list.restart()])
  return { tab, word, drill, list, restart }
}

export type RegionQueryState<Row extends RegionRow, Item extends object> = ReturnType<
  typeof useRegionQuery<Row, Item>
>
