import { uuid } from '@/kit/device'
import { storage } from '@/kit/storage'

/** What a form has on its way, from the tap on its button until a backend has answered. */
export interface Sending {
  /** A second try repeats it, by which the backend knows what it has stored already. */
  key: string
  /** When it was first tried. */
  time: number
  /** What the phone had found out by then about the place where it is, as it stands in what is sent. */
  found: string[]
  /** What it began with, where that has to be heard of before more can follow. */
  first?: string
}

declare module '@/kit/storage' {
  interface StorageKeys {
    /** What was sent and not heard of again, also before a reload, by the ids of the pages. */
    unheard: Record<number, Sending>
  }
}

/** Backends know a key for a day. */
export const DAY = 86_400_000

const isKnown = ({ time }: Sending) => Date.now() - time < DAY
const all = () => storage.get('unheard') ?? {}
export function sendingFrom(page: number) {
  const sending = all()[page]
  return sending && isKnown(sending) ? sending : undefined
}

/** All pages that wait to hear of what this one has on its way. */
export const waitingWith = (page: number) =>
  Object.entries(all())
    .filter(([, { key }]) => key === sendingFrom(page)?.key)
    .map(([id]) => Number(id))

const found = new Set<string>()
export const foundHere = (...values: (string | number | undefined)[]) =>
  values.forEach((value) => value && found.add(`:${JSON.stringify(value)}`))

/** Remembers what a page has on its way; without it, all is heard of. */
export function keepSending(page: number, sending?: Sending) {
  const others = Object.entries(all()).filter(([id, other]) => Number(id) !== page && isKnown(other))
  const own = sending && [page, { ...sending, found: [...new Set([...sending.found, ...found])] }]
  const kept = Object.fromEntries(own ? [...others, own] : others)
  if (Object.keys(kept).length) storage.set('unheard', kept)
  else if (storage.get('unheard')) storage.remove('unheard')
}

/** The header that tells one sending from another. */
export const SENDING = 'X-Sending'

let current: Sending | undefined
export const currentSending = () => current

/** What `run` sends at once, before it waits for anything, is part of the sending. */
export function asPartOf<Result>(sending: Sending, run: () => Result) {
  current = sending
  try {
    return run()
  } finally {
    current = undefined
  }
}

/** Forms write the present into what they send, also when they send it again. */
const timeless = (body: string, presents: number[]) =>
  body.replace(/\d{4}-\d\d-\d\d \d\d:\d\d:\d\d/g, (text) => {
    const time = new Date(text.replace(' ', 'T')).getTime()
    return presents.some((present) => Math.abs(time - present) < 3_600_000) ? '' : text
  })

/** The place may be found only after the first try. */
const placeless = (text: string, places: string[]) =>
  places.reduce((rest, place) => rest.replaceAll(place, ':""'), text)

/** Tells contents apart without saying what they are. */
function digest(text: string) {
  let [one, other] = [1, 7]
  for (let index = 0; index < text.length; index++) {
    const code = text.charCodeAt(index)
    one = Math.imul(one ^ code, 2654435761)
    other = Math.imul(other ^ code, 1597334677)
  }
  return [text.length, one >>> 0, other >>> 0].map((part) => part.toString(36)).join('-')
}

/** What goes out without a form and was not heard of yet. */
const loose = new Map<string, string>()

/** The key of one request: several steps of a sending have each their own, and so has a text that was changed. */
export function keyOf(url: string, body: string, sending: Sending | undefined) {
  const text = `${url} ${timeless(body, [Date.now(), sending?.time ?? 0])}`
  if (sending) {
    const name = digest(placeless(text, [...sending.found, ...found]))
    return { key: `${sending.key}-${name}`, heard: () => undefined }
  }
  const name = digest(text)
  const key = loose.get(name) ?? uuid()
  loose.set(name, key)
  return { key, heard: () => loose.delete(name) }
}
