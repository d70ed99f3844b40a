import dayjs from 'dayjs'
import { dataOf, type PagedReply, type ReplyEnvelope } from '@/backend/envelope'
import type { DayCount } from '../grid-levels/records'

type Found<Row = unknown> = Promise<ReplyEnvelope<PagedReply<Row>>>

/** Asks what had been pushed in all until yesterday or today, the newest first. */
export const sinceYesterday = (regionCode: string) => ({
  page: 1,
  regionCode,
  statDateS: dayjs().subtract(1, 'day').format('YYYY-MM-DD'),
  statDateE: dayjs().format('YYYY-MM-DD'),
  sorts: '-statDate',
})

/** How much the nightly comparison of all records has pushed: what waits, what today added, what was taken in. */
export async function countPushed(asked: { all: Found; open: Found; taken: Found; days: Found<DayCount> }) {
  const [all, open, taken, days] = await Promise.all([asked.all, asked.open, asked.taken, dataOf(asked.days)])
  const failed = [all, open, taken].find(({ code }) => code !== 0)
  if (failed) return { ...failed, data: undefined }
  const before = days?.content?.[0]?.allCount
  return {
    ...all,
    data: {
      open: open.data.totalElements,
      today: before === undefined ? '–' : Math.max(0, all.data.totalElements - before),
      taken: taken.data.totalElements,
    },
  }
}
export type Pushed = Record<'open' | 'today' | 'taken', number | string>
