/*
 * Builds new messages in two steps: a creator turns the app's arguments into content, and
 * `createMessage` adds id, sender, time and state. The creators need no session and send nothing.
 * File paths stay in the content as they are until sending.
 */
import { uuid } from '../device'
import { attachmentAt } from './attachments'
import { MessageStatus, MessageType } from './codes'
import { measured } from './files'
import { insideOf, quoted, saidIn, type Said } from './protocol'
import type { AtUserInfo, Message, PublicInfo } from './records'
import type { Session } from './session'

/**
 * `contentType` is demanded here so that no creator can leave out the kind.
 */
type Content = Said & Pick<Message, 'contentType'>

/** What a new message says, by the method that creates it. The arguments stand behind the operation id. */
export const creations = {
  createTextMessage: (text: string): Content => ({ contentType: MessageType.TEXTMESSAGE, content: text }),

  // An empty `quote` stays empty and is never parsed. A given one ends up as JSON text, whereas
  // `createQuoteMessage` stores the object itself.
  createTextAtMessage: (
    text: string,
    atUserList: string[],
    atUsersInfo: AtUserInfo[],
    /** A `Message` as JSON text, or empty. */
    quote: string,
  ): Content => ({
    contentType: MessageType.ATTEXTMESSAGE,
    atElem: {
      text,
      atUserList,
      atUsersInfo,
      quoteMessage: quote && JSON.stringify(quoted(JSON.parse(quote) as Message)),
    },
  }),

  createQuoteMessage: (text: string, quote: string): Content => ({
    contentType: MessageType.QUOTEMESSAGE,
    quoteElem: { text, quoteMessage: quoted(JSON.parse(quote) as Message) },
  }),

  // Paths are those of `attach`, or any that the phone can read. They become addresses when the message is sent.
  createImageMessageFromFullPath(path: string): Content {
    // Only pictures kept by `attachPicture` can have a small copy, made above 200,000 bytes. For
    // others the field is left out altogether.
    const snapshot = attachmentAt(path)?.snapshot
    return {
      contentType: MessageType.PICTUREMESSAGE,
      pictureElem: { sourcePicture: { url: path }, ...(snapshot && { snapshotPicture: { url: snapshot } }) },
    }
  },

  createSoundMessageFromFullPath: (path: string, duration: number): Content => ({
    contentType: MessageType.VOICEMESSAGE,
    soundElem: { sourceUrl: path, duration },
  }),

  createVideoMessageFromFullPath: (
    path: string,
    _type: string,
    duration: number,
    snapshot: string,
  ): Content => ({
    contentType: MessageType.VIDEOMESSAGE,
    videoElem: { videoUrl: path, snapshotUrl: snapshot, duration, snapshotHeight: 0 },
  }),

  createFileMessageFromFullPath: (path: string, fileName: string): Content => ({
    contentType: MessageType.FILEMESSAGE,
    fileElem: { fileName, fileSize: 0, sourceUrl: path },
  }),

  // The card travels as JSON text in `content`, so a reader has to parse it.
  createCardMessage: (user: PublicInfo): Content => ({
    contentType: MessageType.CARDMESSAGE,
    content: JSON.stringify(user),
  }),

  // Longitude comes before latitude. Both are numbers, so the compiler won't notice a swap.
  createLocationMessage: (description: string, longitude: number, latitude: number): Content => ({
    contentType: MessageType.LOCATIONMESSAGE,
    locationElem: { description, longitude, latitude },
  }),

  // Text passes unchanged, so that data already in JSON isn't encoded twice: `{a: 1}` becomes
  // `{"a":1}`, and that text stays the same.
  createCustomMessage: (data: object | string, extension: string, description: string): Content => ({
    contentType: MessageType.CUSTOMMESSAGE,
    customElem: { data: typeof data === 'string' ? data : JSON.stringify(data), extension, description },
  }),

  createMergerMessage: (multiMessage: Message[], title: string, abstractList: string[]): Content => ({
    contentType: MessageType.MERGERMESSAGE,
    mergeElem: { title, abstractList, multiMessage: multiMessage.map(insideOf) },
  }),

  // Takes over only what `saidIn` returns; id, sender and time are set anew by `createMessage`.
  createForwardMessage: (message: string) => saidIn(JSON.parse(message) as Message) as Content,
}

/** A new message, complete enough to be shown before it is sent. */
export function createMessage({ userID, lists, now }: Session, said: Content): Message {
  // The user's own record may not be there yet; name and picture are then empty.
  const me = lists.get('self', userID)
  // The order of fields decides: `content` before the spread is a default, while all after it
  // override what was said. The message has no recipient yet, and `sessionType` 0 is none of the
  // `SessionType` values. `withOwn` relies on `seq` 0 to recognise a message that only this phone
  // knows.
  return measured({
    content: '',
    ...said,
    clientMsgID: uuid(),
    seq: 0,
    sendID: userID,
    recvID: '',
    groupID: '',
    sessionType: 0,
    status: MessageStatus.Sending,
    sendTime: now(),
    senderNickname: me?.nickname ?? '',
    senderFaceUrl: me?.faceURL ?? '',
    isRead: false,
  })
}
