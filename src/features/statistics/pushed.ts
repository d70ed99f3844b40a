import dayjs from 'dayjs'
import type { PagedReply, ReplyEnvelope } from '@/backend/envelope'
import type { DayCount } from './records'

/** What the nightly comparison had pushed in all until yesterday or today, the newest first. */
export const sinceYesterday = (regionCode: string) => ({
  page: 1,
  regionCode,
  statDateS: dayjs().subtract(1, 'day').format('YYYY-MM-DD'),
  statDateE: dayjs().format('YYYY-MM-DD'),
  sorts: '-statDate',
})
export const addedToday = (total: number, { data }: ReplyEnvelope<PagedReply<DayCount>>) =>
  data?.content[0] && Math.max(0, total - data.content[0].allCount)
