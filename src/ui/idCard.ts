import dayjs from 'dayjs'

/** What an identity number of 18 characters tells: 1 the birth date, 2 the sex, 3 the age in whole years. */
export function IdCard(number: string, kind: 1 | 2): string
export function IdCard(number: string, kind: 3): number
export function IdCard(number: string, kind: 1 | 2 | 3) {
  const [year, month, day] = [number.slice(6, 10), number.slice(10, 12), number.slice(12, 14)]
  if (kind === 1) return `${year}-${month}-${day}`
  if (kind === 2) return Number(number[16]) % 2 === 1 ? '男' : '女'
  const today = dayjs()
  const isDue = (today.month() + 1) * 100 + today.date() >= Number(month + day)
  return today.year() - Number(year) - (isDue ? 0 : 1)
}

const weights = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2]

/** The last character of an identity number proves the other seventeen. */
export const checkDigit = (digits: string) =>
  '10X98765432'[weights.reduce((sum, weight, index) => sum + weight * Number(digits[index]), 0) % 11]!
