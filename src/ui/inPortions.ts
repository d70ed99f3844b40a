import { asReply, type PagedReply, type PageQuery, type ReplyEnvelope } from '@/backend/envelope'
import { newestOnly } from '@/kit/turns'
import type { PagedListOptions } from './usePagedList'

/**
 * Options of `usePagedList` for a list that arrives whole: it is asked for once
 * and drawn as the user reaches its rows, so that a thousand of them open as fast as ten.
 */
export function inPortions<Row extends object>(ask: () => Promise<ReplyEnvelope<Row[]>> | undefined) {
  let whole: Row[] = []
  const takeTurn = newestOnly()

  function read() {
    const asked = ask()
    if (!asked) return undefined
    const isNewest = takeTurn()
    return asked.then((reply) => {
      if (isNewest() && reply.code === 0) whole = reply.data ?? []
      return reply
    })
  }

  function load({ page, limit }: PageQuery) {
    const asked = page === 1 ? read() : Promise.resolve(asReply(whole))
    return asked?.then(({ code, desc, data }): ReplyEnvelope<PagedReply<Row>> => {
      const rows = data ?? []
      const content = rows.slice((page - 1) * limit, page * limit)
      const totalPages = Math.ceil(rows.length / limit)
      return { code, desc, data: { content, totalElements: rows.length, totalPages } }
    })
  }

  return { load, limit: 50 } satisfies Partial<PagedListOptions<Row, Row>>
}
