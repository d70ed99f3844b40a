import { openDB, type DBSchema, type IDBPDatabase } from 'idb'
import type { Message } from './records'

export interface KeptMessage {
  clientMsgID: string
  conversationID: string
  /** The message's `seq`; what only this phone holds lies between the messages around it. */
  place: number
  message: Message
}

interface Tables extends DBSchema {
  lists: { key: [list: string, id: string]; value: { list: string; id: string; record: unknown } }
  messages: { key: string; value: KeptMessage; indexes: { place: [conversationID: string, place: number] } }
}
export type Database = IDBPDatabase<Tables>

/** The local database of one user on this phone. */
export const openDatabase = (name: string): Promise<Database> =>
  openDB<Tables>(name, 1, {
    upgrade(database) {
      database.createObjectStore('lists', { keyPath: ['list', 'id'] })
      database
        .createObjectStore('messages', { keyPath: 'clientMsgID' })
        .createIndex('place', ['conversationID', 'place'])
    },
  })
