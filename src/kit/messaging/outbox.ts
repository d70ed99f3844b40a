import { conversationIDOf } from './protocol'
import type { Message, OfflinePushInfo } from './records'

/** A message that only this phone holds, until the server has it. */
interface Unsent {
  message: Message
  push: OfflinePushInfo
  /** The `seq` of the message behind which it was written. */
  behind: number
  /** The phone's files that go with it: the path in the message, and the id under which the file is kept. */
  files: Record<string, string>
}
interface Row extends Unsent {
  /** Counts what was written, to keep the order over a restart. */
  turn: number
}

/** How far apart messages lie that were written behind the same one. */
const STEP = 1e-6

/**
 * What was written and is not sent yet, in the order of writing. Each is stored before the call that writes it
 * returns, so that a reload in the next moment finds it.
 */
export function openOutbox(name: string, me: string) {
  const prefix = `unsent ${name} `
  const storage = globalThis.localStorage
  const rows = new Map(
    Object.keys(storage)
      .filter((key) => key.startsWith(prefix))
      .map((key) => JSON.parse(storage.getItem(key)!) as Row)
      .sort((one, other) => one.turn - other.turn)
      .map((row) => [row.message.clientMsgID, row]),
  )
  let turns = [...rows.values()].at(-1)?.turn ?? 0

  const outbox = {
    all: (): Unsent[] => [...rows.values()],
    get: (clientMsgID: string): Unsent | undefined => rows.get(clientMsgID),

    /** The messages of a conversation with their places between those that the server has. */
    in: (conversationID: string) =>
      [...rows.values()]
        .filter(({ message }) => conversationIDOf(message, me) === conversationID)
        .map((unsent, index) => ({ unsent, place: unsent.behind + 0.5 + index * STEP })),

    /** One that is there already keeps its turn. */
    put(unsent: Unsent) {
      const { clientMsgID } = unsent.message
      const row = Object.assign(rows.get(clientMsgID) ?? { turn: ++turns }, unsent)
      rows.set(clientMsgID, row)
      try {
        storage.setItem(prefix + clientMsgID, JSON.stringify(row))
      } catch (error) {
        console.error('a message could not be stored and lives only until the app closes', error)
      }
    },
    change(clientMsgID: string, fields: Partial<Message>) {
      const row = rows.get(clientMsgID)
      if (row) outbox.put({ ...row, message: { ...row.message, ...fields } })
    },
    remove(clientMsgID: string) {
      storage.removeItem(prefix + clientMsgID)
      rows.delete(clientMsgID)
    },
  }
  return outbox
}
export type Outbox = ReturnType<typeof openOutbox>
