import { uuid } from '../device'
import { MessageStatus, MessageType } from './codes'
import { saidIn, type Said } from './protocol'
import type { AtUserInfo, Message, PublicInfo } from './records'
import type { Session } from './session'

type Content = Said & Pick<Message, 'contentType'>

/** What a new message says, by the method that creates it. The arguments stand behind the operation id. */
export const creations = {
  createTextMessage: (text: string): Content => ({ contentType: MessageType.TEXTMESSAGE, content: text }),

  createTextAtMessage: (
    text: string,
    atUserList: string[],
    atUsersInfo: AtUserInfo[],
    quoteMessage: string,
  ): Content => ({
    contentType: MessageType.ATTEXTMESSAGE,
    atElem: { text, atUserList, atUsersInfo, quoteMessage },
  }),

  createQuoteMessage: (text: string, quoted: string): Content => ({
    contentType: MessageType.QUOTEMESSAGE,
    quoteElem: { text, quoteMessage: JSON.parse(quoted) as Message },
  }),

  createCardMessage: (user: PublicInfo): Content => ({
    contentType: MessageType.CARDMESSAGE,
    content: JSON.stringify(user),
  }),

  createLocationMessage: (description: string, longitude: number, latitude: number): Content => ({
    contentType: MessageType.LOCATIONMESSAGE,
    locationElem: { description, longitude, latitude },
  }),

  createCustomMessage: (data: object | string, extension: string, description: string): Content => ({
    contentType: MessageType.CUSTOMMESSAGE,
    customElem: { data: typeof data === 'string' ? data : JSON.stringify(data), extension, description },
  }),

  createMergerMessage: (multiMessage: Message[], title: string, abstractList: string[]): Content => ({
    contentType: MessageType.MERGERMESSAGE,
    mergeElem: { title, abstractList, multiMessage },
  }),

  createForwardMessage: (message: string) => saidIn(JSON.parse(message) as Message) as Content,
}

/** A new message, complete enough to be shown before it is sent. */
export function createMessage({ userID, lists }: Session, said: Content): Message {
  const me = lists.get('self', userID)
  return {
    content: '',
    ...said,
    clientMsgID: uuid(),
    seq: 0,
    sendID: userID,
    recvID: '',
    groupID: '',
    sessionType: 0,
    status: MessageStatus.Sending,
    sendTime: Date.now(),
    senderNickname: me?.nickname ?? '',
    senderFaceUrl: me?.faceURL ?? '',
    isRead: false,
  }
}
