import { compareConversations } from '@/kit/messaging'
import { goBack, openPage, stack, topPage } from '@/kit/pages'
import { imServerApi } from './api'
import { compatibleAPI, IMMethods, uuidv4 } from './compatibleIM'
import { GroupAtType, GroupStatus, SessionType } from './imConstants'
import type { Conversation } from './records'
import { store } from './store'

/** The order of the conversation list. Of several records of a conversation the first counts. */
export function conversationSort(list: Conversation[]) {
  const first = new Map<string, Conversation>()
  for (const conversation of list)
    if (!first.has(conversation.conversationID)) first.set(conversation.conversationID, conversation)
  return [...first.values()].sort(compareConversations)
}

/** "手机/电脑 在线", "离线", or nothing when the server doesn't know. */
export async function getDesignatedUserOnlineState(userID: string) {
  const { 0: state } = await imServerApi.getOnlineStateFromSvr(userID)
  if (state?.status === 'offline') return '离线'
  if (state?.status !== 'online') return ''
  const platforms = (state.detailPlatformStatus ?? []).filter(({ status }) => status === 'online')
  return `${platforms.map(({ platform }) => platform).join('/')} 在线`
}

const CHAT = '/pages/conversation/chating/index'

function forgetMark({ conversationID, groupAtType }: Conversation, marks: GroupAtType[]) {
  if (marks.includes(groupAtType))
    compatibleAPI(IMMethods.ResetConversationGroupAtType, uuidv4(), conversationID).catch(console.warn)
}
/** The user has its messages before his eyes; the announcement of a group counts on its own. */
export function markConversationAsRead(conversation: Conversation) {
  const { conversationID, unreadCount } = conversation
  if (unreadCount)
    compatibleAPI(IMMethods.MarkMessageAsReadByConID, uuidv4(), conversationID, []).catch(console.warn)
  forgetMark(conversation, [GroupAtType.AtMe, GroupAtType.AtAll, GroupAtType.AtAllAtMe])
}
export const markNoticeAsRead = (conversation: Conversation) =>
  forgetMark(conversation, [GroupAtType.AtGroupNotice])

/**
 * Reads the open group and what the user is in it. Without a signal the group is as this phone knows it, and the rest
 * comes with the next connection.
 */
export function readOpenGroup() {
  const { groupID } = store.storeCurrentConversation
  const read = [store.storeCurrentGroup, store.storeCurrentMemberInGroup]
  if (!groupID || read.every((record) => record.groupID === groupID)) return
  const known = store.storeGroupList.find((group) => group.groupID === groupID)
  if (known) store.conversation.SET_CURRENT_GROUP(known)
  store.conversation.getCurrentGroup(groupID)
  store.conversation.getCurrentMemberInGroup(groupID)
}

/** Whether the open group is still there, and the user in it. */
export const isInOpenGroup = () =>
  store.storeCurrentGroup.status !== GroupStatus.Dismissed &&
  store.storeGroupList.some(({ groupID }) => groupID === store.storeCurrentConversation.groupID)

/** Makes a conversation the one that pages are about. */
export function enterConversation(conversation: Conversation) {
  markConversationAsRead(conversation)
  store.conversation.SET_CURRENT_CONVERSATION(conversation)
  readOpenGroup()
}

/** Opens a conversation; `back2Tab`: leaving it leads to the Messages tab. */
export function prepareConversationState(conversation: Conversation, back2Tab = false) {
  const { conversationID, conversationType } = conversation
  // One chat is open at a time: the user goes back to it, or it makes room for the next.
  const at = stack.pages.findLastIndex(({ path }) => path === CHAT)
  const isOpen = at >= 0 && conversationID === store.storeCurrentConversation.conversationID
  if (isOpen) return goBack(stack.pages.length - 1 - at)
  if (at >= 0) goBack(stack.pages.length - at)
  enterConversation(conversation)
  if (conversationType === SessionType.Notification) openPage('/pages/conversation/notifyMessageList/index')
  else openPage(CHAT, { back2Tab, conversationID })
}

/** Opens the conversation with a user or group, also the first one, unless the user has gone elsewhere meanwhile. */
export async function navigateToDesignatedConversation(
  sourceID: string,
  sessionType: SessionType,
  back2Tab = false,
) {
  const page = topPage()
  const { data } = await compatibleAPI(IMMethods.GetOneConversation, uuidv4(), sessionType, sourceID)
  if (page === topPage()) prepareConversationState(data, back2Tab)
}
