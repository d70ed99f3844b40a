/*
 * Carries the events of the messaging client into the store, and on to pages, toasts and the tab's
 * mark. The table `effects` gives the handler for each event name it knows; setGlobalIMlistener
 * registers them once and also watches the counts of new applications. Two conditions run through
 * the handlers: while storeIsSyncing is set, new messages, conversation changes and unread totals
 * are dropped, since the store is filled when the load ends; and read receipts and message
 * deletions are applied just when they belong to the open conversation.
 */
import { watch } from 'vue'
import { loseSession } from '@/backend/session'
import { showToast } from '@/kit/dialogs'
import type { EventName, EventPayload, Outcome } from '@/kit/messaging'
import { maskPage, topPage } from '@/kit/pages'
import { newFriendApplications, newGroupApplications } from './applications'
import { recordMissed, rtcInvitationHandler } from './calls'
import { hear } from './compatibleIM'
import { conversationSort, readOpenGroup } from './imCommon'
import { CustomMessageStatus, MessageStatus } from './imConstants'
import { handleNewMessage } from './incoming'
import { fileCopies } from './photoCopies'
import type { Conversation, FriendApplication, GroupApplication, Message } from './records'
import { fillStore, store } from './store'

const { user, contact, conversation, message } = store

/** The connection's code for a token that ran out. */
const TOKEN_EXPIRED = 705
const expired = () => loseSession('您的登录已过期，请重新登陆！')
export const displaced = () => loseSession('您的账号在其他设备登录，请重新登陆！')

const CONVERSATION_LIST = '/pages/conversation/conversationList/index'
/**
 * Starts as an empty function so that it can be called before there was a mask. It is not reset
 * after use, so what maskPage returns must bear being called again.
 */
let endMask = () => {}
function synchronised() {
  endMask()
  fillStore()
  user.SET_IS_SYNCING(false)
}

/** Whoever has read a message of the open group counts once; the sender is a member too and doesn't count. */
function readBy(read: Message, userID: string): Message {
  const info = read.attachedInfoElem?.groupHasReadInfo
  if (!info || info.hasReadUserIDList?.includes(userID)) return read
  // The count stops at groupMemberCount - 1. With 3 members it goes from 0 to 1 and from 1 to 2;
  // at 2 the difference is 1, so it stays, though the reader still joins the list. A missing
  // groupMemberCount is taken as 0, and then the count doesn't move.
  const { hasReadUserIDList = [], hasReadCount = 0, groupMemberCount = 0 } = info
  const groupHasReadInfo = {
    groupMemberCount,
    hasReadUserIDList: [...hasReadUserIDList, userID],
    hasReadCount: hasReadCount + Number(groupMemberCount - hasReadCount > 1),
  }
  return { ...read, attachedInfoElem: { ...read.attachedInfoElem!, groupHasReadInfo } }
}

function showConversations(changed: Conversation[]) {
  if (store.storeIsSyncing) return
  const open = changed.find(
    ({ conversationID }) => conversationID === store.storeCurrentConversation.conversationID,
  )
  if (open) conversation.SET_CURRENT_CONVERSATION(open)
  conversation.SET_CONVERSATION_LIST(conversationSort([...changed, ...store.storeConversationList]))
}

/**
 * Friend applications are told apart by their recipient, group applications by who wants to join:
 * the user's own go to the sent lists, those of others to the received ones.
 */
const isOwnRequest = ({ toUserID }: FriendApplication) => toUserID !== store.storeCurrentUserID
const isOwnEntry = ({ userID }: GroupApplication) => userID === store.storeCurrentUserID

const updateFriendApplication = (application: FriendApplication) =>
  isOwnRequest(application)
    ? contact.updateSentFriendApplition({ application })
    : contact.updateRecvFriendApplition({ application })
const updateGroupApplication = (application: GroupApplication) =>
  isOwnEntry(application)
    ? contact.updateSentGroupApplition({ application })
    : contact.updateRecvGroupApplition({ application })

