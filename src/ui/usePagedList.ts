import { computed, onMounted, reactive, shallowRef } from 'vue'
import { failureText, type PagedReply, type PageQuery, type ReplyEnvelope } from '@/backend/envelope'
import { onReachBottom, onShow, onSignal, outlast, usePage } from '@/kit/pages'
import { newestOnly } from '@/kit/turns'

/** Milliseconds after which whoever has come back to his list goes on with the rows that stand there. */
const PATIENCE = 5000

export interface PagedListOptions<Row, Shown> {
  /** Asks for a page; filters are whatever the page reads here. `undefined`: there is nothing to ask for yet. */
  load: (page: PageQuery) => Promise<ReplyEnvelope<PagedReply<Row> | Row[]>> | undefined
  /** What the list shows of a row. */
  map?: (row: Row) => Shown
  /** Rows with the same key are the same row. */
  key?: (row: Shown) => string | number
  /** Rows of a page. */
  limit?: number
  /** Load on every show of the page, or only once. */
  on?: 'first' | 'show'
  /** While loading: a mask over the page, or a line in the list. */
  cue?: 'mask' | 'plain'
  /** A refusal shows the server's text, the given one, or nothing. */
  refusal?: 'toast' | 'silent' | { text: string }
  /** Whether reaching the bottom counts, for a list that shares its page with other tabs. */
  isShown?: () => boolean
}

/** A list that loads page by page; `<PagedList :list>` draws it. */
export function usePagedList<Row extends object, Shown extends object = Row>(
  given: PagedListOptions<Row, Shown>,
) {
  const options = {
    map: (row: Row) => row as unknown as Shown,
    key: (row: Shown) => (row as { id: string }).id,
    limit: 10,
    on: 'first',
    cue: 'mask',
    refusal: 'toast',
    isShown: () => true,
    ...given,
  } as const
  const { loading, toast, page } = usePage()

  const rows = shallowRef<Shown[]>([])
  const state = reactive({
    loading: false,
    /** On a silent line, where the mask has given way. */
    isLate: false,
    loaded: false,
    failed: false,
    ended: false,
    /** How many rows there are in all, once that is known. */
    total: '–' as number | '–',
  })
  /** How many rows were asked for so far, in whole pages. */
  let reached: number = outlast(page, 'reached', () => reached) ?? 0
  let latest: PageQuery = { page: 1, limit: options.limit }
  const takeTurn = newestOnly()
  /** On the next page it would seem to speak of that one. */
  const tell = (text: string) => page.shown && toast(text)

  /** Rows that did not change stay the same objects, so that only new ones are drawn. */
  function merge(next: Shown[]) {
    const known = new Map(rows.value.map((row) => [options.key(row), row]))
    return next.map((row) => {
      const old = known.get(options.key(row))
      return old && JSON.stringify(old) === JSON.stringify(row) ? old : row
    })
  }

  /**
   * Takes in a page, unless it leaves out some rows: where others have gone from the list since it was read, the next
   * ones have moved up.
   */
  function accept(data: PagedReply<Row> | Row[], asked: PageQuery) {
    const content = (Array.isArray(data) ? data : (data?.content ?? [])).map(options.map)
    const { totalPages: pages, totalElements: total } = Array.isArray(data) || !data ? {} : data
    const shown = new Set(rows.value.map(options.key))
    const added = content.filter((row) => !shown.has(options.key(row)))
    const hasMoved = total !== undefined && total !== state.total && added.length === content.length
    if (asked.page > 1 && hasMoved) return false
    rows.value = asked.page === 1 ? merge(content) : [...rows.value, ...added]
    state.total = total ?? rows.value.length
    state.ended = pages === undefined ? content.length < asked.limit : asked.page >= pages
    reached = asked.page * asked.limit
    return true
  }

  /** Only the newest request may write. */
  async function ask(asked: PageQuery): Promise<void> {
    const isNewest = takeTurn()
    latest = asked
    const reply = options.load(asked)
    Object.assign(state, { loading: Boolean(reply), isLate: false })
    if (!reply) return
    const release = options.cue === 'mask' ? loading() : undefined
    const giveWay = () => {
      release?.()
      state.isLate ||= isNewest()
    }
    const patience = rows.value.length ? setTimeout(giveWay, PATIENCE) : undefined
    try {
      const { code, desc, data } = await reply
      if (!isNewest()) return
      if (code === 0 && !accept(data, asked)) return await ask({ page: 1, limit: reached + asked.limit })
      state.failed = code !== 0
      if (code === 0) return
      if (options.refusal !== 'silent') tell(options.refusal === 'toast' ? desc : options.refusal.text)
    } catch (error) {
      if (!isNewest()) return
      state.failed = true
      tell(failureText(error, { reads: true }))
    } finally {
      clearTimeout(patience)
      release?.()
      if (isNewest()) Object.assign(state, { loading: false, loaded: true })
    }
  }

  /** Loads afresh as many rows as there are and keeps them until the new ones are there. */
  const reload = () => ask({ page: 1, limit: Math.max(reached, options.limit) })

  /** Empties the list and loads afresh, for a new search or filter. */
  function restart() {
    rows.value = []
    // A tab that is there again asks for this before the first rows have come.
    if (state.loaded) reached = 0
    Object.assign(state, { loaded: false, failed: false, ended: false, total: '–' })
    return reload()
  }

  async function more() {
    if (state.loading || !state.loaded || state.ended || !rows.value.length) return
    await ask({ page: reached / options.limit + 1, limit: options.limit })
  }

  if (options.on === 'show') onShow(reload)
  else onMounted(reload)
  onSignal(() => state.failed && !state.loading && ask(latest))
  // After a failure the list offers another try, and does not go on trying by itself.
  onReachBottom(() => options.isShown() && !state.failed && more())

  return {
    rows,
    state,
    key: options.key,
    cue: options.cue,
    isEmpty: computed(() => state.loaded && !state.loading && !rows.value.length),
    reload,
    restart,
    more,
    /** Asks once more for what did not come. */
    retry: () => ask(latest),
  }
}

export type PagedListState<Row extends object> = ReturnType<typeof usePagedList<never, Row>>
