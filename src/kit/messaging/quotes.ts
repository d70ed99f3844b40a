import { unpacked } from '../pages/address'
import { MessageType } from './codes'
import type { Message } from './records'

/** What a message answers to. */
export const quotedIn = ({ atElem, quoteElem }: Message) =>
  unpacked<Message>(atElem?.quoteMessage) ?? quoteElem?.quoteMessage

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
