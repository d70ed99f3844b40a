import type { Database, KeptMessage, Writing } from './database'
import { conversationIDOf } from './protocol'
import type { Message } from './records'

/** How far apart messages lie that only this phone holds. */
const STEP = 1e-6

/** The messages of a conversation before a place, by default all of them. */
const before = (conversationID: string, place = Infinity) =>
  IDBKeyRange.bound([conversationID, -place], [conversationID, Infinity], true)

/** Anybody can send a message without an id, or with thousands of others inside of each other. */
const isUnfit = (error: unknown) => /^(Data|Range)/.test((error as Error).name)

/** The messages on this phone. */
export function openMessages({ read, write: writeTables, isWhole }: Database, me: string) {
  const write = (change: (store: Writing['store']) => Promise<unknown>) =>
    writeTables((tables) => {
      const { store, done } = tables.transaction('messages', 'readwrite')
      return Promise.all([change(store), done])
    })
  const rowOf = (message: Message, place = message.seq): KeptMessage => ({
    clientMsgID: message.clientMsgID,
    conversationID: conversationIDOf(message, me),
    place,
    back: -place,
    message,
  })

  return {
    /** False when the phone may have missed some. */
    areWhole: isWhole,

    get: (clientMsgID: string) => read((tables) => tables.get('messages', clientMsgID)),

    /** Up to `count` messages before a place, oldest first. */
    async before(conversationID: string, place: number, count: number) {
      const range = before(conversationID, place)
      const found = await read((tables) => tables.getAllFromIndex('messages', 'newestFirst', range, count))
      return found?.reverse() ?? []
    },

    /** Up to `count` messages behind a place, oldest first. */
    after: async (conversationID: string, place: number, count: number) => {
      const range = IDBKeyRange.bound([conversationID, -Infinity], [conversationID, -place], false, true)
      const found = await read(async (tables) => {
        const rows: KeptMessage[] = []
        const index = tables.transaction('messages').store.index('newestFirst')
        let cursor = await index.openCursor(range, 'prev')
        for (; cursor && rows.length < count; cursor = await cursor.continue()) rows.push(cursor.value)
        return rows
      })
      return found ?? []
    },

    /** All messages of a conversation, or of all of them. */
    all: async (conversationID: string) =>
      (await read((tables) =>
        conversationID
          ? tables.getAllFromIndex('messages', 'newestFirst', before(conversationID))
          : tables.getAll('messages'),
      )) ?? [],

    /** Takes in messages that the server has. One that no phone could keep takes no others along. */
    put: (messages: Message[]) =>
      write((store) =>
        Promise.all(
          messages.map((message) => {
            try {
              return store.put(rowOf(message))
            } catch (error) {
              if (!isUnfit(error)) throw error
              return console.warn(error)
            }
          }),
        ),
      ),

    /** Takes in a message that is for this phone alone, behind all others of its conversation. */
    append: (message: Message, maxSeq: number) =>
      write(async (store) => {
        const all = before(conversationIDOf(message, me))
        const [newest] = await store.index('newestFirst').getAll(all, 1)
        await store.put(rowOf(message, Math.max(newest?.place ?? 0, maxSeq) + STEP))
      }),

    /** Changes messages where they stand; those that aren't here are left out. */
    change: (ids: string[], changed: (message: Message) => Partial<Message>) =>
      write(async (store) => {
        for (const id of ids) {
          const kept = await store.get(id)
          if (kept) await store.put({ ...kept, message: { ...kept.message, ...changed(kept.message) } })
        }
      }),

    remove: (ids: string[]) => write((store) => Promise.all(ids.map((id) => store.delete(id)))),

    /** Removes all messages of a conversation up to a place. */
    clear: (conversationID: string, upTo: number) =>
      write(async (store) => {
        const keys = await store.index('newestFirst').getAllKeys(before(conversationID, upTo + 1))
        await Promise.all(keys.map((key) => store.delete(key)))
      }),
  }
}
