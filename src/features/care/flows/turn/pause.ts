import dayjs from 'dayjs'
import { dateChange, dateDiff } from '@/ui/dates'
import { levelApi } from '../../api'

/** Between two adjustments of a person lie more than so many days. */
const PAUSE = 90

/** Says when a person can be adjusted again, if that is not now. What cannot be read keeps nobody from applying. */
export async function pauseOf(bizId: string) {
  const done = await levelApi
    .adjustApplyList({ bizId, status: 0, sorts: '-createdDate', page: 1, limit: 1 })
    .catch(() => undefined)
  const last = done?.code === 0 ? done.data.content[0]?.lastTurnTime : undefined
  if (!last || dateDiff(last, dayjs().format('YYYY-MM-DD')) > PAUSE) return ''
  return `最近一次调整时间是${last}，下一次调整时间是${dateChange(last, '+', PAUSE, true)}后`
}
