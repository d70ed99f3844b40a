/*
 * Takes messages into a channel, hands them to its people and changes them later, when they are
 * read, revoked or deleted. What people send, what `tell` says of a group and the notice about
 * private chat all go through `post`, which numbers, stores and reports them. A stored message is
 * one `Kept` that both the channel and `im.messages` point to, so a change found by its id shows
 * in both. Typing goes past all this and leaves nothing stored.
 */
import { uuid } from '@/kit/device'
import { GroupAtType, MessageStatus, MessageType, SessionType } from '@/kit/messaging/codes'
import { saidIn } from '@/kit/messaging/protocol'
import type { Message, NotificationDetail, PublicInfo, RevokedInfo } from '@/kit/messaging/records'
import {
  channelBetween,
  isNews,
  isTip,
  isVisible,
  messageFor,
  ownOf,
  readBy,
  see,
  showAgain,
} from './conversations'
import { report, signal } from './reports'
import { checkRevoking, checkSending } from './rights'
import {
  findPerson,
  groupWith,
  personWith,
  refuse,
  type Answers,
  type Channel,
  type Group,
  type Kept,
  type Messaging,
  type Person,
  type Who,
} from './state'

/** Kinds under which the server tells something. */
const told: MessageType[] = [
  MessageType.REVOKEMESSAGE,
  MessageType.ADVANCEREVOKEMESSAGE,
  MessageType.HASREADRECEIPTMESSAGE,
  MessageType.TYPINGMESSAGE,
]
/**
 * Asked only of what people send: `tell` and the notice about private chat call `post` directly.
 */
const mayBeSent = (type: MessageType) => type < 1000 && !told.includes(type)

const AT_ALL = 'AtAllTag'

/** The mark that a message leaves on the conversation of somebody it mentions. */
function mentionOf({ atElem }: Message, userID: string) {
  // A changed client may send anything in its place.
  const mentioned = [atElem?.atUserList ?? []].flat()
  const atMe = mentioned.includes(userID)
  // For a list with `AtAllTag` and `u1`, `u1` gets `AtAllAtMe` and everybody else `AtAll`. With no
  // mention the result is `undefined`, which lets `post` keep the mark that is there.
  if (mentioned.includes(AT_ALL)) return atMe ? GroupAtType.AtAllAtMe : GroupAtType.AtAll
  return atMe ? GroupAtType.AtMe : undefined
}

/** In a group people go by the name that they have there. */
const nameIn = (im: Messaging, groupID: string, { info }: Person) =>
  im.groups.get(groupID)?.members.get(info.userID)?.nickname || info.nickname

/** Gives a message its place in the channel and hands it to everybody there. */
export function post(im: Messaging, channel: Channel, sender: Person, said: Partial<Message>) {
  const people = channel.people()
  const owns = new Map(people.map((person) => [person, ownOf(person, channel)]))
  // What stands after `...said` can't be set by the sender: number, names, time and status come
  // from here. Before it are mere defaults. `seq` counts from 1, so the message after four others
  // gets 5. In a channel without a group `recvID` is the other person, or the sender if nobody
  // else is there.
  const message: Message = {
    clientMsgID: uuid(),
    contentType: MessageType.TEXTMESSAGE,
    content: '',
    ...said,
    seq: channel.messages.length + 1,
    sendID: sender.info.userID,
    senderNickname: nameIn(im, channel.groupID, sender),
    senderFaceUrl: sender.info.faceURL,
    recvID: channel.groupID ? '' : (people.find((person) => person !== sender) ?? sender).info.userID,
    groupID: channel.groupID,
    sessionType: channel.type,
    status: MessageStatus.Succeed,
    sendTime: im.now(),
    isRead: false,
    ...((channel.groupID || channel.isPrivate) && {
      attachedInfoElem: {
        isPrivateChat: channel.isPrivate && !isTip(said.contentType ?? MessageType.TEXTMESSAGE),
        burnDuration: channel.burnDuration,
        ...readBy([], people.length),
      },
    }),
  }
  const kept: Kept = { message, channel, readers: new Set(), hiddenFrom: new Set() }
  channel.messages.push(kept)
  im.messages.set(message.clientMsgID, kept)

  for (const [person, own] of owns) {
    // Who sends notices doesn't read them.
    if (person === sender && channel.type === SessionType.Notification) continue
    own.isListed = true
    if (person !== sender) {
      if (isNews(message)) own.unreadCount++
      // An earlier mark survives a message that mentions nobody.
      own.groupAtType = mentionOf(message, person.info.userID) ?? own.groupAtType
    }
    report(person, 'onRecvNewMessages', [messageFor(person, kept)])
    showAgain(im, person, own.conversationID)
  }
  return kept
}

