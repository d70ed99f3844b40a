import type { Database } from './database'
import { keys, type Listed, type ListName, type Snapshot } from './lists'

/** The row with everything a list began with; the rows behind it say what has changed since. */
const BEGINNING = ''

/** They say how far the phone holds everything. */
const vouching: ListName[] = ['progress', 'coverage']

/**
 * The short lists in memory, where they are asked for, and in the database, from where they start.
 * Nobody waits for the database: it takes everything in the order in which it comes.
 */
export async function openLists(database: Database) {
  const lists = new Map<ListName, Map<string, unknown>>()
  const listOf = (list: ListName) => {
    const found = lists.get(list) ?? new Map<string, unknown>()
    lists.set(list, found)
    return found
  }
  const keyOf = (list: ListName, record: unknown) => (keys[list] as (given: unknown) => string)(record)
  const fill = (list: ListName, records: unknown[]) =>
    lists.set(list, new Map(records.map((record) => [keyOf(list, record), record])))

  for (const { list, id, record } of (await database.read((tables) => tables.getAll('lists'))) ?? []) {
    if (id === BEGINNING) fill(list, record as unknown[])
    else if (record) listOf(list).set(id, record)
    else listOf(list).delete(id)
  }

  return {
    all: <Name extends ListName>(list: Name) => [...listOf(list).values()] as Listed<Name>[],
    get: <Name extends ListName>(list: Name, id: string) => listOf(list).get(id) as Listed<Name> | undefined,

    put<Name extends ListName>(list: Name, record: Listed<Name>) {
      const id = keyOf(list, record)
      listOf(list).set(id, record)
      database[vouching.includes(list) ? 'conclude' : 'write']((tables) => {
        const writing = tables.transaction('lists', 'readwrite')
        const stored = writing.store.put({ list, id, record })
        // A draft is written as the app closes: then nobody is left to hear of the first step and end the second.
        writing.commit()
        return Promise.all([stored, writing.done])
      })
    },
    drop(list: ListName, id: string) {
      listOf(list).delete(id)
      database.write((tables) => tables.put('lists', { list, id, record: undefined }))
    },

    /** Forgets everything, messages included, and begins with what the server holds. */
    restart(snapshot: Snapshot) {
      lists.clear()
      const names = Object.keys(snapshot) as (keyof Snapshot)[]
      for (const list of names) fill(list, snapshot[list])
      database.write((tables) => {
        const writing = tables.transaction(['lists', 'messages'], 'readwrite')
        const rows = writing.objectStore('lists')
        return Promise.all([
          rows.clear(),
          writing.objectStore('messages').clear(),
          ...names.map((list) => rows.put({ list, id: BEGINNING, record: snapshot[list] })),
          writing.done,
        ])
      })
    },
  }
}
export type Lists = Awaited<ReturnType<typeof openLists>>
