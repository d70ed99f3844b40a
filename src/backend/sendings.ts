import { uuid } from '@/kit/device'
import { storage } from '@/kit/storage'

interface Sending {
  key: string
  time: number
  /** The page that it was sent from. */
  page: number | undefined
}

declare module '@/kit/storage' {
  interface StorageKeys {
    /** What went out and was not heard of again, also before a reload: it may be stored, or not. */
    unheard: Record<string, Sending>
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
const placeless = (text: string) => [...found].reduce((rest, value) => rest.replaceAll(value, ':""'), text)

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
function keep(sendings: [string, Sending][]) {
  if (sendings.length) storage.set('unheard', Object.fromEntries(sendings))
  else if (storage.get('unheard')) storage.remove('unheard')
}

/**
 * Every sending has a key of its own; a second try of the same repeats it, so that nothing is stored twice.
 * From one page it is the same whatever place goes along, which may be found only after the first try;
 * from another page, another place makes another report.
 */
export function sendingOf(url: string, body: string, page: number | undefined) {
  const text = `${url} ${timeless(body)}`
  const names = [digest(text), digest(`${page} ${placeless(text)}`)]
  const known = new Map(recent())
  const key = names.map((name) => known.get(name)?.key).find(Boolean) ?? uuid()
  for (const name of names) known.set(name, { key, time: Date.now(), page })
  keep([...known])
  return { key, heard: () => keep(recent().filter(([, sending]) => sending.key !== key)) }
}

/** Whoever has left a page means what he sends later anew, also in the same words. */
export const endSendings = (page: number) => keep(recent().filter(([, sending]) => sending.page !== page))

/** A form is there again on another page, with what was sent from the first one. */
export const moveSendings = (from: number, to: number) =>
  keep(recent().map(([name, sending]) => [name, sending.page === from ? { ...sending, page: to } : sending]))
