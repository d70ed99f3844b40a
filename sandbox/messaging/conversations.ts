import { GroupAtType, GroupStatus, MessageType, OptType, SessionType } from '@/kit/messaging/codes'
import { conversationIDWith } from '@/kit/messaging/protocol'
import type { Conversation, Message } from '@/kit/messaging/records'
import { search, wordsOf } from '@/kit/messaging/search'
import { report } from './reports'
import {
  createChannel,
  groupWith,
  personWith,
  refuse,
  type Answers,
  type Channel,
  type Kept,
  type Messaging,
  type Own,
  type Person,
} from './state'

/** The channel between two people, or of one with himself. */
export function channelBetween(
  im: Messaging,
  one: Person,
  other: Person,
  type: SessionType = SessionType.Single,
) {
  const key = [type, ...[one.info.userID, other.info.userID].sort()].join(' ')
  const found = im.channels.get(key)
  if (found) return found
  const channel = createChannel(type, '', () => [...new Set([one, other])])
  im.channels.set(key, channel)
  return channel
}

const partnerOf = ({ channel }: Own, me: Person) => channel.people().find((person) => person !== me) ?? me

/** How a person has a channel in his list; he gets it when the first message comes. */
export function ownOf(me: Person, channel: Channel): Own {
  const partner = channel.people().find((person) => person !== me) ?? me
  const conversationID = conversationIDWith(channel.type, channel.groupID || partner.info.userID)
  const own = me.conversations.get(conversationID) ?? {
    conversationID,
    channel,
    isListed: false,
    isPinned: false,
    recvMsgOpt: OptType.Nomal,
    unreadCount: 0,
    groupAtType: GroupAtType.AtNormal,
    from: channel.messages.length,
    until: Infinity,
  }
  me.conversations.set(conversationID, own)
  return own
}

export const isVisible = ({ from, until }: Own, me: Person, { message, hiddenFrom }: Kept) =>
  message.seq > from && message.seq <= until && !hiddenFrom.has(me.info.userID)

/** Kinds that only tell what happened and ask for nobody's attention. */
export const isTip = (type: MessageType) => type > 1000 && type !== MessageType.NOTIFICATION

/** Whether it counts as unread: a tip does where it says somebody's words, as an announcement does. */
export const isNews = (message: Message) => !isTip(message.contentType) || wordsOf(message).some(Boolean)

/** A person has seen everything up to a place; what another phone of his has read already stays read. */
export function see(own: Own, me: Person, upTo: number) {
  const unread = own.channel.messages
    .slice(upTo)
    .filter(
      (kept) => isVisible(own, me, kept) && kept.message.sendID !== me.info.userID && isNews(kept.message),
    )
  own.unreadCount = Math.min(own.unreadCount, unread.length)
}

/** What a message carries of its readers. */
export const readBy = (hasReadUserIDList: string[], groupMemberCount: number) => ({
  groupHasReadInfo: { hasReadUserIDList, hasReadCount: hasReadUserIDList.length, groupMemberCount },
})

/** A message as one person sees it. */
export function messageFor({ info: { userID } }: Person, { message, readers }: Kept): Message {
  const others = [...readers].filter((reader) => reader !== message.sendID)
  const isRead = message.sendID === userID ? others.length > 0 : readers.has(userID)
  const { attachedInfoElem } = message
  if (!attachedInfoElem) return { ...message, isRead }
  const { groupMemberCount } = attachedInfoElem.groupHasReadInfo
  return {
    ...message,
    isRead,
    attachedInfoElem: { ...attachedInfoElem, ...readBy(others, groupMemberCount) },
  }
}

export function conversationFor(im: Messaging, me: Person, own: Own): Conversation {
  const { channel, conversationID, isPinned, recvMsgOpt, unreadCount, groupAtType } = own
  const latest = channel.messages.findLast((kept) => isVisible(own, me, kept))
  const group = channel.groupID && groupWith(im, channel.groupID).info
  const partner = partnerOf(own, me).info
  return {
    conversationID,
    conversationType: channel.type,
    userID: group ? '' : partner.userID,
    groupID: channel.groupID,
    showName: group ? group.groupName : me.friends.get(partner.userID) || partner.nickname,
    faceURL: group ? group.faceURL : partner.faceURL,
    recvMsgOpt,
    unreadCount,
    groupAtType,
    maxSeq: Math.min(channel.messages.length, own.until),
    latestMsg: latest ? JSON.stringify(messageFor(me, latest)) : '',
    latestMsgSendTime: latest?.message.sendTime ?? 0,
    draftText: '',
    draftTextTime: 0,
    isPinned,
    isPrivateChat: channel.isPrivate,
    burnDuration: channel.burnDuration,
  }
}

