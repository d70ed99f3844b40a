import { reactive, shallowRef } from 'vue'
import { failureText, type ReplyEnvelope } from '@/backend/envelope'
import { onShow } from '@/kit/pages'
import { newestOnly } from '@/kit/turns'

/**
 * What a page reads from a backend to show it, once, on every show, or when it is told to; `<Reading>` draws it.
 * Only the newest request may write, and a failed one leaves nothing that answers another question.
 */
export function useReading<Data>(
  load: () => Promise<ReplyEnvelope<Data>>,
  { on = 'first' }: { on?: 'first' | 'show' | 'call' } = {},
) {
  const data = shallowRef<Data>()
  const state = reactive({ loading: true, failure: '' })
  const takeTurn = newestOnly()

  async function read(isAgain: boolean) {
    const isNewest = takeTurn()
    state.loading = true
    const { code, desc, ...reply } = await load()
      .then((reply) => (reply.code === 0 ? reply : { ...reply, data: undefined }))
      .catch((error: unknown) => ({
        code: -1,
        desc: failureText(error, { reads: true }),
        data: isAgain ? data.value : undefined,
      }))
    if (!isNewest()) return
    data.value = reply.data
    Object.assign(state, { loading: false, failure: code === 0 ? '' : desc || '加载失败' })
  }
  const reload = () => read(false)
  /** Asks the same again: what stands there stays as long as no answer comes. */
  const refresh = () => read(true)

  if (on === 'show') onShow(refresh)
  else if (on === 'first') void reload()
  return { data, state, reload, refresh }
}

export type ReadingState<Data> = ReturnType<typeof useReading<Data>>
