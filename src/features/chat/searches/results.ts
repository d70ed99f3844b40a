import { parseMessageByType } from '@/features/messaging'
import type { Message } from '@/kit/messaging/records'

/** Somebody, a group, a chat or a message, as searches show it. */
export interface Result {
  key: string
  name: string
  face: string
  isGroup?: boolean
  /** The second line. */
  text?: string
  /** Milliseconds. */
  time?: number
}

export const messageResult = (message: Message): Result => ({
  key: message.clientMsgID,
  name: message.senderNickname,
  face: message.senderFaceUrl,
  text: parseMessageByType(message),
  time: message.sendTime,
})
