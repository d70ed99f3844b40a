import { shallowReactive } from 'vue'
import { setAppBadge, setTabBadge } from '@/kit/badges'
import { storage } from '@/kit/storage'
import { compatibleAPI, IMMethods, uuidv4 } from '../compatibleIM'
import type { Conversation, GroupInfo, GroupMemberInfo } from '../records'
import { query } from './query'
import { user } from './user'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** The total count of unread messages. */
    unreadMessage: number
  }
}

const MESSAGES_TAB = 1

const state = shallowReactive({
  conversationList: [] as Conversation[],
  /** The open conversation, its group and the user's own membership there; empty records while none is open. */
  currentConversation: {} as Conversation,
  currentGroup: {} as GroupInfo,
  currentMemberInGroup: {} as GroupMemberInfo,
  unReadCount: 0,
})

/** Requests that the user has not seen yet share the badges with unread messages. */
let newRequests = 0
function showBadges() {
  setTabBadge(MESSAGES_TAB, state.unReadCount + newRequests)
  setAppBadge(state.unReadCount + newRequests)
}

export const conversation = {
  state,

  SET_CONVERSATION_LIST: (list: Conversation[]) => void (state.conversationList = [...list]),
  SET_CURRENT_CONVERSATION: (current: Conversation) => void (state.currentConversation = { ...current }),
  SET_CURRENT_GROUP: (group: GroupInfo) => void (state.currentGroup = { ...group }),
  SET_CURRENT_MEMBER_IN_GROUP: (member: GroupMemberInfo) => void (state.currentMemberInGroup = { ...member }),
  SET_UNREAD_COUNT(count: number) {
    storage.set('unreadMessage', count)
    state.unReadCount = count
    showBadges()
  },
  countNewRequests(count: number) {
    newRequests = count
    showBadges()
  },

  async getConversationList() {
    const list = await compatibleAPI(IMMethods.GetAllConversationList, uuidv4()).then(
      ({ data }) => data,
      (error: unknown) => {
        console.warn(error)
        return []
      },
    )
    conversation.SET_CONVERSATION_LIST(list)
    return [...list]
  },
  delConversationByCID: (conversationID: string) =>
    conversation.SET_CONVERSATION_LIST(
      state.conversationList.filter((kept) => kept.conversationID !== conversationID),
    ),

  getCurrentGroup: (groupID: string) =>
    query(IMMethods.GetGroupsInfo, ([group]) => conversation.SET_CURRENT_GROUP(group ?? ({} as GroupInfo)), [
      groupID,
    ]),
  getCurrentMemberInGroup: (groupID: string) =>
    query(
      IMMethods.GetGroupMembersInfo,
      ([member]) => conversation.SET_CURRENT_MEMBER_IN_GROUP(member ?? ({} as GroupMemberInfo)),
      groupID,
      [user.state.selfInfo.userID],
    ),
  getUnReadCount: () => query(IMMethods.GetTotalUnreadMsgCount, conversation.SET_UNREAD_COUNT),

  updateCurrentMemberInGroup(member: GroupMemberInfo) {
    const { groupID, userID } = state.currentMemberInGroup
    if (member.groupID === groupID && member.userID === userID)
      conversation.SET_CURRENT_MEMBER_IN_GROUP(member)
  },
  resetConversationState() {
    conversation.SET_CURRENT_MEMBER_IN_GROUP({} as GroupMemberInfo)
    conversation.SET_CURRENT_GROUP({} as GroupInfo)
    conversation.SET_CURRENT_CONVERSATION({} as Conversation)
  },
}
