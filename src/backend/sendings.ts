import { uuid } from '@/kit/device'
import { topPage } from '@/kit/pages'
import { storage } from '@/kit/storage'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** What went out and was not heard of again, also before a reload: it may be stored, or not. */
    unheard: Record<string, { key: string; time: number }>
  }
}

/** The header that tells one sending from another. */
export const SENDING = 'X-Sending'

/** Whoever sends the same on another day means it anew: a report of the day need not say which day. */
const isToday = (time: number) => new Date(time).toDateString() === new Date().toDateString()

/** Forms write the present into what they send. */
const isPresent = (time: string) =>
  Math.abs(new Date(time.replace(' ', 'T')).getTime() - Date.now()) < 3_600_000
const timeless = (body: string) =>
  body.replace(/\d{4}-\d\d-\d\d \d\d:\d\d:\d\d/g, (time) => (isPresent(time) ? '' : time))

/** What the phone has found out about the place where it is, as it stands in what is sent. */
const found = new Set<string>()
export const foundHere = (...values: (string | number | undefined)[]) =>
  values.forEach((value) => value && found.add(`:${JSON.stringify(value)}`))
/**
 * The keys of what open forms have sent in vain, whatever place went along: it may be found only after the first try.
 * From another form, another place makes another report.
 */
const tries = new Map<string, string>()
const placeless = (text: string) =>
  `${topPage()?.id} ${[...found].reduce((rest, value) => rest.replaceAll(value, ':""'), text)}`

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

const recent = () => Object.entries(storage.get('unheard') ?? {}).filter(([, { time }]) => isToday(time))

/** Every sending has a key of its own; a second try of the same repeats it, so that nothing is stored twice. */
export function sendingOf(url: string, body: string) {
  const text = `${url} ${timeless(body)}`
  const [content, attempt] = [digest(text), digest(placeless(text))]
  const key = Object.fromEntries(recent())[content]?.key ?? tries.get(attempt) ?? uuid()
  tries.set(attempt, key)
  storage.set('unheard', { ...Object.fromEntries(recent()), [content]: { key, time: Date.now() } })
  function heard() {
    tries.delete(attempt)
    const others = recent().filter(([, sending]) => sending.key !== key)
    if (others.length) storage.set('unheard', Object.fromEntries(others))
    else storage.remove('unheard')
  }
  return { key, heard }
}
