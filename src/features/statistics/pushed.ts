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

/**
 * How much the nightly comparison of all records has pushed: what waits, what today added, what was taken in. A count
 * that can't be read hides no others.
 */
export async function countPushed(asked: { all: Found; open: Found; taken: Found; days: Found<DayCount> }) {
  const [all, open, taken, days] = await Promise.all([
    dataOf(asked.all),
    dataOf(asked.open),
    dataOf(asked.taken),
    dataOf(asked.days),
  ])
  if (!(all || open || taken)) return { ...(await asked.open), data: undefined }
  const before = days?.content?.[0]?.allCount
  return {
    code: 0,
    desc: '',
    data: {
      open: open?.totalElements ?? '–',
      today: !all || before === undefined ? '–' : Math.max(0, all.totalElements - before),
      taken: taken?.totalElements ?? '–',
    },
  }
}
export type Pushed = Record<'open' | 'today' | 'taken', number | string>
