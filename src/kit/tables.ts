import { askDatabases, openDatabase } from './databases'

const settled = <Result>(request: IDBRequest<Result>) =>
  new Promise<Result>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })

/**
 * A table of the phone's local database.
 * `key` names the field that tells rows apart, `indexes` the fields that `where` may ask for.
 * Raise `version` when the indexes change.
 */
export function table<Row extends object>(
  name: string,
  key: keyof Row & string,
  indexes: (keyof Row & string)[] = [],
  version = 1,
) {
  let opened: Promise<IDBDatabase> | undefined
  const forget = () => (opened = undefined)

  function open() {
    opened ??= openDatabase(name, version, ({ result, transaction }) => {
      const store = result.objectStoreNames.contains('rows')
        ? transaction!.objectStore('rows')
        : result.createObjectStore('rows', { keyPath: key })
      for (const old of [...store.indexNames]) store.deleteIndex(old)
      for (const field of indexes) store.createIndex(field, field)
    }).then(
      (database) => {
        // Phones close the connections of apps in the background.
        database.onclose = forget
        database.onversionchange = () => {
          database.close()
          forget()
        }
        return database
      },
      (error) => {
        forget()
        throw error
      },
    )
    return opened
  }

  const rows = async (mode: IDBTransactionMode) =>
    (await open()).transaction('rows', mode).objectStore('rows')

  /** A write counts once its transaction has ended: a full phone refuses it only then. */
  async function write(change: (rows: IDBObjectStore) => unknown) {
    const store = await rows('readwrite')
    const { transaction } = store
    await new Promise<void>((resolve, reject) => {
      transaction.oncomplete = () => resolve()
      transaction.onabort = () => reject(transaction.error)
      change(store)
    })
  }

  /** Shows all rows, one at a time, so that large ones need not fit into memory together. */
  async function each(see: (row: Row) => void) {
    const request = (await rows('readonly')).openCursor()
    await new Promise<void>((resolve, reject) => {
      request.onsuccess = () => {
        const cursor = request.result
        if (!cursor) return resolve()
        see(cursor.value as Row)
        cursor.continue()
      }
      request.onerror = () => reject(request.error)
    })
  }

  return {
    each,
    get: async (id: IDBValidKey) => (await settled((await rows('readonly')).get(id))) as Row | undefined,
    where: async (field: keyof Row & string, value: IDBValidKey) =>
      (await settled((await rows('readonly')).index(field).getAll(value))) as Row[],
    put: (row: Row) => write((store) => store.put(row)),
    remove: (id: IDBValidKey) => write((store) => store.delete(id)),
    clear: () => write((store) => store.clear()),
  }
}

/** Removes databases by their name, each as soon as no window has it open. */
export async function dropDatabases(isUnwanted: (name: string) => boolean) {
  await askDatabases(async (databases) => {
    for (const { name = '' } of await databases.databases())
      if (isUnwanted(name)) databases.deleteDatabase(name)
  })
}
