import { openDB, type DBSchema, type IDBPDatabase, type IDBPTransaction } from 'idb'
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
export type Database = IDBPDatabase<Tables>
export type Writing = IDBPTransaction<Tables, ['messages'], 'readwrite'>

/** On a full phone messaging goes on with what is in memory. */
export const keepQuiet = (writing: Promise<unknown>) => void writing.catch(console.warn)

/** The local database of one user on this phone. */
export const openDatabase = (name: string): Promise<Database> =>
  openDB<Tables>(name, 1, {
    upgrade(database) {
      database.createObjectStore('lists', { keyPath: ['list', 'id'] })
      database
        .createObjectStore('messages', { keyPath: 'clientMsgID' })
        .createIndex('newestFirst', ['conversationID', 'back'])
    },
  })
