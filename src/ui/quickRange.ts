import dayjs, { type Dayjs } from 'dayjs'

/** The first and the last moment of some whole days, as texts; an empty one is no bound. */
export interface Period {
  from: string
  to: string
}

/** The last moment of a day, nothing for none. */
export const endOfDay = (day: string) => day && `${day.slice(0, 10)} 23:59:59`

/** Takes days or moments. */
export const wholeDays = ({ from, to }: Period): Period => ({
  from: from && `${from.slice(0, 10)} 00:00:00`,
  to: endOfDay(to),
})

export const quickRanges = ['当日', '昨日', '本周', '上周', '本月', '上月'] as const

/** Weeks run from Monday to Sunday; this month ends today. */
export function quickRange(range: (typeof quickRanges)[number], today = dayjs()) {
  const monday = today.subtract((today.day() + 6) % 7, 'day')
  const lastMonth = today.subtract(1, 'month')
  const days: Record<typeof range, [Dayjs, Dayjs]> = {
    当日: [today, today],
    昨日: [today.subtract(1, 'day'), today.subtract(1, 'day')],
    本周: [monday, monday.add(6, 'day')],
    上周: [monday.subtract(7, 'day'), monday.subtract(1, 'day')],
    本月: [today.startOf('month'), today],
    上月: [lastMonth.startOf('month'), lastMonth.endOf('month')],
  }
  const [from, to] = days[range]
  return wholeDays({ from: from.format('YYYY-MM-DD'), to: to.format('YYYY-MM-DD') })
}

/** Records begin in 2022, and none is later than today. */
export const periodText = ({ from, to }: Period) =>
  `${from.slice(0, 10) || '2022-01-01'} — ${to.slice(0, 10) || dayjs().format('YYYY-MM-DD')}`
