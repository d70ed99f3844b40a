/*
 * Both tests reach the connection and transactions that `table` keeps to itself by spying on the
 * IndexedDB prototypes. They share one table, so each uses an id of its own.
 */
import { expect, test, vi } from 'vitest'
import { table } from './tables'

const rows = table<{ id: string }>('test_rows', 'id')

test('a connection that the phone closed is opened again', async () => {
  const used = vi.spyOn(IDBDatabase.prototype, 'transaction')
  await rows.put({ id: 'a' })
  const database = used.mock.contexts[0] as IDBDatabase
  database.close()
  // `close()` called by the page itself fires no close event, so the handler runs by hand; after
  // it, `get` has to open anew.
  database.onclose?.(new Event('close'))
  expect(await rows.get('a')).toEqual({ id: 'a' })
})

test('a row that a full phone refuses in the end is not reported as kept', async () => {
  const put = IDBObjectStore.prototype.put
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementationOnce(function (this: IDBObjectStore, row) {
    const request = put.call(this, row)
    // The request has succeeded by then, but the abort still undoes its row.
    request.onsuccess = () => this.transaction.abort()
    return request
  })
  const outcome = await rows.put({ id: 'b' }).then(
    () => 'kept',
    () => 'refused',
  )
  expect(outcome).toBe('refused')
  expect(await rows.get('b')).toBeUndefined()
})
