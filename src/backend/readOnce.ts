/** Reads a value once for each key and keeps it; what could not be read is asked for again the next time. */
export function readOnce<Key, Value>(read: (key: Key) => Promise<Value | undefined>) {
  const kept = new Map<Key, Promise<Value | undefined>>()
  return (key: Key) => {
    const known = kept.get(key)
    if (known) return known
    const value = read(key).catch(() => undefined)
    kept.set(key, value)
    void value.then((found) => found ?? kept.delete(key))
    return value
  }
}
