import { shallowReactive } from 'vue'

/**
 * What the phone remembers under which key. A room declares its own keys where it owns them:
 * `declare module '@/kit/storage' { interface StorageKeys { workRecordReporterDate: string } }`
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface StorageKeys {}
export type StorageKey = keyof StorageKeys & string

const parsed = new Map<string, unknown>()
/** Counts the writes of each key, so that a template that reads a key follows it. */
const writes = shallowReactive(new Map<string, number>())

function read(key: string): unknown {
  const text = globalThis.localStorage?.getItem(key) ?? null
  if (text === null) return undefined
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

function changed(key: string) {
  writes.set(key, (writes.get(key) ?? 0) + 1)
}

/** Synchronous storage of JSON values. What `get` returns is shared: change a copy and `set` it. */
export const storage = {
  get<Key extends StorageKey>(key: Key): StorageKeys[Key] | undefined {
    void writes.get(key)
    if (!parsed.has(key)) parsed.set(key, read(key))
    return parsed.get(key) as StorageKeys[Key] | undefined
  },

  set<Key extends StorageKey>(key: Key, value: StorageKeys[Key]) {
    const text = JSON.stringify(value)
    if (text === undefined) return storage.remove(key)
    parsed.set(key, JSON.parse(text))
    try {
      localStorage.setItem(key, text)
    } catch (error) {
      console.error(`"${key}" could not be stored and lives only until the app closes`, error)
    }
    changed(key)
  },

  remove(...keys: StorageKey[]) {
    for (const key of keys) {
      parsed.set(key, undefined)
      localStorage.removeItem(key)
      changed(key)
    }
  },

  /** Removes all but the keys that `keeps` names. */
  clear(keeps: (key: string) => boolean) {
    const all = new Set([...parsed.keys(), ...Object.keys(localStorage)])
    for (const key of all) if (!keeps(key)) storage.remove(key as StorageKey)
  },

  /** Forgets everything read so far, so that the next reads see what the phone holds. */
  refresh() {
    const keys = [...parsed.keys()]
    parsed.clear()
    keys.forEach(changed)
  },
}

/** Hears that another window of the app has written a key, with its texts before and after. */
export const onWrittenElsewhere = (
  key: StorageKey,
  hear: (before: string | null, after: string | null) => unknown,
) =>
  globalThis.addEventListener?.(
    'storage',
    (event: StorageEvent) => event.key === key && hear(event.oldValue, event.newValue),
  )

// Another tab of the same browser wrote.
globalThis.addEventListener?.('storage', ({ key }: StorageEvent) => {
  if (key === null) return storage.refresh()
  parsed.delete(key)
  changed(key)
})
