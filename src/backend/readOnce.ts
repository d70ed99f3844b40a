/**
 * Reads a value once for each key and keeps it; what could not be read is asked for again the next time.
 * It answers `undefined` then, while `needed` fails, for whoever has to tell the user why.
 */
export function readOnce<Key, Value>(read: (key: Key) => Promise<Value | undefined>) {
  const kept = new Map<Key, Promise<Value>>()
  function needed(key: Key) {
    const known = kept.get(key)
    if (known) return known
    const value = read(key).then((found) => {
      if (found === undefined) throw new Error('refused')
      return found
    })
    kept.set(key, value)
    value.catch(() => kept.delete(key))
    return value
  }
  return Object.assign((key: Key): Promise<Value | undefined> => needed(key).catch(() => undefined), {
    needed,
  })
}
