import { wrap, type DBSchema, type IDBPDatabase, type IDBPTransaction } from 'idb'
import * as databases from '../databases'
import type { ListName } from './lists'
import type { Message } from './records'

export interface KeptMessage {
  clientMsgID: string
  conversationID: string
  /** The message's `seq`; what only this phone holds lies between the messages around it. */
  place: number
  /** The place counted from the other end, so that the newest messages are the first to be found. */
  back: number
  message: Message
}

interface Tables extends DBSchema {
  /** A row without a record tells that the record is gone. */
  lists: { key: [ListName, id: string]; value: { list: ListName; id: string; record: unknown } }
  messages: {
    key: string
    value: KeptMessage
    indexes: { newestFirst: [conversationID: string, back: number] }
  }
}
type Tabled = IDBPDatabase<Tables>
export type Writing = IDBPTransaction<Tables, ['messages'], 'readwrite'>

/**
 * The local database of one user on this phone. Where the phone is full, refuses it or has lost it, messaging
 * goes on with what is in memory and on the server.
 */
export async function openDatabase(name: string) {
  let isWhole = true
  let isClosed = false
  const failed = (error: unknown) => {
    if (!isClosed) console.warn(error)
    isWhole = false
  }
  async function open(isFirst = false) {
    const tables = await databases.openDatabase(name, 1, ({ result }) => {
      // Its user has cleared the browser meanwhile.
      isWhole &&= isFirst
      result.createObjectStore('lists', { keyPath: ['list', 'id'] })
      result
        .createObjectStore('messages', { keyPath: 'clientMsgID' })
        .createIndex('newestFirst', ['conversationID', 'back'])
    })
    // Phones close the connections of apps in the background.
    tables.onclose = () => (opened = open().catch(failed))
    return wrap(tables) as unknown as Tabled
  }
  let opened = open(true).catch(failed)
  let written: Promise<unknown> = Promise.resolve()
  async function run<Data>(task: (tables: Tabled) => Promise<Data>) {
    const tables = await opened
    return tables && task(tables)
  }
  await opened

  return {
    /** False once something could not be kept: then there are gaps. */
    isWhole: () => isWhole,

    read: <Data>(reading: (tables: Tabled) => Promise<Data>) => run(reading).catch(failed),

    /** Nobody waits for a change: whoever reads afterwards finds it. */
    write(writing: (tables: Tabled) => Promise<unknown>) {
      written = Promise.all([written, run(writing).catch(failed)])
    },
    /** Writes what vouches for everything written before, once all of that is kept. */
    conclude(writing: (tables: Tabled) => Promise<unknown>) {
      written = written.then(() => (isWhole ? run(writing) : undefined)).catch(failed)
    },

    close() {
      void written.then(async () => {
        isClosed = true
        const tables = await opened
        tables?.close()
      })
    },
  }
}
export type Database = Awaited<ReturnType<typeof openDatabase>>
