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

  async function reload() {
    const isNewest = takeTurn()
    state.loading = true
    const reply = await load().catch((error) => ({
      code: -1,
      desc: failureText(error, { reads: true }),
      data: undefined,
    }))
    if (!isNewest()) return
    data.value = reply.code === 0 ? reply.data : undefined
    Object.assign(state, { loading: false, failure: reply.code === 0 ? '' : reply.desc || '加载失败' })
  }

  if (on === 'show') onShow(reload)
  else if (on === 'first') void reload()
  return { data, state, reload }
}

export type ReadingState<Data> = ReturnType<typeof useReading<Data>>
