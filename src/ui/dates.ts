import dayjs from 'dayjs'

// Dates are texts in China's time: "YYYY-MM-DD" or "YYYY-MM-DD HH:mm:ss".
// From one that cannot be read comes NaN, so that every comparison with a limit fails.

/** Moves a date by a number of days; `dateOnly` leaves the time away. */
export function dateChange(date: string, direction: '+' | '-', days: number, dateOnly: boolean) {
  const moved = dayjs(date).add(direction === '+' ? days : -days, 'day')
  return moved.isValid() ? moved.format(dateOnly ? 'YYYY-MM-DD' : 'YYYY-MM-DD HH:mm:ss') : ''
}

/** Whole days between two dates, whichever comes first. */
export const dateDiff = (one: string, other: string) =>
  Math.abs(dayjs(one).startOf('day').diff(dayjs(other).startOf('day'), 'day'))

/** Whole minutes from the first moment to the second, 0 when the first is later. */
export const compareTimeMin = (from: string, to: string) =>
  from > to ? 0 : Math.abs(dayjs(to).diff(dayjs(from), 'minute'))

/** Milliseconds by which the first moment is later than the second, 0 when one is missing. */
export const compareTimeDiff = (one?: string, other?: string) =>
  one && other ? dayjs(one).diff(dayjs(other)) : 0

/** Days from the first moment to the second with their fraction: 1 for the same moment, 0 when the first is later. */
export function getDaysBetween(from: string, to: string) {
  const days = dayjs(to).diff(dayjs(from), 'day', true)
  return days < 0 ? 0 : days === 0 ? 1 : days
}

/** This year less the year of a date like "1990-5-20" or "1990/5/20"; nothing for a text of another form. */
export function getAge(date: string) {
  const parts = /^(\d{1,4})([-/])(\d{1,2})\2(\d{1,2})$/.exec(date)
  if (!parts) return undefined
  const [year, month, day] = [Number(parts[1]), Number(parts[3]), Number(parts[4])]
  const read = new Date(0)
  read.setFullYear(year, month - 1, day)
  if (read.getMonth() !== month - 1 || read.getDate() !== day) return '输入的日期格式错误！'
  return dayjs().year() - year
}

/** How long ago something was: "5分钟前", and after a week the day. */
export function timeAgo(time: string, now = dayjs()) {
  const minutes = now.diff(time, 'minute')
  if (Number.isNaN(minutes)) return ''
  if (minutes < 1) return '刚刚'
  if (minutes < 60) return `${minutes}分钟前`
  const hours = Math.floor(minutes / 60)
  if (hours < 24) return `${hours}小时前`
  return hours < 24 * 7 ? `${Math.floor(hours / 24)}天前` : dayjs(time).format('YYYY年MM月DD日')
}
