import { MessageType } from './codes'
import { quotedIn, withoutQuote } from './quotes'
import type { Message } from './records'
import type { Session } from './session'

export interface HistoryPageParams {
  conversationID: string
  count: number
  /** The oldest message held so far, or none for the newest page. */
  startClientMsgID?: string | undefined
  /** What the page before answered, 0 at first. */
  lastMinSeq?: number
  userID?: string
  groupID?: string
}

interface Placed {
  message: Message
  place: number
}
interface Page {
  rows: Placed[]
  isEnd: boolean
}

/** Milliseconds that a user waits for more messages when the phone has some to show. */
const PATIENCE = 4000

/** Messages before a place from what the phone holds, which it completes from the server first. */
async function fromPhone(session: Session, id: string, before: number, count: number) {
  const { lists, messages, outbox, server } = session
  const heldFrom = () => lists.get('coverage', id)?.from ?? Infinity

  async function fetchOlder() {
    const place = Math.min(Math.ceil(Math.min(before, heldFrom())), Number.MAX_SAFE_INTEGER)
    const older = await server.ask('getMessages', [id, place, count], rows.length ? PATIENCE : undefined)
    messages.put(older.messages)
    lists.put('coverage', { conversationID: id, from: older.isEnd ? 0 : older.messages[0]!.seq })
    rows = await messages.before(id, before, count + 1)
  }

  let rows: Placed[] = await messages.before(id, before, count + 1)
  const held = rows.filter(({ place }) => place >= heldFrom())
  if (held.length < count && heldFrom() > 0) {
    // On a weak signal the user sees what there is.
    if (!rows.length && !outbox.in(id).length) await fetchOlder()
    else if (server.isOpen()) await fetchOlder().catch(console.warn)
  }
  return { rows, isEnd: heldFrom() === 0 && rows.length <= count }
}

/** The same where the phone can't keep messages, or doesn't know the one that the page ends with. */
async function fromServer({ server }: Session, id: string, before: number | string, count: number) {
  const place = typeof before === 'number' ? Math.min(Math.ceil(before), Number.MAX_SAFE_INTEGER) : before
  const { messages, isEnd } = await server.ask('getMessages', [id, place, count])
  return { rows: messages.map((message) => ({ message, place: message.seq })), isEnd }
}

/** What was taken back since can't be read in the answers to it either. */
export const asQuotedNow = ({ messages }: Session, shown: Message[]) =>
  Promise.all(
    shown.map(async (answer) => {
      const quote = quotedIn(answer)
      const now = quote && (await messages.get(quote.clientMsgID))?.message
      return now?.contentType === MessageType.ADVANCEREVOKEMESSAGE
        ? withoutQuote(answer, now.content)
        : answer
    }),
  )

/** A page of history, oldest first, with what waits to be sent at its place. */
export async function historyPage(session: Session, params: HistoryPageParams) {
  const { conversationID, count, startClientMsgID: startID, lastMinSeq } = params
  const { messages, outbox } = session
  const unsent = outbox.in(conversationID)
  const start = startID
    ? (unsent.find(({ unsent: { message } }) => message.clientMsgID === startID) ??
      (await messages.get(startID)))
    : undefined
  const before = start?.place ?? (lastMinSeq || (startID ? undefined : Infinity))

  let page: Page | undefined
  if (messages.areWhole() && (start || !startID))
    page = await fromPhone(session, conversationID, before ?? Infinity, count)
  // What could not be kept meanwhile would be missing.
  if (!page || !messages.areWhole())
    page = await fromServer(session, conversationID, before ?? startID!, count)
  const { rows, isEnd } = page

  const [oldest, newest] = [rows[0]?.place ?? 0, rows.at(-1)?.place ?? 0]
  const ids = new Set(rows.map(({ message }) => message.clientMsgID))
  const waiting = unsent
    .filter(({ place }) => place < (before ?? newest + 1) && (isEnd || place > oldest))
    .map(({ unsent: { message }, place }) => ({ message, place: message.seq || place }))
    .filter(({ message }) => !ids.has(message.clientMsgID))
  const all = [...rows, ...waiting].sort((one, other) => one.place - other.place)
  const shown = all.slice(-count)
  return {
    messageList: await asQuotedNow(
      session,
      shown.map(({ message }) => message),
    ),
    isEnd: isEnd && all.length <= count,
    lastMinSeq: Math.ceil(shown[0]?.place ?? 0),
  }
}

/** The messages behind one, oldest first. */
export async function newerMessages(session: Session, params: HistoryPageParams): Promise<Message[]> {
  const { conversationID, count, startClientMsgID = '' } = params
  const { messages, lists, server } = session
  const start = await messages.get(startClientMsgID)
  const heldFrom = lists.get('coverage', conversationID)?.from ?? Infinity
  const newer =
    !start || !messages.areWhole() || start.place < heldFrom
      ? await server.ask('getNewerMessages', [conversationID, startClientMsgID, count])
      : (await messages.after(conversationID, start.place, count)).map(({ message }) => message)
  return asQuotedNow(session, newer)
}
