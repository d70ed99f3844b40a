import { uuid } from '@/kit/device'
import { storage } from '@/kit/storage'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** What went out and was not heard of again, also before a reload: it may be stored, or not. */
    unheard: Record<string, { key: string; time: number }>
  }
}

/** The header that tells one sending from another. */
export const SENDING = 'X-Sending'

/** Whoever sends the same after half a day means it anew. */
const PATIENCE = 43_200_000

/** Forms write the present into what they send. */
const isPresent = (time: string) =>
  Math.abs(new Date(time.replace(' ', 'T')).getTime() - Date.now()) < 3_600_000
const timeless = (body: string) =>
  body.replace(/\d{4}-\d\d-\d\d \d\d:\d\d:\d\d/g, (time) => (isPresent(time) ? '' : time))

/** What the phone has found out about the place where it is, as it stands in what is sent. */
const found = new Set<string>()
/** The phone finds a place too late for the first try, or a few steps further for the next: that changes no report. */
export const foundHere = (...values: (string | number | undefined)[]) =>
  values.forEach((value) => value && found.add(`:${JSON.stringify(value)}`))
const placeless = (body: string) => [...found].reduce((text, value) => text.replaceAll(value, ':""'), body)

/** Tells contents apart without keeping what they say. */
function digest(text: string) {
  let [one, other] = [1, 7]
  for (let index = 0; index < text.length; index++) {
    const code = text.charCodeAt(index)
    one = Math.imul(one ^ code, 2654435761)
    other = Math.imul(other ^ code, 1597334677)
  }
  return `${text.length} ${one >>> 0} ${other >>> 0}`
}

const recent = () =>
  Object.entries(storage.get('unheard') ?? {}).filter(([, { time }]) => Date.now() - time < PATIENCE)

/** Every sending has a key of its own; a second try of the same repeats it, so that nothing is stored twice. */
export function sendingOf(url: string, body: string) {
  const text = `${url} ${timeless(body)}`
  // After a reload nobody knows any more which place was found and which was typed.
  const contents = [digest(text), digest(placeless(text))]
  const unheard = Object.fromEntries(recent())
  const key = contents.map((content) => unheard[content]?.key).find(Boolean) ?? uuid()
  for (const content of contents) unheard[content] = { key, time: Date.now() }
  storage.set('unheard', unheard)
  function heard() {
    const others = recent().filter(([, sending]) => sending.key !== key)
    if (others.length) storage.set('unheard', Object.fromEntries(others))
    else storage.remove('unheard')
  }
  return { key, heard }
}
