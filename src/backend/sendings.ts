import { uuid } from '@/kit/device'

/** The header that tells one sending from another. */
export const SENDING = 'X-Sending'

/** Keys of what went out and was not heard of again: it may be stored, or not. */
const unheard = new Map<string, string>()

/** Forms write the present into what they send. */
const isPresent = (time: string) =>
  Math.abs(new Date(time.replace(' ', 'T')).getTime() - Date.now()) < 3_600_000
const timeless = (body: string) =>
  body.replace(/\d{4}-\d\d-\d\d \d\d:\d\d:\d\d/g, (time) => (isPresent(time) ? '' : time))

/** Every sending has a key of its own; a second try of the same repeats it, so that nothing is stored twice. */
export function sendingOf(url: string, body: string) {
  const content = `${url} ${timeless(body)}`
  const key = unheard.get(content) ?? uuid()
  unheard.set(content, key)
  return { key, heard: () => void unheard.delete(content) }
}
