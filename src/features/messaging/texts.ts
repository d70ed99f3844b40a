import dayjs from 'dayjs'
import 'dayjs/locale/zh-cn'
import calendar from 'dayjs/plugin/calendar'
import relativeTime from 'dayjs/plugin/relativeTime'
import { ref } from 'vue'
import { today } from '@/kit/today'

dayjs.extend(calendar)
dayjs.extend(relativeTime)

const presentMinute = () => Math.floor(Date.now() / 60_000)
const minute = ref(presentMinute())
setInterval(() => (minute.value = presentMinute()), 10_000)

/** "5 分钟前", which grows older on the screen. */
function ago(time: number) {
  void minute.value
  return dayjs(time).locale('zh-cn').fromNow()
}

const days = {
  sameDay: '[今天] HH:mm',
  lastDay: '[昨天] HH:mm',
  nextDay: '[明天] HH:mm',
  nextWeek: 'dddd HH:mm',
  lastWeek: 'YYYY-MM-DD',
  sameElse: 'YYYY-MM-DD',
}

/** "刚刚", "今天 09:05", "昨天 18:30" or the date. */
export function formatMoment(time: number) {
  // The server's clock may be a little ahead.
  return /秒|分钟内/.test(ago(time)) ? '刚刚' : dayjs(time).locale('zh-cn').calendar(today(), days)
}

/** The same, with "5 分钟前" for what happened within the hour. */
export function formatConversionTime(time: number) {
  const told = ago(time)
  return /\d 分钟前/.test(told) ? told : formatMoment(time)
}

const units = [
  ['秒', 60],
  ['分钟', 60],
  ['小时', 24],
  ['天', Infinity],
] as const

/** "1小时30分钟". A unit is divided only when there is more than one of the next: 60 seconds stay "60秒". */
export function sec2Time(seconds: number) {
  let rest = Math.floor(seconds)
  let text = ''
  for (const [unit, size] of units) {
    const own = rest > size ? rest % size : rest
    if (own) text = `${own}${unit}${text}`
    rest = rest > size ? Math.floor(rest / size) : 0
  }
  return text
}

const twoDigits = (count: number) => String(Math.floor(count)).padStart(2, '0')

/** "01:15" */
export const secFormat = (seconds: number) => `${twoDigits(seconds / 60)}:${twoDigits(seconds % 60)}`

/** "1.50 KB", with three digits that count. */
export function bytesToSize(bytes: number) {
  if (!bytes) return '0 B'
  const power = Math.floor(Math.log(bytes) / Math.log(1024))
  const value = bytes / 1024 ** power
  const unit = ['B', 'KB', 'MB', 'GB', 'TB', 'PB', 'EB', 'ZB', 'YB'][power]
  return `${value < 1000 ? value.toPrecision(3) : Math.round(value)} ${unit}`
}
