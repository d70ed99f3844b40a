import { shallowReactive } from 'vue'
import type { SystemUser } from '@/backend/records'
import type { FriendApplication, FriendInfo, GroupApplication, GroupInfo, GroupMemberInfo } from '../records'
import { IMMethods } from '../compatibleIM'
import { conversation } from './conversation'
import { query } from './query'

const nobody = () => ({
  friendList: [] as FriendInfo[],
  blackList: [] as FriendInfo[],
  groupList: [] as GroupInfo[],
  recvFriendApplications: [] as FriendApplication[],
  sentFriendApplications: [] as FriendApplication[],
  recvGroupApplications: [] as GroupApplication[],
  sentGroupApplications: [] as GroupApplication[],
  unHandleFriendApplicationNum: 0,
  unHandleGroupApplicationNum: 0,
  /** The organisation's users, kept for the address book and the choosers. */
  userList: [] as SystemUser[],
})
const state = shallowReactive(nobody())

/** One list of the state, whose records the key tells apart. */
function listed<Entry extends object>(
  get: () => Entry[],
  set: (list: Entry[]) => void,
  key: (entry: Entry) => string,
) {
  const others = (entry: Entry) => get().filter((kept) => key(kept) !== key(entry))
  const has = (entry: Entry) => get().some((kept) => key(kept) === key(entry))
  return {
    add: (entry: Entry) => void (has(entry) || set([...get(), entry])),
    /** Only the newest of a key counts, at the end. */
    renew: (entry: Entry) => set([...others(entry), entry]),
    update(entry: Entry, isRemove = false) {
      if (!has(entry)) return
      set(isRemove ? others(entry) : get().map((kept) => (key(kept) === key(entry) ? { ...entry } : kept)))
    },
  }
}

const mutations = {
  SET_FRIEND_LIST: (list: FriendInfo[]) => void (state.friendList = [...list]),
  SET_BLACK_LIST: (list: FriendInfo[]) => void (state.blackList = [...list]),
  SET_GROUP_LIST: (list: GroupInfo[]) => void (state.groupList = [...list]),
  SET_RECV_FRIEND_APPLICATIONS: (list: FriendApplication[]) =>
    void (state.recvFriendApplications = [...list]),
  SET_SENT_FRIEND_APPLICATIONS: (list: FriendApplication[]) =>
    void (state.sentFriendApplications = [...list]),
  SET_RECV_GROUP_APPLICATIONS: (list: GroupApplication[]) => void (state.recvGroupApplications = [...list]),
  SET_SENT_GROUP_APPLICATIONS: (list: GroupApplication[]) => void (state.sentGroupApplications = [...list]),
  SET_USER_LIST: (list: SystemUser[]) => void (state.userList = [...list]),
  SET_UNHANDLE_FRIEND_APPLICATION_NUM: (count: number) => void (state.unHandleFriendApplicationNum = count),
  SET_UNHANDLE_GROUP_APPLICATION_NUM: (count: number) => void (state.unHandleGroupApplicationNum = count),
}

const friends = listed(
  () => state.friendList,
  mutations.SET_FRIEND_LIST,
  ({ userID }) => userID,
)
const blacks = listed(
  () => state.blackList,
  mutations.SET_BLACK_LIST,
  ({ userID }) => userID,
)
const groups = listed(
  () => state.groupList,
  mutations.SET_GROUP_LIST,
  ({ groupID }) => groupID,
)
const recvFriend = listed(
  () => state.recvFriendApplications,
  mutations.SET_RECV_FRIEND_APPLICATIONS,
  ({ fromUserID }) => fromUserID,
)
const sentFriend = listed(
  () => state.sentFriendApplications,
  mutations.SET_SENT_FRIEND_APPLICATIONS,
  ({ toUserID }) => toUserID,
)
/** One person may apply to several groups. */
const recvGroup = listed(
  () => state.recvGroupApplications,
  mutations.SET_RECV_GROUP_APPLICATIONS,
  ({ groupID, userID }) => `${groupID} ${userID}`,
)
const sentGroup = listed(
  () => state.sentGroupApplications,
  mutations.SET_SENT_GROUP_APPLICATIONS,
  ({ groupID }) => groupID,
)

interface Updated {
  isRemove?: boolean
}

export const contact = {
  state,
  ...mutations,

  getFriendList: () =>
    query(IMMethods.GetFriendList, (items) =>
      mutations.SET_FRIEND_LIST(items.map(({ friendInfo }) => friendInfo)),
    ),
  getGrouplist: () => query(IMMethods.GetJoinedGroupList, mutations.SET_GROUP_LIST),
  getBlacklist: () => query(IMMethods.GetBlackList, mutations.SET_BLACK_LIST),
  getRecvFriendApplications: () =>
    query(IMMethods.GetRecvFriendApplicationList, mutations.SET_RECV_FRIEND_APPLICATIONS),
  getSentFriendApplications: () =>
    query(IMMethods.GetSendFriendApplicationList, mutations.SET_SENT_FRIEND_APPLICATIONS),
  getRecvGroupApplications: () =>
    query(IMMethods.GetRecvGroupApplicationList, mutations.SET_RECV_GROUP_APPLICATIONS),
  getSentGroupApplications: () =>
    query(IMMethods.GetSendGroupApplicationList, mutations.SET_SENT_GROUP_APPLICATIONS),
  async getUserList(list: SystemUser[]) {
    mutations.SET_USER_LIST(list)
  },
  resetContactState: () => void Object.assign(state, nobody()),

  pushNewFriend: friends.add,
  pushNewBlack: blacks.add,
  pushNewGroup: groups.add,
  updateFriendInfo: ({ friendInfo, isRemove }: Updated & { friendInfo: FriendInfo }) =>
    friends.update(friendInfo, isRemove),
  updateBlackInfo: ({ blackInfo, isRemove }: Updated & { blackInfo: FriendInfo }) =>
    blacks.update(blackInfo, isRemove),
  /** The open group follows too, also when the user no longer belongs to it. */
  updateGroupInfo({ groupInfo, isRemove }: Updated & { groupInfo: GroupInfo }) {
    if (conversation.state.currentGroup.groupID === groupInfo.groupID) {
      conversation.SET_CURRENT_GROUP(groupInfo)
      if (isRemove) conversation.SET_CURRENT_MEMBER_IN_GROUP({} as GroupMemberInfo)
    }
    groups.update(groupInfo, isRemove)
  },

  pushNewRecvFriendApplition: recvFriend.renew,
  pushNewSentFriendApplition: sentFriend.renew,
  pushNewRecvGroupApplition: recvGroup.renew,
  pushNewSentGroupApplition: sentGroup.renew,
  updateRecvFriendApplition: ({ application, isRemove }: Updated & { application: FriendApplication }) =>
    recvFriend.update(application, isRemove),
  updateSentFriendApplition: ({ application, isRemove }: Updated & { application: FriendApplication }) =>
    sentFriend.update(application, isRemove),
  updateRecvGroupApplition: ({ application, isRemove }: Updated & { application: GroupApplication }) =>
    recvGroup.update(application, isRemove),
  updateSentGroupApplition: ({ application, isRemove }: Updated & { application: GroupApplication }) =>
    sentGroup.update(application, isRemove),
}