/** Tells a person how a conversation of his looks now. */
export function showAgain(im: Messaging, me: Person, conversationID: string) {
  const own = me.conversations.get(conversationID)
  if (own?.isListed) report(me, 'onConversationChanged', [conversationFor(im, me, own)])
}

const mine = (me: Person, conversationID: string) =>
  me.conversations.get(conversationID) ?? refuse('会话不存在')

const placeOf = (im: Messaging, { channel }: Own, clientMsgID: string) => {
  const kept = im.messages.get(clientMsgID)
  return kept?.channel === channel ? kept.message.seq : refuse('消息不存在')
}

function change(im: Messaging, me: Person, conversationID: string, fields: Partial<Own>) {
  Object.assign(mine(me, conversationID), fields)
  showAgain(im, me, conversationID)
}

function channelWith(im: Messaging, me: Person, type: SessionType, sourceID: string) {
  if (type === SessionType.Single) return channelBetween(im, me, personWith(im, sourceID))
  const known = me.conversations.get(conversationIDWith(type, sourceID))
  if (known) return known.channel
  const group = im.groups.get(sourceID)
  return group?.members.has(me.info.userID) ? group.channel : refuse('会话不存在')
}

export const conversationAnswers = {
  getConversation: ({ im, me }, type, sourceID) =>
    conversationFor(im, me, ownOf(me, channelWith(im, me, type, sourceID))),

  getMessages({ im, me }, conversationID, before, count) {
    const own = me.conversations.get(conversationID)
    if (!own) return { messages: [], isEnd: true }
    const end = typeof before === 'number' ? before : placeOf(im, own, before)
    const older = own.channel.messages.slice(0, end - 1).filter((kept) => isVisible(own, me, kept))
    return { messages: older.slice(-count).map((kept) => messageFor(me, kept)), isEnd: older.length <= count }
  },
  getNewerMessages({ im, me }, conversationID, startClientMsgID, count) {
    const own = mine(me, conversationID)
    const newer = own.channel.messages
      .slice(placeOf(im, own, startClientMsgID))
      .filter((kept) => isVisible(own, me, kept))
    return newer.slice(0, count).map((kept) => messageFor(me, kept))
  },
  searchMessages({ im, me }, params) {
    const owns = params.conversationID
      ? [me.conversations.get(params.conversationID) ?? []].flat()
      : [...me.conversations.values()]
    const chats = owns.map((own) => ({
      conversation: conversationFor(im, me, own),
      messages: own.channel.messages
        .filter((kept) => isVisible(own, me, kept))
        .map((kept) => messageFor(me, kept)),
    }))
    return search(chats, params)
  },

  resetConversationGroupAtType: ({ im, me }, conversationID) =>
    change(im, me, conversationID, { groupAtType: GroupAtType.AtNormal }),
  pinConversation: ({ im, me }, conversationID, isPinned) => change(im, me, conversationID, { isPinned }),
  setConversationRecvMessageOpt: ({ im, me }, conversationIDList, recvMsgOpt) =>
    conversationIDList.forEach((id) => change(im, me, id, { recvMsgOpt })),

  /** The messages stay: a new one brings the conversation back, also one that the user had not seen yet. */
  removeConversation({ im, me }, conversationID, upTo) {
    const own = mine(me, conversationID)
    see(own, me, upTo)
    Object.assign(own, { isListed: own.unreadCount > 0, isPinned: false })
    report(me, 'onConversationDeleted', conversationID)
    if (own.isListed) return showAgain(im, me, conversationID)
    const group = im.groups.get(own.channel.groupID)
    if (group?.info.status !== GroupStatus.Dismissed) return
    group.members.delete(me.info.userID)
    report(me, 'onJoinedGroupDeleted', group.info)
  },
  clearConversation({ im, me }, conversationID, upTo) {
    const own = me.conversations.get(conversationID)
    if (!own) return
    own.from = Math.max(own.from, Math.min(upTo, own.channel.messages.length))
    see(own, me, own.from)
    report(me, 'onMessageDeleted', { conversationID, upTo: own.from })
    showAgain(im, me, conversationID)
  },
} satisfies Answers
