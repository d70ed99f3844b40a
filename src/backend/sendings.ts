import { uuid } from '@/kit/device'
import { currentPost } from './session'

/** What a form has on its way, through all its tries, until somebody has heard of it. */
export interface Sending {
  /** A second try repeats it, by which the backend knows what it has stored already. */
  key: string
  /** When it was first tried. */
  time: number
  /** How its forms stood when it went out, by their names: as long as they stand so, it is said again word by word. */
  said?: Record<string, Record<string, string>>
  /** What went out then. */
  requests?: Sent[]
  /** The phone had a signal when it went out. */
  mayBeStored?: boolean
  /** The button that sent it, where a page has several. */
  action?: string | undefined
  /** What went out so far, the newest last, where several forms tell of one thing. */
  told?: string[]
  /** What was written into its forms, try by try: a record that says so was not changed by somebody else. */
  tries?: Record<string, string>[]
}
export interface Sent {
  url: string
  body: string
}
export const newSending = (): Sending => ({ key: uuid(), time: Date.now() })

/** Backends know a key for a day. */
export const DAY = 86_400_000

/** The header that tells one sending from another. */
export const SENDING = 'X-Sending'

/** One try of a sending. */
export interface Try {
  /** The text that goes out for a request, and the key of both. */
  outgoing: (url: string, body: string) => { body: string; key: string }
  heardOf?: (key: string) => void
}

/** The key of one request. Each step of a sending has its own, and so has a text that was changed. */
export function keyOf({ key }: Sending, url: string, body: string) {
  const text = `${url} ${body}`
  let [one, other] = [1, 7]
  for (let index = 0; index < text.length; index++) {
    const code = text.charCodeAt(index)
    one = Math.imul(one ^ code, 2654435761)
    other = Math.imul(other ^ code, 1597334677)
  }
  return [key, text.length, one >>> 0, other >>> 0].join('-')
}

/** A try in which everything goes out as it is written now; `first` is the text by which all tries of a thing are known. */
export const tryOf = (sending: Sending, first?: string): Try => ({
  outgoing: (url, body) => ({ body, key: keyOf(sending, url, first ?? body) }),
})

const unheard = new Map<string, { key: string; seen: unknown }>()
/**
 * What goes out without a form: said again before anything was heard of it, it is a second try. Where each call turns
 * something round, `seen` is how it stood: whoever sees that an earlier try has arrived turns it back.
 */
export const loose = (seen?: unknown): Try => ({
  outgoing(url, body) {
    const text = [currentPost(), url, body].join(' ')
    const earlier = unheard.get(text)
    const key = earlier && earlier.seen === seen ? earlier.key : uuid()
    unheard.set(text, { key, seen })
    return { body, key }
  },
  heardOf(key) {
    for (const [text, known] of unheard) if (known.key === key) unheard.delete(text)
  },
})

let current: Try | undefined
export const currentTry = () => current ?? loose()

/** What `run` sends at once, before it waits for anything, is part of that try. */
export function asPartOf<Result>(one: Try, run: () => Result) {
  const before = current
  current = one
  try {
    return run()
  } finally {
    current = before
  }
}
