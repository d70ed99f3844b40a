import { emit } from '@/kit/events'
import { IMApi, offlinePushInfo, read, uuidv4 } from './compatibleIM'
import { MessageStatus, SessionType } from './imConstants'
import { inCurrentConversation } from './incoming'
import type { Conversation, Message } from './records'
import { store } from './store'

const send = (message: Message) =>
  IMApi.sendMessage(uuidv4(), JSON.stringify(message), message.recvID, message.groupID, offlinePushInfo)

type Target = Partial<Pick<Conversation, 'userID' | 'groupID'>>

/**
 * Sends a message that `IMApi` has created to a user or a group, and shows it where that chat is open. What becomes
 * of it is told by events, which the open chat follows.
 */
export function sendTo({ userID, groupID }: Target, created: string) {
  const message: Message = {
    ...(read(created) as Message),
    recvID: userID ?? '',
    groupID: groupID ?? '',
    sessionType: groupID ? SessionType.Group : SessionType.Single,
  }
  if (inCurrentConversation(message)) {
    store.message.pushNewMessage(message)
    emit('ScrollToBottom', false)
  }
  send(message)
}

/** Forwards what a chat has handed to a chooser, a message or a list of them, each by itself. */
export function forwardTo(target: Target, forwarded: string) {
  for (const message of [JSON.parse(forwarded) as Message | Message[]].flat())
    sendTo(target, IMApi.createForwardMessage(uuidv4(), JSON.stringify(message)))
}

/** Tries a failed message again, to whom it was written. */
export function sendAgain(message: Message) {
  store.message.updateOneMessage({
    message,
    type: 'KeyWords',
    keyWords: { key: 'status', value: MessageStatus.Sending },
  })
  send(message)
}
