import { contact } from './contact'
import { conversation } from './conversation'
import { message } from './message'
import { user } from './user'

/**
 * What the messaging pages share. Pages read `store.store…`, which templates and computed values follow, and
 * change it only through the operations of its parts: `store.contact.getFriendList()`. Records and lists are
 * replaced, never changed in place.
 */
export const store = {
  user,
  contact,
  conversation,
  message,

  get storeSelfInfo() {
    return user.state.selfInfo
  },
  get storeCurrentUserID() {
    return user.state.selfInfo.userID
  },
  get storeAppConfig() {
    return user.state.appConfig
  },
  get storeAuthData() {
    return user.state.authData
  },
  get storeIsSyncing() {
    return user.state.isSyncing
  },
  get storeIsConnected() {
    return user.state.isConnected
  },
  get storeRootFontSize() {
    return user.state.rootFontSize
  },
  get storeFriendList() {
    return contact.state.friendList
  },
  get storeBlackList() {
    return contact.state.blackList
  },
  get storeGroupList() {
    return contact.state.groupList
  },
  get storeRecvFriendApplications() {
    return contact.state.recvFriendApplications
  },
  get storeSentFriendApplications() {
    return contact.state.sentFriendApplications
  },
  get storeRecvGroupApplications() {
    return contact.state.recvGroupApplications
  },
  get storeSentGroupApplications() {
    return contact.state.sentGroupApplications
  },
  get storeUnHandleFriendApplicationNum() {
    return contact.state.unHandleFriendApplicationNum
  },
  get storeUnHandleGroupApplicationNum() {
    return contact.state.unHandleGroupApplicationNum
  },
  get storeConversationList() {
    return conversation.state.conversationList
  },
  get storeCurrentConversation() {
    return conversation.state.currentConversation
  },
  get storeUnReadCount() {
    return conversation.state.unReadCount
  },
  get storeCurrentGroup() {
    return conversation.state.currentGroup
  },
  get storeCurrentMemberInGroup() {
    return conversation.state.currentMemberInGroup
  },
  get storeHistoryMessageList() {
    return message.state.historyMessageList
  },
  get storePreviewImageList() {
    return message.state.previewImageList
  },
  get storeHasMoreMessage() {
    return message.state.hasMoreMessage
  },
  get storeIsPartial() {
    return message.state.isPartial
  },
  get storeQuoteMessage() {
    return message.state.quoteMessage
  },
}

/** Fills the store after a sign-in or a new beginning; nothing waits for anything. */
export function fillStore() {
  void user.getSelfInfo()
  void conversation.getConversationList()
  conversation.getUnReadCount()
  contact.getFriendList()
  contact.getGrouplist()
  contact.getBlacklist()
  contact.getRecvFriendApplications()
  contact.getSentFriendApplications()
  contact.getRecvGroupApplications()
  contact.getSentGroupApplications()
}
