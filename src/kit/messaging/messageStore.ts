import type { Database, KeptMessage } from './database'
import { conversationIDOf } from './protocol'
import type { Message } from './records'

/** How far apart messages lie that only this phone holds. */
const STEP = 1e-6

const span = (conversationID: string, below = Infinity) =>
  IDBKeyRange.bound([conversationID, -Infinity], [conversationID, below], false, true)

/** The messages on this phone. */
export const openMessages = (database: Database, me: string) => ({
  get: (clientMsgID: string) => database.get('messages', clientMsgID),

  /** Up to `count` messages before a place, oldest first. */
  async before(conversationID: string, place: number, count: number) {
    const found: KeptMessage[] = []
    const index = database.transaction('messages').store.index('place')
    let cursor = await index.openCursor(span(conversationID, place), 'prev')
    while (cursor && found.length < count) {
      found.unshift(cursor.value)
      cursor = await cursor.continue()
    }
    return found
  },

  /** Takes in messages that the server has; a message sent from here moves to its place. */
  async put(messages: Message[]) {
    const writing = database.transaction('messages', 'readwrite')
    for (const message of messages) {
      const { clientMsgID, seq: place } = message
      void writing.store.put({ clientMsgID, conversationID: conversationIDOf(message, me), place, message })
    }
    await writing.done
  },

  /** Takes in a message that the server doesn't have, behind all others of its conversation. */
  async append(message: Message) {
    const conversationID = conversationIDOf(message, me)
    const writing = database.transaction('messages', 'readwrite')
    const last = await writing.store.index('place').openCursor(span(conversationID), 'prev')
    const place = (last?.value.place ?? 0) + STEP
    void writing.store.put({ clientMsgID: message.clientMsgID, conversationID, place, message })
    await writing.done
  },

  /** Changes messages where they stand; those that aren't here are left out. */
  async change(ids: string[], changed: (message: Message) => Partial<Message>) {
    const writing = database.transaction('messages', 'readwrite')
    for (const id of ids) {
      const kept = await writing.store.get(id)
      if (kept) void writing.store.put({ ...kept, message: { ...kept.message, ...changed(kept.message) } })
    }
    await writing.done
  },

  async remove(ids: string[]) {
    const writing = database.transaction('messages', 'readwrite')
    for (const id of ids) void writing.store.delete(id)
    await writing.done
  },

  /** Removes all messages of a conversation up to a place. */
  async clear(conversationID: string, upTo: number) {
    const writing = database.transaction('messages', 'readwrite')
    const keys = await writing.store.index('place').getAllKeys(span(conversationID, upTo + 1))
    for (const key of keys) void writing.store.delete(key)
    await writing.done
  },
})
export type Messages = ReturnType<typeof openMessages>
