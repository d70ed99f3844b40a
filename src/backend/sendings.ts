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
  const content = digest(`${url} ${timeless(body)}`)
  const key = Object.fromEntries(recent())[content]?.key ?? uuid()
  storage.set('unheard', { ...Object.fromEntries(recent()), [content]: { key, time: Date.now() } })
  function heard() {
    const others = recent().filter(([other]) => other !== content)
    if (others.length) storage.set('unheard', Object.fromEntries(others))
    else storage.remove('unheard')
  }
  return { key, heard }
}
