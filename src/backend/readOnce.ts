import { table } from '@/kit/tables'

/** What was read last, by name. */
const last = table<{ name: string; value: unknown }>('last_read', 'name')

/** A backend in trouble may leave out a whole list: the next look asks again, and the phone keeps what it had. */
const isEmpty = (value: unknown) => Array.isArray(value) && !value.length

/**
 * What comes now. Where the line is silent for longer than `patience` milliseconds, or there is none, it is that of the last
 * time, which the phone keeps under `name`, also when the app was closed since; without either it fails as `now` does.
 */
export function nowOrLast<Value>(
  name: string,
  now: Promise<Value | undefined>,
  patience = 2000,
  isUseless: (value: Value) => boolean = isEmpty,
) {
  const news = now.then((value) => {
    if (value === undefined) throw new Error('refused')
    if (!isUseless(value)) last.put({ name, value }).catch(console.warn)
    return value
  })
  const former = () =>
    last.get(name).then(
      (known) => (known ? (known.value as Value) : news),
      () => news,
    )
  const late = new Promise((resolve) => setTimeout(resolve, patience)).then(former)
  return Promise.race([news.catch(former), late])
}

/**
 * Reads a value once for each key and keeps it; what could not be read is asked for again the next time.
 * It answers `undefined` then, while `needed` fails, for whoever has to tell the user why.
 */
export function readOnce<Key, Value>(name: string, read: (key: Key) => Promise<Value | undefined>) {
  const kept = new Map<Key, Promise<Value>>()
  function needed(key: Key) {
    const known = kept.get(key)
    if (known) return known
    const now = read(key)
    const value = nowOrLast(`${name} ${String(key)}`, now)
    kept.set(key, value)
    // What was read the last time does only until there is news, which may come late.
    const settle = (found?: Value) =>
      found === undefined || isEmpty(found) ? kept.delete(key) : kept.set(key, Promise.resolve(found))
    now.then(settle, () => settle())
    return value
  }
  return Object.assign((key: Key): Promise<Value | undefined> => needed(key).catch(() => undefined), {
    needed,
  })
}
