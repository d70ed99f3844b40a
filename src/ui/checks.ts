import dayjs from 'dayjs'

/** An 18-character identity number with a possible date of birth. */
export function isIdCard(text = '') {
  const [, born] = /^[1-9]\d{5}((?:18|19|20)\d{6})\d{3}[\dX]$/i.exec(text) ?? []
  return Boolean(born) && dayjs(born).format('YYYYMMDD') === born
}

/** A mobile number of the mainland. */
export const isMobile = (text = '') => /^1[3-9]\d{9}$/.test(text)

/**
 * Formats a field for a number, which people paste with blanks in it: they go before its length counts. Without a limit
 * it is one for telephone numbers, which takes several of them, and words: it is formatted when it is left, since a blank
 * may begin the next number.
 */
export const compact = (most?: number) => (text: string) => {
  const number = text.replace(/\s/g, '')
  return most ? number.slice(0, most) : isMobile(number) ? number : text
}
