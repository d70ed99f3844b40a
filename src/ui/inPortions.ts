import type { PagedReply, ReplyEnvelope } from '@/backend/envelope'
import type { PagedListOptions } from './usePagedList'

/**
 * Options of `usePagedList` for a list that arrives whole: it is asked for once
 * and drawn as the user reaches its rows, so that a thousand of them open as fast as ten.
 */
export function inPortions<Row extends object>(ask: () => Promise<ReplyEnvelope<Row[]>>) {
  let whole: Row[] = []
  let newest = 0

  async function read() {
    const turn = ++newest
    const reply = await ask()
    if (turn === newest && reply.code === 0) whole = reply.data ?? []
    return reply
  }

  async function load(asked: { page: number; limit: number }): Promise<ReplyEnvelope<PagedReply<Row>>> {
    const { page, limit } = asked
    const { code, desc, data } = page === 1 ? await read() : { code: 0, desc: '', data: whole }
    const rows = data ?? []
    const content = rows.slice((page - 1) * limit, page * limit)
    const totalPages = Math.ceil(rows.length / limit)
    return { code, desc, data: { content, totalElements: rows.length, totalPages } }
  }

  return { load, limit: 50, more: 'append' } satisfies Partial<PagedListOptions<Row, Row>>
}
