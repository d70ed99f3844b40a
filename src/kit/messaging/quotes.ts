import { unpacked } from '../pages/address'
import { MessageType } from './codes'
import type { Message } from './records'

/** What a message answers to; anybody can send what is no message in its place. */
export function quotedIn({ atElem, quoteElem }: Message) {
  const quoted = unpacked<Message>(atElem?.quoteMessage) ?? quoteElem?.quoteMessage
  return typeof quoted?.clientMsgID === 'string' ? quoted : undefined
}

/** An answer no longer tells what it quotes once that was taken back, as the new content of that says. */
export function withoutQuote(answer: Message, content: string): Message {
  const { quoteElem, atElem } = answer
  const quoteMessage = { ...quotedIn(answer)!, contentType: MessageType.ADVANCEREVOKEMESSAGE, content }
  return {
    ...answer,
    ...(quoteElem && { quoteElem: { ...quoteElem, quoteMessage } }),
    ...(atElem && { atElem: { ...atElem, quoteMessage: JSON.stringify(quoteMessage) } }),
  }
}
