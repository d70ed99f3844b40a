import dayjs from 'dayjs'
import { checkDigit } from './idCard'

/** An 18-character identity number with a possible date of birth. */
export function isIdCard(text = '') {
  const [, born] = /^[1-9]\d{5}((?:18|19|20)\d{6})\d{3}[\dX]$/i.exec(text) ?? []
  return Boolean(born) && dayjs(born).format('YYYYMMDD') === born
}

/** What may be wrong with an identity number: its last character proves the others, and no swapped digits get past it. */
export function doubtOf(idCard: string) {
  if (!isIdCard(idCard)) return ''
  return checkDigit(idCard) === idCard[17]!.toUpperCase() ? '' : '身份证号可能输错了，请核对'
}

/** What is wrong with a text that is longer than it may be. Nothing of it is cut: its end may be what matters. */
export const tooLong = (text = '', most = Infinity) =>
  lengthOf(text) > most ? `最多${most}字，已写${lengthOf(text)}字` : undefined
export const lengthOf = (text: string) => [...text].length

/**
 * What somebody searches for: a voice keyboard ends a name with a full stop, and printed lists set the characters of a
 * short one apart.
 */
export function soughtIn(text: string) {
  const sought = text.replace(/[\s。，！？]+$/, '').trim()
  return /^\p{Script=Han}(\s+\p{Script=Han})+$/u.test(sought) ? sought.replace(/\s/g, '') : sought
}

/** A mobile number of the mainland. */
export const isMobile = (text = '') => /^1[3-9]\d{9}$/.test(text)

/** Copied texts have blanks, invisible marks and wide digits in them, spoken ones end with a full stop. */
export const plain = (text: string) => text.normalize('NFKC').replace(/[\s\p{Cf}。]/gu, '')

/** An identity number as it is stored, however it was typed or copied. */
export const identityNumber = (text: string) => plain(text).toUpperCase()

/**
 * A mobile or identity number as it is stored, however it was typed or copied. Any other text stays, but for what nobody
 * sees: there may be several numbers in it, or words. A field that takes several is formatted when it is left, since a
 * blank may begin the next number.
 */
export function compact(text: string) {
  const number = identityNumber(text)
  const mobile = number.replace(/-/g, '').replace(/^(\+|00)?86(?=1\d{10}$)/, '')
  return isMobile(mobile) ? mobile : isIdCard(number) ? number : text.replace(/\p{Cf}/gu, '')
}
