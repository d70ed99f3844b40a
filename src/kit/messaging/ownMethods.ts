import { ANY_TIME, NETWORK_TIMEOUT } from '../transfer'
import { MessageStatus, SessionType } from './codes'
import { conversationWith, showLatest } from './conversations'
import { asQuotedNow, historyPage, newerMessages } from './history'
import { conversationIDOf, conversationIDWith, sourceOf } from './protocol'
import type { Conversation, LocalSearchParams, Message } from './records'
import { search } from './search'
import { discard } from './sending'
import type { Session } from './session'

const lastTouched = ({ latestMsgSendTime, draftTextTime }: Conversation) =>
  Math.max(latestMsgSendTime, draftTextTime)

/** Finds messages on the server, which knows all of them; without a connection among those that the phone holds. */
async function find({ server, messages, lists }: Session, params: LocalSearchParams) {
  if (server.isOpen()) return server.ask('searchMessages', [params])
  const held = await messages.all(params.conversationID)
  const chats = lists.all('conversations').map((conversation) => ({
    conversation,
    messages: held
      .filter(({ conversationID }) => conversationID === conversation.conversationID)
      .map(({ message }) => message),
  }))
  return search(chats, params)
}

/** The order of conversations in a list: pinned ones first, then those touched last. */
export const compareConversations = (one: Conversation, other: Conversation) =>
  Number(other.isPinned) - Number(one.isPinned) || lastTouched(other) - lastTouched(one)

/** Whether one of the words stands in one of the texts. */
const isFound = (keywords: string[], texts: (string | false)[]) =>
  keywords.some(
    (keyword) => keyword && texts.some((text) => text && text.toLowerCase().includes(keyword.toLowerCase())),
  )

/** How the conversation shows somebody who may not be the user himself. */
async function senderOf(session: Session, { groupID }: Message, sendID: string) {
  const { lists, userID, server } = session
  const self = lists.get('self', userID)
  if (sendID === userID && self) return self
  const found = groupID
    ? server.ask('getGroupMembersInfo', [groupID, [sendID]])
    : conversationWith(session, SessionType.Single, sendID).then(({ showName, faceURL }) => [
        { nickname: showName, faceURL },
      ])
  const [sender] = await found.catch(() => [])
  return { nickname: sender?.nickname ?? '', faceURL: sender?.faceURL ?? '' }
}

function countHere({ showConversations }: Session, conversation: Conversation, unreadHere: number) {
  const unreadCount = conversation.unreadCount + unreadHere - (conversation.unreadHere ?? 0)
  showConversations([{ ...conversation, unreadCount, unreadHere }])
}

/** Puts a message into a conversation that only this phone holds. One that is not read yet counts there. */
async function insert(
  session: Session,
  created: Message,
  target: Pick<Message, 'recvID' | 'groupID' | 'sessionType'>,
  sendID: string,
) {
  const { messages, userID } = session
  const { nickname, faceURL } = await senderOf(session, { ...created, ...target }, sendID)
  const message: Message = {
    ...created,
    ...target,
    sendID,
    senderNickname: nickname,
    senderFaceUrl: faceURL,
    seq: 0,
    status: MessageStatus.Succeed,
    isRead: true,
  }
  const source = sourceOf(conversationIDOf(message, userID))
  const conversation = await conversationWith(session, ...source).catch(() => undefined)
  await messages.append(message, conversation?.maxSeq ?? 0)
  if (conversation && message.sendTime >= conversation.latestMsgSendTime) showLatest(session, message)
  const known = session.conversation(conversationIDOf(message, userID))
  if (known && !created.isRead) countHere(session, known, (known.unreadHere ?? 0) + 1)
  return message
}

/** The place of the last message that this phone knows: what is on its way meanwhile lies behind it. */
const lastKnown = (session: Session, conversationID: string) =>
  session.conversation(conversationID)?.maxSeq ?? 0

const clear = (session: Session, conversationID: string) =>
  session.server.ask('clearConversation', [conversationID, lastKnown(session, conversationID)])

