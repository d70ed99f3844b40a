import type { Database } from './database'
import { keys, type Listed, type ListName, type Snapshot } from './lists'

/** The short lists in memory, where they are asked for, and in the database, from where they start. */
export async function openLists(database: Database) {
  const lists = new Map<ListName, Map<string, unknown>>()
  const listOf = (list: ListName) => {
    const found = lists.get(list) ?? new Map<string, unknown>()
    lists.set(list, found)
    return found
  }
  for (const { list, id, record } of await database.getAll('lists')) listOf(list as ListName).set(id, record)

  return {
    all: <Name extends ListName>(list: Name) => [...listOf(list).values()] as Listed<Name>[],
    get: <Name extends ListName>(list: Name, id: string) => listOf(list).get(id) as Listed<Name> | undefined,

    async put<Name extends ListName>(list: Name, record: Listed<Name>) {
      const id = (keys[list] as (record: Listed<Name>) => string)(record)
      listOf(list).set(id, record)
      await database.put('lists', { list, id, record })
    },
    async drop(list: ListName, id: string) {
      listOf(list).delete(id)
      await database.delete('lists', [list, id])
    },

    /** Forgets everything, messages included, and begins with what the server holds. */
    async restart(snapshot: Snapshot) {
      lists.clear()
      const writing = database.transaction(['lists', 'messages'], 'readwrite')
      const rows = writing.objectStore('lists')
      void rows.clear()
      void writing.objectStore('messages').clear()
      for (const list of Object.keys(snapshot) as (keyof Snapshot)[]) {
        for (const record of snapshot[list]) {
          const id = (keys[list] as (given: typeof record) => string)(record)
          listOf(list).set(id, record)
          void rows.put({ list, id, record })
        }
      }
      await writing.done
    },
  }
}
export type Lists = Awaited<ReturnType<typeof openLists>>
