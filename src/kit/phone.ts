/** Opens the phone's dialler with a number; the user makes the call. */
export function makePhoneCall(number: string) {
  location.href = `tel:${number.replace(/[^\d+*#]/g, '')}`
}
