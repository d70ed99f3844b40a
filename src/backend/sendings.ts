import { uuid } from '@/kit/device'

/** What a form has on its way, from the tap on its button until a backend has answered. */
export interface Sending {
  /** A second try repeats it, by which the backend knows what it has stored already. */
  key: string
  /** When it was first tried. */
  time: number
  /** What it began with, where one thing may go out in several forms: all of them have this one's key. */
  first?: string
  /** What was written into its forms, try by try: a record that says so was not changed by somebody else. */
  tries?: Record<string, string>[]
}
export const newSending = (): Sending => ({ key: uuid(), time: Date.now() })

/** Backends know a key for a day. */
export const DAY = 86_400_000

/** The header that tells one sending from another. */
export const SENDING = 'X-Sending'

let current: Sending | undefined
/** What goes out without a form: said again before anything was heard of, it is a second try. */
let loose = newSending()
export const currentSending = () => current ?? loose
export const heardOf = (sending: Sending) => void (sending === loose && (loose = newSending()))

/** What `run` sends at once, before it waits for anything, is part of the sending. */
export function asPartOf<Result>(sending: Sending, run: () => Result) {
  current = sending
  try {
    return run()
  } finally {
    current = undefined
  }
}

/** Forms write the moment into what they send, and where a picture lies on the phone: both differ in a second try. */
const timeless = (body: string, presents: number[]) =>
  body.replace(/"blob:[^"]*/g, '"').replace(/\d{4}-\d\d-\d\d \d\d:\d\d:\d\d/g, (text) => {
    const time = new Date(text.replace(' ', 'T')).getTime()
    return presents.some((present) => Math.abs(time - present) < 3_600_000) ? '' : text
  })

/** The key of one request. Each step of a sending has its own, and so has a text that was changed. */
export function keyOf(url: string, body: string, { key, time, first = body }: Sending) {
  const text = `${url} ${timeless(first, [Date.now(), time])}`
  let [one, other] = [1, 7]
  for (let index = 0; index < text.length; index++) {
    const code = text.charCodeAt(index)
    one = Math.imul(one ^ code, 2654435761)
    other = Math.imul(other ^ code, 1597334677)
  }
  return [key, text.length, one >>> 0, other >>> 0].join('-')
}
