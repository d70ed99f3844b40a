import { MessageStatus, SessionType } from './codes'
import type { ServerEvent, ServerPayload } from './events'
import type { Snapshot } from './lists'
import type { ServerMethods } from './methods'
import type { Conversation, LocalSearchParams, Message, OfflinePushInfo, SearchResultItem } from './records'

/** Changes that the phone's own store follows and the app does not hear of. */
interface QuietChanges {
  messagesRead: string[]
}
type Reports = { [Name in ServerEvent]: ServerPayload<Name> } & QuietChanges
export type Change = { [Name in keyof Reports]: { event: Name; record: Reports[Name] } }[keyof Reports]

/** What a phone says on a fresh connection; without `world` it holds nothing yet. */
export interface Login {
  userID: string
  token: string
  /** Phones of one platform displace each other, by the device they are. */
  platform: number
  device: string
  /** The client has just started, and did not only lose its connection. */
  isStart: boolean
  world?: string
  position?: number
}

/** What the client itself asks, besides the methods that the app calls. */
interface ServerQuestions {
  /** Answers the message as it stands on the server, also when it came there with an earlier try. */
  sendMessage(message: Message, push: OfflinePushInfo): Message
  /** Messages before a place in the conversation, or before a message, oldest first. */
  getMessages(
    conversationID: string,
    before: number | string,
    count: number,
  ): { messages: Message[]; isEnd: boolean }
  /** Messages behind one, oldest first. */
  getNewerMessages(conversationID: string, startClientMsgID: string, count: number): Message[]
  deleteMessage(conversationID: string, clientMsgID: string): void
  searchMessages(params: LocalSearchParams): SearchResultItem[]
  getConversation(type: SessionType, sourceID: string): Conversation
  /** The user has seen everything up to the last of these messages, or without any up to a place. */
  markConversation(conversationID: string, messageIDList: string[], upTo: number): void
  /** The messages up to a place are gone for the user. */
  clearConversation(conversationID: string, upTo: number): void
  /** The conversation leaves the list, unless something behind that place is unread. */
  removeConversation(conversationID: string, upTo: number): void
}
export type Answered = ServerMethods & ServerQuestions

export type ClientFrame =
  | { login: Login }
  | { ping: true }
  | {
      [Name in keyof Answered]: { id: string; method: Name; args: Parameters<Answered[Name]> }
    }[keyof Answered]

export type ServerFrame =
  | { changes: Change[]; /** Missing for what only concerns this moment. */ position?: number }
  /** The phone knows nothing of this world yet: everything follows. */
  | { beginning: true }
  | { snapshot: Snapshot; world: string; position: number }
  /** Everything missed has been sent; from now on the phone may ask. */
  | { welcome: true; /** The server's clock, in milliseconds. */ now: number }
  /** The session is over, with a `SessionError`. */
  | { refused: number; reason: string }
  | { pong: true }
  | { id: string; data: unknown }
  | { id: string; errCode: number; errMsg: string }

const said = [
  ...(['contentType', 'content', 'atElem', 'quoteElem', 'mergeElem', 'customElem', 'locationElem'] as const),
  ...(['pictureElem', 'soundElem', 'videoElem', 'fileElem'] as const),
]
export type Said = Partial<Pick<Message, (typeof said)[number]>>

/** What its author says with a message, without what is known of its way. */
export const saidIn = (message: Message): Said =>
  Object.fromEntries(said.filter((field) => field in message).map((field) => [field, message[field]]))

/** A message inside of another one: what was said, by whom and when, and nothing of the phone it comes from. */
export const insideOf = (message: Message): Message => ({
  clientMsgID: message.clientMsgID,
  seq: message.seq,
  sendID: message.sendID,
  recvID: message.recvID,
  groupID: message.groupID,
  sessionType: message.sessionType,
  senderNickname: message.senderNickname,
  senderFaceUrl: message.senderFaceUrl,
  sendTime: message.sendTime,
  contentType: message.contentType,
  content: message.content,
  status: MessageStatus.Succeed,
  isRead: true,
  ...saidIn(message),
  // An announcement says its words there.
  ...(message.notificationElem && { notificationElem: message.notificationElem }),
})

/** A quoted message holds what it said, not what it quoted or merged itself. */
export function quoted(message: Message): Message {
  const { quoteElem, atElem, mergeElem, ...rest } = insideOf(message)
  return {
    ...rest,
    ...(quoteElem && { quoteElem: { text: quoteElem.text } }),
    ...(atElem && { atElem: { ...atElem, quoteMessage: '' } }),
    ...(mergeElem && { mergeElem: { ...mergeElem, multiMessage: [] } }),
  }
}

/** A call that failed, as the app sees it. */
export class Refusal extends Error {
  constructor(
    readonly errCode: number,
    message: string,
  ) {
    super(message)
  }
}

/** A user's conversation with a peer, a group or a sender of notices. */
export const conversationIDWith = (type: SessionType, sourceID: string) =>
  `${type === SessionType.Single ? 'single' : type === SessionType.Notification ? 'notification' : 'group'}_${sourceID}`

/** What `conversationIDWith` was given. */
export function sourceOf(conversationID: string): [SessionType, sourceID: string] {
  const [kind = ''] = conversationID.split('_', 1)
  const type = { single: SessionType.Single, notification: SessionType.Notification }[kind]
  return [type ?? SessionType.Group, conversationID.slice(kind.length + 1)]
}

/** The conversation in which a user finds a message. */
export const conversationIDOf = ({ groupID, sessionType, sendID, recvID }: Message, me: string) =>
  groupID
    ? conversationIDWith(SessionType.Group, groupID)
    : conversationIDWith(sessionType || SessionType.Single, sendID === me ? recvID : sendID)
