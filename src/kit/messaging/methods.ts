import { ANY_TIME, NETWORK_TIMEOUT } from '../transfer'
import type * as code from './codes'
import type * as record from './records'

/** `args` stand behind the operation id, `data` is what the answer's `data` holds. */
interface Method<Args extends unknown[], Data> {
  /** Milliseconds that it waits for an answer, where that is longer than usual. */
  patience?: number
  types?: { args: Args; data: Data }
}
const method = <Args extends unknown[], Data = void>(more: { patience?: number } = {}): Method<Args, Data> =>
  more

type Handling = { toUserID: string; handleMsg: string }
type CallAnswer = { opUserID: string; invitation: record.Invitation }

/**
 * Methods that the server answers, one row each. What they change comes back as events, before the answer;
 * a method that also reads or writes the phone's own store belongs into `ownMethods.ts`.
 */
export const serverMethods = {
  getUsersInfo: method<[userIDList: string[]], record.UserItem[]>(),
  setSelfInfo: method<[fields: Partial<record.SelfInfo>]>(),
  setGlobalRecvMessageOpt: method<[option: code.OptType]>(),

  addFriend: method<[request: { toUserID: string; reqMsg: string }]>(),
  acceptFriendApplication: method<[handling: Handling]>(),
  refuseFriendApplication: method<[handling: Handling]>(),
  setFriendRemark: method<[change: { toUserID: string; remark: string }]>(),
  deleteFriend: method<[userID: string]>(),
  addBlack: method<[userID: string]>(),
  removeBlack: method<[userID: string]>(),

  getGroupsInfo: method<[groupIDList: string[]], record.GroupInfo[]>(),
  getGroupMembersInfo: method<[groupID: string, userIDList: string[]], record.GroupMemberInfo[]>(),
  getGroupMemberList: method<
    [groupID: string, filter: number, offset: number, count: number],
    record.GroupMemberInfo[]
  >(),
  getGroupMemberListByJoinTimeFilter: method<
    [
      groupID: string,
      offset: number,
      count: number,
      from: number,
      /** Seconds, also as text. */
      to: number | string,
      leftOut: string[],
    ],
    record.GroupMemberInfo[]
  >(),
  searchGroupMembers: method<
    [
      query: {
        groupID: string
        keywordList: string[]
        isSearchUserID: boolean
        isSearchMemberNickname: boolean
        offset: number
        count: number
      },
    ],
    record.GroupMemberInfo[]
  >(),
  createGroup: method<
    [
      group: { groupName: string; groupType: code.GroupType },
      members: { userID: string; roleLevel: code.GroupMemberRole }[],
    ],
    record.GroupInfo
  >(),
  setGroupInfo: method<[groupID: string, fields: Partial<record.GroupInfo>]>(),
  setGroupVerification: method<[groupID: string, verification: code.GroupVerificationTypes]>(),
  setGroupLookMemberInfo: method<[groupID: string, allowed: code.GroupAllowTypes]>(),
  setGroupApplyMemberFriend: method<[groupID: string, allowed: code.GroupAllowTypes]>(),
  joinGroup: method<[groupID: string, reqMsg: string, source: code.GroupJoinSource]>(),
  acceptGroupApplication: method<[groupID: string, userID: string, handleMsg: string]>(),
  refuseGroupApplication: method<[groupID: string, userID: string, handleMsg: string]>(),
  inviteUserToGroup: method<[groupID: string, reason: string, userIDList: string[]]>(),
  kickGroupMember: method<[groupID: string, reason: string, userIDList: string[]]>(),
  quitGroup: method<[groupID: string]>(),
  dismissGroup: method<[groupID: string]>(),
  transferGroupOwner: method<[groupID: string, userID: string]>(),
  setGroupMemberRoleLevel: method<[groupID: string, userID: string, role: code.GroupMemberRole]>(),
  setGroupMemberNickname: method<[groupID: string, userID: string, nickname: string]>(),
  changeGroupMute: method<[groupID: string, muted: boolean]>(),
  changeGroupMemberMute: method<[groupID: string, userID: string, seconds: number]>(),

  resetConversationGroupAtType: method<[conversationID: string]>(),
  pinConversation: method<[conversationID: string, isPinned: boolean]>(),
  setConversationRecvMessageOpt: method<[conversationIDList: string[], option: code.OptType]>(),
  /** Only between two people; the other one is told. */
  setOneConversationPrivateChat: method<[conversationID: string, isPrivate: boolean]>(),
  setOneConversationBurnDuration: method<[conversationID: string, seconds: number]>(),

  // Nobody tries again for the user.
  markC2CMessageAsRead: method<[userID: string, messageIDList: string[]]>({ patience: ANY_TIME }),
  markGroupMessageAsRead: method<[groupID: string, messageIDList: string[]]>({ patience: ANY_TIME }),
  newRevokeMessage: method<[message: record.Message]>(),
  typingStatusUpdate: method<[userID: string, typing: string]>(),

  signalingInvite: method<[call: { invitation: record.Invitation }], record.ConnectData>(),
  signalingInviteInGroup: method<[call: { invitation: record.Invitation }], record.ConnectData>(),
  // It may still arrive after a dead spot: where the phone had given up by then, the caller would wait for nobody.
  signalingAccept: method<[answer: CallAnswer], record.ConnectData>({ patience: NETWORK_TIMEOUT }),
  // The user has gone on, and the other phone rings until it hears of it.
  signalingReject: method<[answer: CallAnswer]>({ patience: NETWORK_TIMEOUT }),
  signalingCancel: method<[answer: CallAnswer]>({ patience: NETWORK_TIMEOUT }),
  /** Whoever talks is busy until he hangs up. */
  signalingHungUp: method<[answer: CallAnswer]>({ patience: NETWORK_TIMEOUT }),
}

/** The rows as functions. */
export type ServerMethods = {
  [Name in keyof typeof serverMethods]: (typeof serverMethods)[Name] extends Method<infer Args, infer Data>
    ? (...args: Args) => Data
    : never
}