/** Methods that the phone answers from its own store, or with its help. */
export const ownMethods = {
  /** On a new phone it comes with the first load, which a weak signal may hold up. */
  async getSelfUserInfo({ lists, userID, server }: Session) {
    if (!lists.get('self', userID)) await server.opened()
    return lists.get('self', userID)!
  },

  getFriendList: ({ lists }: Session) => lists.all('friends').map((friendInfo) => ({ friendInfo })),
  getBlackList: ({ lists }: Session) => lists.all('blacks'),
  getJoinedGroupList: ({ lists }: Session) => lists.all('groups'),
  getRecvFriendApplicationList: ({ lists, userID }: Session) =>
    lists.all('friendApplications').filter(({ toUserID }) => toUserID === userID),
  getSendFriendApplicationList: ({ lists, userID }: Session) =>
    lists.all('friendApplications').filter(({ fromUserID }) => fromUserID === userID),
  getRecvGroupApplicationList: ({ lists, userID }: Session) =>
    lists.all('groupApplications').filter((application) => application.userID !== userID),
  getSendGroupApplicationList: ({ lists, userID }: Session) =>
    lists.all('groupApplications').filter((application) => application.userID === userID),

  searchFriends: (
    { lists }: Session,
    query: {
      keywordList: string[]
      isSearchUserID: boolean
      isSearchNickname: boolean
      isSearchRemark: boolean
    },
  ) =>
    lists
      .all('friends')
      .filter(({ userID, nickname, remark }) =>
        isFound(query.keywordList, [
          query.isSearchUserID && userID,
          query.isSearchNickname && nickname,
          query.isSearchRemark && remark,
        ]),
      ),
  searchGroups: (
    { lists }: Session,
    query: { keywordList: string[]; isSearchGroupID: boolean; isSearchGroupName: boolean },
  ) =>
    lists
      .all('groups')
      .filter(({ groupID, groupName }) =>
        isFound(query.keywordList, [query.isSearchGroupID && groupID, query.isSearchGroupName && groupName]),
      ),

  getAllConversationList: ({ lists }: Session) => lists.all('conversations').sort(compareConversations),
  getTotalUnreadMsgCount: ({ totalUnread }: Session) => totalUnread(),

  getOneConversation: conversationWith,
  /** Leaves out what doesn't exist. */
  async getMultipleConversation(session: Session, conversationIDList: string[]) {
    const found = await Promise.all(
      conversationIDList.map((id) => conversationWith(session, ...sourceOf(id)).catch(() => [])),
    )
    return found.flat()
  },

  /** The empty text clears it. */
  setConversationDraft(session: Session, conversationID: string, draftText: string) {
    const known = session.conversation(conversationID)
    if (!known || known.draftText === draftText) return
    const { lists, raise, showConversations, now } = session
    if (draftText || known.latestMsg || known.maxSeq)
      return showConversations([{ ...known, draftText, draftTextTime: draftText ? now() : 0 }])
    // Only the draft had brought it into the list.
    lists.drop('conversations', conversationID)
    raise('onConversationDeleted', conversationID)
  },

  /**
   * Clears the unread count up to the last of these messages, without any up to the last that this phone knows:
   * what is on its way meanwhile stays unread.
   */
  async markMessageAsReadByConID(session: Session, conversationID: string, messageIDList: string[]) {
    const known = session.conversation(conversationID)
    if (known?.unreadHere) countHere(session, known, 0)
    const upTo = lastKnown(session, conversationID)
    await session.server.ask('markConversation', [conversationID, messageIDList, upTo], ANY_TIME)
  },

  /** Only what this phone knows goes. */
  clearC2CHistoryMessageFromLocalAndSvr: (session: Session, userID: string) =>
    clear(session, conversationIDWith(SessionType.Single, userID)),
  clearGroupHistoryMessageFromLocalAndSvr: (session: Session, groupID: string) =>
    clear(session, conversationIDWith(SessionType.Group, groupID)),
  deleteConversationFromLocalAndSvr: (session: Session, conversationID: string) =>
    session.server.ask('removeConversation', [conversationID, lastKnown(session, conversationID)]),

  getAdvancedHistoryMessageList: historyPage,
  getHistoryMessageListReverse: newerMessages,

  async searchLocalMessages(session: Session, params: LocalSearchParams) {
    const found = await find(session, params)
    const items = found.map(async (item) => ({
      ...item,
      messageList: await asQuotedNow(session, item.messageList),
    }))
    return { searchResultItems: await Promise.all(items) }
  },

  insertSingleMessageToLocalStorage: (session: Session, message: Message, recvID: string, sendID: string) =>
    insert(session, message, { recvID, groupID: '', sessionType: SessionType.Single }, sendID),
  insertGroupMessageToLocalStorage: (session: Session, message: Message, groupID: string, sendID: string) =>
    insert(session, message, { recvID: '', groupID, sessionType: SessionType.Group }, sendID),

  /** A message that was not sent yet never goes out. */
  async deleteMessageFromLocalAndSvr(session: Session, message: Message) {
    const { clientMsgID } = message
    const conversationID = conversationIDOf(message, session.userID)
    const isUnsent = session.outbox.get(clientMsgID)
    const time = isUnsent && NETWORK_TIMEOUT
    const deletion = session.server.ask('deleteMessage', [conversationID, clientMsgID], time)
    if (!isUnsent) return deletion
    discard(session, clientMsgID)
    // It may have arrived after all.
    deletion.catch(console.warn)
  },
}