/** People in a notice by the names that they have in the group. */
function named(im: Messaging, groupID: string, value: unknown): unknown {
  if (Array.isArray(value)) return value.map((item) => named(im, groupID, item))
  // Only lists are looked into, not the fields of a record. What doesn't lead to a known person,
  // such as the group's info, passes unchanged.
  const person = findPerson(im, (value as Partial<PublicInfo> | undefined)?.userID ?? '')
  return person ? { ...(value as PublicInfo), nickname: nameIn(im, groupID, person) } : value
}

/** Tells a group what somebody did in it. */
export function tell(
  im: Messaging,
  group: Group,
  contentType: MessageType,
  who: Person,
  detail: NotificationDetail,
) {
  const told = Object.entries(detail).map(([field, value]) => [field, named(im, group.info.groupID, value)])
  // The names are written into the text here, so a later change of nickname leaves old notices as
  // they were.
  const notificationElem = { detail: JSON.stringify(Object.fromEntries(told)), defaultTips: '' }
  post(im, group.channel, who, { contentType, notificationElem })
}

function keptFor(im: Messaging, me: Person, clientMsgID: string) {
  const kept = im.messages.get(clientMsgID)
  // An unknown id, a channel that the person isn't in and a message that the person can't see all
  // give `undefined`, so callers can't tell them apart.
  const isThere = kept?.channel.people().includes(me) && isVisible(ownOf(me, kept.channel), me, kept)
  return isThere ? kept : undefined
}

/** Marks messages of others read and tells those who sent them. Of those that are gone nobody hears. */
function markRead({ im, me }: Who, ids: string[], event: 'onRecvC2CReadReceipt' | 'onRecvGroupReadReceipt') {
  const { userID } = me.info
  const unread = ids
    .flatMap((id) => keptFor(im, me, id) ?? [])
    .filter(({ readers, message }) => !readers.has(userID) && message.sendID !== userID)
  // One report for each sender: three messages by two people make two. The `groupID` is that of
  // the first message, so the ids should come from one conversation.
  for (const sender of new Set(unread.map(({ message }) => message.sendID))) {
    const read = unread.filter(({ message }) => message.sendID === sender)
    const { groupID } = read[0]!.message
    const msgIDList = read.map(({ message }) => message.clientMsgID)
    report(personWith(im, sender), event, [{ userID, msgIDList, ...(groupID && { groupID }) }])
  }
  if (!unread.length) return
  // Marked before `messagesRead` goes out; asking again for the same ids then finds nothing unread
  // and reports nothing.
  for (const { readers } of unread) readers.add(userID)
  report(
    me,
    'messagesRead',
    unread.map(({ message }) => message.clientMsgID),
  )
}

/** Messages burn only between two people. */
function singleChannel(me: Person, conversationID: string) {
  const channel = me.conversations.get(conversationID)?.channel
  // Looked up among the person's own conversations, so one of other people is refused just like a
  // group.
  return channel?.type === SessionType.Single ? channel : refuse('会话不存在')
}

