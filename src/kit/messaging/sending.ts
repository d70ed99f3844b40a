import { ANY_TIME } from '../transfer'
import { release } from './attachments'
import { GroupType, MessageStatus, SendMessageFailedType, SessionType } from './codes'
import { showLatest } from './conversations'
import { attachedTo, keepFiles, measured, pathsIn, readdressed, storeFile } from './files'
import { conversationIDOf, Refusal } from './protocol'
import type { Message, OfflinePushInfo } from './records'
import type { Session } from './session'

/** So long a text waits for files that were written before it; then it goes ahead of them. */
const HEAD_START = 5000

/** Only time with a signal counts: without one no file gets anywhere. */
async function headStart({ server }: Session) {
  do {
    await server.opened()
    server.wake()
    await new Promise((resolve) => setTimeout(resolve, HEAD_START))
  } while (!server.isOpen())
}

function sessionTypeOf({ lists }: Session, groupID: string) {
  if (!groupID) return SessionType.Single
  return lists.get('groups', groupID)?.groupType === GroupType.WorkingGroup
    ? SessionType.WorkingGroup
    : SessionType.Group
}

/** Stores the files of a message with the server, one after the other. */
async function sendFiles(session: Session, clientMsgID: string, signal: AbortSignal) {
  const { outbox, raise } = session
  const { message: written } = outbox.get(clientMsgID)!
  const files = await keepFiles(session, written)
  outbox.put({ ...outbox.get(clientMsgID)!, message: measured(written), files })
  const paths = Object.keys(files)
  for (const [index, path] of paths.entries()) {
    const tell = (percent: number) =>
      raise('sendMessageProgress', written, { progress: Math.floor((100 * index + percent) / paths.length) })
    const address = await storeFile(session, path, tell, signal)
    const unsent = outbox.get(clientMsgID)
    // The user has deleted it meanwhile.
    if (!unsent) return
    outbox.put({ ...unsent, message: readdressed(unsent.message, path, address) })
  }
}

/** Brings a message from the outbox to the server. */
async function deliver(session: Session, clientMsgID: string) {
  const { raise, server, messages, outbox, uploads, userID, acknowledge, cancelling } = session
  const { message: written } = outbox.get(clientMsgID)!
  const conversationID = conversationIDOf(written, userID)
  const cancel = new AbortController()
  cancelling.set(clientMsgID, cancel)
  const filesAhead = uploads.get(conversationID)
  try {
    if (pathsIn(written).length) {
      const upload = (filesAhead ?? Promise.resolve()).then(() =>
        sendFiles(session, clientMsgID, cancel.signal),
      )
      uploads.set(
        conversationID,
        upload.catch(() => undefined),
      )
      await upload
    } else if (filesAhead) await Promise.race([filesAhead, headStart(session)])
    const unsent = outbox.get(clientMsgID)
    if (!unsent) return
    const { message, push } = unsent
    const arrived = await server.ask('sendMessage', [message, push], ANY_TIME, cancel.signal)
    // This phone heard of it before it knew the message as unsent: an earlier try had arrived after all.
    if (acknowledge(arrived)) messages.put([arrived])
  } catch (error) {
    const unsent = outbox.get(clientMsgID)
    // Deleted, or here after all.
    if (!unsent || session.isClosed()) return
    const errCode = error instanceof Refusal ? error.errCode : SendMessageFailedType.Unknown
    const failed = { ...unsent.message, status: MessageStatus.Failed }
    outbox.change(clientMsgID, { status: MessageStatus.Failed })
    raise('sendMessageFailed', failed, { errCode, errMsg: (error as Error).message })
    const known = session.conversation(conversationID)
    if (!known || known.latestMsg.includes(clientMsgID)) showLatest(session, failed)
  } finally {
    cancelling.delete(clientMsgID)
  }
}

/** Sends a created message. That it arrived comes back from the server like everybody's messages. */
export function send(
  session: Session,
  created: Message,
  recvID: string,
  groupID: string,
  push: OfflinePushInfo,
) {
  const { outbox, userID, conversation, cancelling, now } = session
  const { clientMsgID } = created
  if (cancelling.has(clientMsgID)) return
  const failed = outbox.get(clientMsgID)
  if (failed) outbox.change(clientMsgID, { status: MessageStatus.Sending })
  else {
    const sessionType = sessionTypeOf(session, groupID)
    const status = MessageStatus.Sending
    const message: Message = { ...created, recvID, groupID, sessionType, status, sendTime: now() }
    const { maxSeq = 0 } = conversation(conversationIDOf(message, userID)) ?? {}
    outbox.put({ message, push, behind: maxSeq, files: attachedTo(message) })
  }
  showLatest(session, outbox.get(clientMsgID)!.message)
  void deliver(session, clientMsgID)
}

/** What was on its way when the app ended goes out now, in the order of writing. */
export function sendRest(session: Session) {
  for (const { message } of session.outbox.all())
    if (message.status === MessageStatus.Sending) void deliver(session, message.clientMsgID)
}

/** Forgets a message that waits to be sent, with its files. */
export function discard({ outbox, cancelling }: Pick<Session, 'outbox' | 'cancelling'>, clientMsgID: string) {
  const unsent = outbox.get(clientMsgID)
  if (!unsent) return
  outbox.remove(clientMsgID)
  cancelling.get(clientMsgID)?.abort()
  const others = new Set(outbox.all().flatMap(({ files }) => Object.values(files)))
  for (const id of Object.values(unsent.files)) if (!others.has(id)) release(id)
}