/** What follows from each event, whichever page is open. */
const effects: { [Name in EventName]?: (record: EventPayload<Name>, outcome: Outcome) => unknown } = {
  onConnectSuccess() {
    user.SET_IS_CONNECTED(true)
    readOpenGroup()
    // A new connection is the moment to send photo copies that broke off; fileCopies catches its
    // own errors, so nothing waits for it here.
    void fileCopies()
  },
  onConnectFailed(errCode) {
    user.SET_IS_CONNECTED(false)
    if (errCode === TOKEN_EXPIRED) expired()
  },
  onKickedOffline: displaced,
  onUserTokenExpired: expired,

  onSyncServerStart() {
    // A second start without an end in between would otherwise overwrite the function that lifts
    // the first mask, and that page would stay covered.
    endMask()
    const page = topPage()!
    // Who does something else is not held up, and the conversation list shows by itself that it is loading.
    if (page.path.startsWith('/pages/conversation/') && page.path !== CONVERSATION_LIST)
      endMask = maskPage(page, '同步中')
    user.SET_IS_SYNCING(true)
  },
  onSyncServerFinish: synchronised,
  // A failed load ends like a finished one, or the flag would go on holding back messages and
  // totals.
  onSyncServerFailed() {
    synchronised()
    showToast('同步消息失败')
  },

  onReceiveNewInvitation: rtcInvitationHandler,
  onInvitationCancelled: recordMissed(CustomMessageStatus.Canceled),
  onInvitationTimeout: recordMissed(CustomMessageStatus.Timeout),
  onInviteeAcceptedByOtherDevice: recordMissed(CustomMessageStatus.AccessByOther),
  onInviteeRejectedByOtherDevice: recordMissed(CustomMessageStatus.AccessByOther),

  onSelfInfoUpdated: ({ birth: _, ...changed }) => user.SET_SELF_INFO({ ...store.storeSelfInfo, ...changed }),

  onRecvNewMessages: (messages) => store.storeIsSyncing || messages.forEach(handleNewMessage),
  onRecvC2CReadReceipt(receipts) {
    // The first receipt stands for the whole batch. An empty batch does nothing, whichever way the
    // comparison goes.
    if (receipts[0]?.userID !== store.storeCurrentConversation.userID) return
    for (const clientMsgID of receipts.flatMap(({ msgIDList }) => msgIDList))
      message.updateOneMessage({
        message: { clientMsgID },
        type: 'KeyWords',
        keyWords: { key: 'isRead', value: true },
      })
  },
  onRecvGroupReadReceipt(receipts) {
    if (receipts[0]?.groupID !== store.storeCurrentConversation.groupID) return
    for (const { userID, msgIDList } of receipts)
      for (const id of msgIDList) {
        // Looked up anew for each reader, because readBy returns a changed copy: with b and c in
        // one event, c has to build on the record that holds b. Messages that are not in the
        // loaded list are skipped.
        const read = store.storeHistoryMessageList.find(({ clientMsgID }) => clientMsgID === id)
        if (read) message.updateOneMessage({ message: readBy(read, userID) })
      }
  },
  onNewRecvMessageRevoked(revoked) {
    if (store.storeCurrentConversation.conversationID) message.takeBack(revoked)
  },

  sendMessageSuccess: (sent) => message.updateOneMessage({ message: sent, isSuccess: true }),
  sendMessageFailed: (failed, { errCode }) =>
    message.updateOneMessage({
      message: failed,
      type: 'KeyWords',
      keyWords: [
        { key: 'status', value: MessageStatus.Failed },
        { key: 'errCode', value: errCode },
      ],
    }),
  sendMessageProgress: (sending, { progress }) =>
    message.updateOneMessage({
      message: sending,
      type: 'KeyWords',
      keyWords: { key: 'uploadProgress', value: progress },
    }),

  onMessageDeleted: (deleted) => {
    if (deleted.conversationID !== store.storeCurrentConversation.conversationID) return
    // A deletion names either single ids or a bound: with upTo 40 the messages with seq 40 and
    // below go and 41 stays. One that is still being sent stays, whatever its seq.
    message.deleteMessages(
      'ids' in deleted
        ? deleted.ids.map((clientMsgID) => ({ clientMsgID }))
        : store.storeHistoryMessageList.filter(
            ({ seq, status }) => seq <= deleted.upTo && status !== MessageStatus.Sending,
          ),
    )
  },
  onConversationDeleted: conversation.delConversationByCID,

  onFriendInfoChanged: (friendInfo) => contact.updateFriendInfo({ friendInfo }),
  onFriendAdded: contact.pushNewFriend,
  onFriendDeleted: (friendInfo) => contact.updateFriendInfo({ friendInfo, isRemove: true }),
  onBlackAdded: contact.pushNewBlack,
  onBlackDeleted: (blackInfo) => contact.updateBlackInfo({ blackInfo, isRemove: true }),

  onJoinedGroupAdded: contact.pushNewGroup,
  onJoinedGroupDeleted: (groupInfo) => contact.updateGroupInfo({ groupInfo, isRemove: true }),
  onGroupInfoChanged: (groupInfo) => contact.updateGroupInfo({ groupInfo }),
  onGroupMemberInfoChanged: conversation.updateCurrentMemberInGroup,

  onFriendApplicationAdded: (application) =>
    isOwnRequest(application)
      ? contact.pushNewSentFriendApplition(application)
      : contact.pushNewRecvFriendApplition(application),
  onFriendApplicationAccepted: updateFriendApplication,
  onFriendApplicationRejected: updateFriendApplication,
  onGroupApplicationAdded: (application) =>
    isOwnEntry(application)
      ? contact.pushNewSentGroupApplition(application)
      : contact.pushNewRecvGroupApplition(application),
  onGroupApplicationAccepted: updateGroupApplication,
  onGroupApplicationRejected: updateGroupApplication,

  onTotalUnreadMessageCountChanged: (count) => store.storeIsSyncing || conversation.SET_UNREAD_COUNT(count),
  onNewConversation: showConversations,
  onConversationChanged: showConversations,
}

function showApplications([friends, groups]: number[]) {
  conversation.countNewRequests(friends + groups)
  contact.SET_UNHANDLE_FRIEND_APPLICATION_NUM(friends)
  contact.SET_UNHANDLE_GROUP_APPLICATION_NUM(groups)
}

let isListening = false

/** Answers the events of messaging from the start of the app to its end. */
export function setGlobalIMlistener() {
  // Both the launch and startSDK call this; without the flag the handlers and the watcher would be
  // set up again.
  if (isListening) return
  isListening = true
  // Handlers are passed on by themselves, so store methods that stand in the table directly must
  // not rely on `this`.
  for (const name of Object.keys(effects) as EventName[]) hear(name, effects[name] as () => unknown)
  watch([newFriendApplications, newGroupApplications], showApplications)
}
