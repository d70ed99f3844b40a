import { MessageStatus } from './codes'
import type { Session } from './session'

export interface HistoryPageParams {
  conversationID: string
  count: number
  /** The oldest message held so far, or none for the newest page. */
  startClientMsgID?: string | undefined
  /** What the page before answered, 0 at first. */
  lastMinSeq?: number
}

/** A page of history, oldest first: from the phone where it holds it without a gap, else from the server. */
export async function historyPage(session: Session, params: HistoryPageParams) {
  const { conversationID, count, startClientMsgID, lastMinSeq } = params
  const { lists, messages, server, unsent, sending } = session
  const start = startClientMsgID ? await messages.get(startClientMsgID) : undefined
  const before = start?.place ?? (lastMinSeq || Infinity)

  /** Where the phone can't keep messages, or no longer has the one that the page ends with. */
  async function fromServer() {
    const place = Math.min(Math.ceil(before), Number.MAX_SAFE_INTEGER)
    const older = await server.ask('getMessages', [conversationID, place, count])
    return { messageList: older.messages, isEnd: older.isEnd, lastMinSeq: older.messages[0]?.seq ?? 0 }
  }
  if (!messages.areWhole() || (startClientMsgID && !start)) return fromServer()

  const heldFrom = () => lists.get('coverage', conversationID)?.from ?? Infinity

  async function fetchOlder() {
    const place = Math.min(Math.ceil(Math.min(before, heldFrom())), Number.MAX_SAFE_INTEGER)
    const older = await server.ask('getMessages', [conversationID, place, count])
    messages.put(older.messages)
    lists.put('coverage', { conversationID, from: older.isEnd ? 0 : older.messages[0]!.seq })
    found = await messages.before(conversationID, before, count + 1)
  }

  let found = await messages.before(conversationID, before, count + 1)
  const held = found.filter(({ place }) => place >= heldFrom())
  if (held.length < count && heldFrom() > 0) {
    // On a weak signal the user sees what there is.
    if (!found.length) await fetchOlder()
    else if (server.isOpen()) await fetchOlder().catch(console.warn)
  }

  if (!messages.areWhole()) return fromServer()

  const page = found.slice(-count)
  const messageList = page.map(({ message }) => {
    if (message.status === MessageStatus.Succeed) return message
    unsent.add(message.clientMsgID)
    // What was on its way when the app ended never came back with an outcome.
    return sending.has(message.clientMsgID) ? message : { ...message, status: MessageStatus.Failed }
  })
  return {
    messageList,
    isEnd: heldFrom() === 0 && found.length <= count,
    lastMinSeq: Math.ceil(page[0]?.place ?? 0),
  }
}
