/** Opens the phone's dialler with the first number of a text; the user makes the call, and adds an extension. */
export function makePhoneCall(text: string) {
  const number = /(\+\d+[\s-]*)?(1\d\d([\s-])\d{4}\3\d{4}|(0\d{2,3}[\s)-]+)?\d{7,})/.exec(text) ??
    /[\d+*#][\d\s()*#-]{2,}/.exec(text) ?? ['']
  location.href = `tel:${number[0].replace(/[^\d+*#]/g, '')}`
}
