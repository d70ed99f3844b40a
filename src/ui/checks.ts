/** An 18-character identity number with a possible date of birth. */
export const isIdCard = (text = '') =>
  /^[1-9]\d{5}(18|19|20)\d{2}(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dX]$/i.test(text)

/** A mobile number of the mainland. */
export const isMobile = (text = '') => /^1[3-9]\d{9}$/.test(text)
