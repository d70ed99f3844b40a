import { NETWORK_TIMEOUT } from '../transfer'
import { GroupType, MessageStatus, SendMessageFailedType, SessionType } from './codes'
import { conversationIDOf, Refusal } from './protocol'
import type { Message, OfflinePushInfo } from './records'
import type { Session } from './session'

/** On a weak signal a message may take its time. */
const SENDING_TIME = NETWORK_TIMEOUT

function sessionTypeOf({ lists }: Session, groupID: string) {
  if (!groupID) return SessionType.Single
  return lists.get('groups', groupID)?.groupType === GroupType.WorkingGroup
    ? SessionType.WorkingGroup
    : SessionType.Group
}

/** The conversation list shows the message at once. */
function showLatest({ lists, opened, userID, showConversations }: Session, message: Message) {
  const id = conversationIDOf(message, userID)
  const conversation = lists.get('conversations', id) ?? opened.get(id)
  if (!conversation) return
  const latestMsg = JSON.stringify(message)
  showConversations([{ ...conversation, latestMsg, latestMsgSendTime: message.sendTime }])
}

/** Sends a created message. That it arrived comes back from the server like everybody's messages. */
export async function send(
  session: Session,
  created: Message,
  recvID: string,
  groupID: string,
  push: OfflinePushInfo,
) {
  const { raise, server, messages, unsent, sending, acknowledge } = session
  const message: Message = {
    ...created,
    recvID,
    groupID,
    sessionType: sessionTypeOf(session, groupID),
    status: MessageStatus.Sending,
    sendTime: Date.now(),
  }
  unsent.add(message.clientMsgID)
  sending.add(message.clientMsgID)
  messages.append(message)
  showLatest(session, message)
  try {
    const arrived = await server.ask('sendMessage', [message, push], SENDING_TIME)
    // This phone heard of it before it knew the message as unsent: an earlier try had arrived after all.
    if (acknowledge(arrived)) messages.put([arrived])
  } catch (error) {
    const errCode = error instanceof Refusal ? error.errCode : SendMessageFailedType.Unknown
    const failed = { status: MessageStatus.Failed }
    raise('sendMessageFailed', { ...message, ...failed }, { errCode, errMsg: (error as Error).message })
    messages.change([message.clientMsgID], ({ seq }) => (seq ? {} : failed))
  } finally {
    sending.delete(message.clientMsgID)
  }
}
