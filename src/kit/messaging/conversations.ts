import type { SessionType } from './codes'
import { conversationIDOf, conversationIDWith, sourceOf } from './protocol'
import type { Message } from './records'
import type { Session } from './session'

/** The user's conversation with somebody or in a group; works also for somebody never written to. */
export async function conversationWith(session: Session, type: SessionType, sourceID: string) {
  const { conversation, opened, server } = session
  const known = conversation(conversationIDWith(type, sourceID))
  if (known) return known
  const fetched = await server.ask('getConversation', [type, sourceID])
  opened.set(fetched.conversationID, fetched)
  return fetched
}

/** The conversation list shows the message at once, or as soon as it knows with whom that is. */
export function showLatest(session: Session, message: Message) {
  const id = conversationIDOf(message, session.userID)
  const known = session.conversation(id)
  const latest = { latestMsg: JSON.stringify(message), latestMsgSendTime: message.sendTime }
  if (known) return session.showConversations([{ ...known, ...latest }])
  conversationWith(session, ...sourceOf(id))
    .then(() => {
      const unsent = session.outbox.get(message.clientMsgID)
      if (unsent) showLatest(session, unsent.message)
    })
    .catch(console.warn)
}
