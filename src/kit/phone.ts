/** Numbers with what people put between their digits: of a mobile phone, of a place or a service, or any other long one. */
const long = /(\+\d+-*)?(\b(1[3-9]\d-*\d{4}-*\d{4}|(0\d{2,3}|400)-*\d{3,4}-*\d{4})(?!\d)|\d{7,})/
const short = /[\d+*#][\d*#-]{2,}/

/** Opens the phone's dialler with the first number of a text; the user makes the call, and adds an extension. */
export function makePhoneCall(text: string) {
  const plain = text.replace(/[！-～]/g, (wide) => wide.normalize('NFKC')).replace(/[\s().‐-―−]/g, '-')
  const [number] = long.exec(plain) ?? short.exec(plain) ?? ['']
  location.href = `tel:${number.replaceAll('-', '')}`
}
