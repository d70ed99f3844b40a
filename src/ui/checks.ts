/** An 18-character identity number with a possible date of birth. */
export const isIdCard = (text = '') =>
  /^[1-9]\d{5}(18|19|20)\d{2}(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dX]$/i.test(text)

/** A mobile number of the mainland. */
export const isMobile = (text = '') => /^1[3-9]\d{9}$/.test(text)

/** Formats a field for a number, which people paste with blanks in it: they go before its length counts. */
export const compact =
  (most = 20) =>
  (text: string) =>
    text.replace(/\s/g, '').slice(0, most)
