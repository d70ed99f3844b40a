import dayjs from 'dayjs'
import type { EffectEvaluateRecord } from '../../records'

export const ratings = [
  { value: 'GOOD', text: '好' },
  { value: 'MEDIUM', text: '中' },
  { value: 'POOR', text: '差' },
] as const

export interface Month extends EffectEvaluateRecord {
  /** Still to be rated. */
  open: boolean
}

/** What was rated, and the months that can be rated now: this one, and in its first ten days the one before. */
export function monthsOf(records: EffectEvaluateRecord[], now = dayjs()): Month[] {
  const months = [now.subtract(1, 'month'), now].map((month) => month.format('YYYY-MM'))
  const open = (now.date() <= 10 ? months : months.slice(1)).filter((ym) =>
    records.every((record) => record.ym !== ym),
  )
  return [
    ...records.map((record) => ({ ...record, open: false })),
    ...open.map((ym): Month => ({ ym, evaluationCode: '', open: true })),
  ].sort((one, other) => one.ym.localeCompare(other.ym))
}
