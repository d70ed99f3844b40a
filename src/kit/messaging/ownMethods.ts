import type { SessionType } from './codes'
import { historyPage, type HistoryPageParams } from './history'
import { conversationIDWith } from './protocol'
import type { Conversation } from './records'
import type { Session } from './session'

const lastTouched = ({ latestMsgSendTime, draftTextTime }: Conversation) =>
  Math.max(latestMsgSendTime, draftTextTime)

/** The order of conversations in a list: pinned ones first, then those touched last. */
export const compareConversations = (one: Conversation, other: Conversation) =>
  Number(other.isPinned) - Number(one.isPinned) || lastTouched(other) - lastTouched(one)

/** Methods that the phone answers from its own store, or with its help. */
export const ownMethods = {
  getSelfUserInfo({ lists, userID }: Session) {
    const self = lists.get('self', userID)
    if (!self) throw new Error('nothing has been loaded yet')
    return self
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

  getAllConversationList: ({ lists }: Session) => lists.all('conversations').sort(compareConversations),
  getTotalUnreadMsgCount: ({ totalUnread }: Session) => totalUnread(),

  /** Works also for somebody never written to. */
  async getOneConversation({ lists, opened, server }: Session, type: SessionType, sourceID: string) {
    const kept = lists.get('conversations', conversationIDWith(type, sourceID))
    if (kept) return kept
    const conversation = await server.ask('getConversation', [type, sourceID])
    opened.set(conversation.conversationID, conversation)
    return conversation
  },

  getAdvancedHistoryMessageList: (session: Session, params: HistoryPageParams) =>
    historyPage(session, params),
}