export const messageAnswers = {
  sendMessage({ im, me }, message) {
    const { clientMsgID = uuid(), recvID, groupID } = message
    // Comes before `checkSending`: a repeated message gets its answer even if the sender may no
    // longer write there, and it isn't posted again.
    const known = im.messages.get(clientMsgID)
    if (known) {
      // Sent again because its answer got lost.
      if (known.message.sendID !== me.info.userID) refuse('消息编号重复')
      showAgain(im, me, ownOf(me, known.channel).conversationID)
      return messageFor(me, known)
    }
    const channel = groupID ? groupWith(im, groupID).channel : channelBetween(im, me, personWith(im, recvID))
    checkSending(im, me, channel)
    if (!mayBeSent(message.contentType)) refuse('消息类型错误')
    // `clientMsgID` is passed on its own so that an id made up here is the one stored, under which
    // later calls find the message.
    return messageFor(me, post(im, channel, me, { ...saidIn(message), clientMsgID }))
  },

  markConversation({ im, me }, conversationID, messageIDList, upTo) {
    const own = me.conversations.get(conversationID)
    if (!own) return
    const seen = messageIDList.flatMap((id) => im.messages.get(id) ?? [])
    // The furthest of the given messages counts, and those of other channels count as 0: with 3
    // and 8 from here and 20 from elsewhere, `last` is 8. Without ids `upTo` decides.
    const last = messageIDList.length
      ? Math.max(0, ...seen.map(({ channel, message }) => (channel === own.channel ? message.seq : 0)))
      : upTo
    see(own, me, last)
    showAgain(im, me, conversationID)
  },

  setOneConversationPrivateChat({ im, me }, conversationID, isPrivate) {
    const channel = singleChannel(me, conversationID)
    // Set before the notice is posted. `post` writes the flag into each message, so those stored
    // earlier keep the one they had.
    channel.isPrivate = isPrivate
    const notificationElem = { detail: JSON.stringify({ isPrivate }), defaultTips: '' }
    post(im, channel, me, { contentType: MessageType.BURNMESSAGECHANGE, notificationElem })
  },
  setOneConversationBurnDuration({ im, me }, conversationID, seconds) {
    const channel = singleChannel(me, conversationID)
    // Applies to messages posted from now on. No notice is written; both people just get the
    // conversation anew.
    channel.burnDuration = seconds
    for (const person of channel.people()) showAgain(im, person, ownOf(person, channel).conversationID)
  },

  markC2CMessageAsRead: (who, _userID, ids) => markRead(who, ids, 'onRecvC2CReadReceipt'),
  markGroupMessageAsRead: (who, _groupID, ids) => markRead(who, ids, 'onRecvGroupReadReceipt'),

  newRevokeMessage({ im, me }, { clientMsgID }) {
    const kept = keptFor(im, me, clientMsgID) ?? refuse('消息不存在')
    checkRevoking(im, me, kept)
    // Revoking twice is no error, but nobody is told a second time.
    if (kept.message.contentType === MessageType.ADVANCEREVOKEMESSAGE) return
    const revoked: RevokedInfo = {
      clientMsgID,
      revokerID: me.info.userID,
      revokerNickname: nameIn(im, kept.channel.groupID, me),
      sourceMessageSendID: kept.message.sendID,
      sourceMessageSenderNickname: kept.message.senderNickname,
    }
    // Nothing of what it said stays behind.
    const rest = Object.entries(kept.message).filter(([name]) => !name.endsWith('Elem'))
    // `seq`, sender and time stay, so the message keeps its place and the numbers have no gap.
    // Fields such as `atElem` and `attachedInfoElem` are gone, and `content` now says who revoked
    // it.
    kept.message = {
      ...(Object.fromEntries(rest) as unknown as Message),
      contentType: MessageType.ADVANCEREVOKEMESSAGE,
      content: JSON.stringify(revoked),
    }
    for (const person of kept.channel.people()) {
      report(person, 'onNewRecvMessageRevoked', revoked)
      showAgain(im, person, ownOf(person, kept.channel).conversationID)
    }
  },

  /** Also a message that never got here: the phone follows. */
  deleteMessage({ im, me }, conversationID, clientMsgID) {
    // Hides the message from this person alone; it stays in the channel for the others.
    im.messages.get(clientMsgID)?.hiddenFrom.add(me.info.userID)
    report(me, 'onMessageDeleted', { conversationID, ids: [clientMsgID] })
    showAgain(im, me, conversationID)
  },

  typingStatusUpdate({ im, me }, userID) {
    // Whoever is blocked gets no error and so doesn't learn of it.
    if (personWith(im, userID).blacks.has(me.info.userID)) return
    const { nickname: senderNickname, faceURL: senderFaceUrl, userID: sendID } = me.info
    // Nothing is added to the channel, and `seq` 0 can't clash with a posted message, whose
    // numbers start at 1.
    signal(personWith(im, userID), 'onRecvNewMessages', [
      {
        clientMsgID: uuid(),
        seq: 0,
        sendID,
        recvID: userID,
        groupID: '',
        senderNickname,
        senderFaceUrl,
        sessionType: SessionType.Single,
        contentType: MessageType.TYPINGMESSAGE,
        content: 'yes',
        status: MessageStatus.Succeed,
        sendTime: im.now(),
        isRead: false,
      },
    ])
  },
} satisfies Answers
