import { reactive, shallowRef } from 'vue'
import { asReply, failureText, misses, type ReplyEnvelope } from '@/backend/envelope'
import { onShow, onSignal, usePage } from '@/kit/pages'
import { newestOnly } from '@/kit/turns'
import { isWriting } from './openForms'

/** Milliseconds after which figures and progress may be others. */
const OLD = 300_000
/** A page looks by itself whether something has changed: nothing that is read for that shows. */
let isQuiet = false

/** What a page makes up itself is there as it is: only a backend's reply tells a number as its `code`. */
function replyOf<Data>(found: ReplyEnvelope<Data> | Data): ReplyEnvelope<Data> {
  const isReply = typeof (found as Partial<ReplyEnvelope> | null)?.code === 'number'
  return isReply ? (found as ReplyEnvelope<Data>) : asReply(found as Data)
}

/**
 * What a page reads to show it, once, on every show, or when it is told to; `<Reading>` draws it. `load` answers with a
 * backend's reply, or with what the page has made of several. Only the newest request may write, and a failed one leaves
 * nothing that answers another question. Whoever comes back after some minutes reads what is true by then.
 */
export function useReading<Data>(
  load: () => Promise<ReplyEnvelope<Data> | Data>,
  { on = 'first' }: { on?: 'first' | 'show' | 'call' } = {},
) {
  const data = shallowRef<Data>()
  const state = reactive({
    loading: true,
    /** What stands there answers the question that is asked again. */
    isAgain: false,
    failure: '',
  })
  const takeTurn = newestOnly()
  let readAt = 0

  async function read(isAgain: boolean) {
    const isNewest = takeTurn()
    Object.assign(state, { loading: true, isAgain })
    const { code, desc, ...reply } = await load()
      .then(replyOf)
      .then((reply) => (reply.code === 0 ? reply : { ...reply, data: undefined }))
      .catch((error: unknown) => ({
        code: -1,
        desc: failureText(error, { reads: true }),
        data: isAgain ? data.value : undefined,
      }))
    if (!isNewest()) return
    data.value = reply.data
    readAt = Date.now()
    Object.assign(state, { loading: false, failure: code === 0 ? '' : desc || '加载失败' })
  }

  /** Nobody has asked for this: what stands there gives way to nothing but news that are complete. */
  async function look() {
    const isNewest = takeTurn()
    const before = misses()
    const wasQuiet = isQuiet
    isQuiet = true
    const reply = load().then(replyOf, () => undefined)
    isQuiet = wasQuiet
    const found = await reply
    if (found?.code !== 0 || misses() !== before || !isNewest()) return
    readAt = Date.now()
    if (JSON.stringify(found.data) !== JSON.stringify(data.value)) data.value = found.data
  }

  const ask = (isAgain: boolean) => (isQuiet && data.value !== undefined ? look() : read(isAgain))
  const reload = () => ask(false)
  /** Asks the same again: what stands there stays as long as no answer comes. */
  const refresh = () => ask(true)
  /** On every show from now on, unless the user is in the middle of something, what has grown old is read again. */
  function keepFresh() {
    const { page } = usePage()
    function lookAgain() {
      const isOld = data.value !== undefined && Date.now() - readAt > OLD
      if (isOld && !state.loading && !page.masks.length && !isWriting(page)) void look()
    }
    onShow(lookAgain)
    onSignal(lookAgain)
  }

  // First, so that `keepFresh` finds it on its way and doesn't ask as well.
  if (on !== 'call') onSignal(() => state.failure && !state.loading && refresh())
  if (on === 'show') onShow(refresh)
  else if (on === 'first') {
    void reload()
    keepFresh()
  }
  return { data, state, reload, refresh, keepFresh }
}

export type ReadingState<Data> = ReturnType<typeof useReading<Data>>
