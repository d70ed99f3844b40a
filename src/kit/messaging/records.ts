import type * as code from './codes'

export interface SelfInfo {
  userID: string
  nickname: string
  faceURL: string
  /** 1 男, 2 女, 0 not given. */
  gender: number
  /** Seconds; 0 when it isn't given. */
  birth: number
  phoneNumber: string
  email: string
  globalRecvMsgOpt: code.OptType
  allowBeep: code.CommonIsAllow
  allowVibration: code.CommonIsAllow
}

export type PublicInfo = Pick<SelfInfo, 'userID' | 'nickname' | 'faceURL' | 'gender'>

/** A friend, or somebody on the black list. */
export interface FriendInfo extends PublicInfo {
  remark: string
  phoneNumber: string
  birth: number
  email: string
}

/** A user as others see him; `friendInfo` only for friends. */
export interface UserItem {
  publicInfo: PublicInfo
  friendInfo: FriendInfo | null
}

export interface GroupInfo {
  groupID: string
  groupName: string
  faceURL: string
  notification: string
  notificationUserID: string
  /** Seconds. */
  notificationUpdateTime: number
  introduction: string
  memberCount: number
  ownerUserID: string
  status: code.GroupStatus
  groupType: code.GroupType
  needVerification: code.GroupVerificationTypes
  lookMemberInfo: code.GroupAllowTypes
  applyMemberFriend: code.GroupAllowTypes
  /** Seconds. */
  createTime: number
  /** JSON text; `type` "system" marks a unit group. */
  ex: string
}

export interface GroupMemberInfo {
  groupID: string
  userID: string
  nickname: string
  faceURL: string
  roleLevel: code.GroupMemberRole
  /** Seconds. */
  joinTime: number
  joinSource: code.GroupJoinSource
  /** Seconds; the member may write again from then on. */
  muteEndTime: number
}

interface Application {
  /** -1 refused, 0 waiting, 1 accepted. */
  handleResult: -1 | 0 | 1
  handleMsg: string
  reqMsg: string
  /** Milliseconds. */
  createTime: number
}

export interface FriendApplication extends Application {
  fromUserID: string
  fromNickname: string
  fromFaceURL: string
  toUserID: string
  toNickname: string
  toFaceURL: string
}

export interface GroupApplication extends Application {
  groupID: string
  groupName: string
  groupFaceURL: string
  /** The applicant. */
  userID: string
  nickname: string
  userFaceURL: string
  joinSource: code.GroupJoinSource
}

export interface Conversation {
  conversationID: string
  conversationType: code.SessionType
  /** The peer; empty for groups. */
  userID: string
  groupID: string
  showName: string
  faceURL: string
  recvMsgOpt: code.OptType
  unreadCount: number
  /** How many of the unread ones this phone alone holds, until the user has read them. */
  unreadHere?: number
  groupAtType: code.GroupAtType
  /** The `seq` of its newest message. */
  maxSeq: number
  /** A `Message` as JSON text. */
  latestMsg: string
  latestMsgSendTime: number
  draftText: string
  draftTextTime: number
  isPinned: boolean
  /** Messages between the two burn so many seconds after they were read. */
  isPrivateChat: boolean
  burnDuration: number
}

interface Picture {
  url: string
  width?: number
  height?: number
}
export interface AtUserInfo {
  atUserID: string
  groupNickname: string
}

export interface Message {
  clientMsgID: string
  /** Counts the messages of a conversation from 1; 0 until the server has the message. */
  seq: number
  sendID: string
  recvID: string
  groupID: string
  /** 0 until the message has been sent to somebody. */
  sessionType: code.SessionType | 0
  contentType: code.MessageType
  status: code.MessageStatus
  sendTime: number
  senderNickname: string
  senderFaceUrl: string
  content: string
  isRead: boolean
  pictureElem?: { sourcePicture: Picture; snapshotPicture?: Picture }
  soundElem?: { sourceUrl: string; duration: number }
  videoElem?: {
    videoUrl: string
    snapshotUrl: string
    duration: number
    snapshotHeight: number
    snapshotWidth?: number
  }
  fileElem?: { fileName: string; fileSize: number; sourceUrl: string }
  /** `quoteMessage` is a `Message` as JSON text, or empty. */
  atElem?: { text: string; atUserList: string[]; atUsersInfo: AtUserInfo[]; quoteMessage: string }
  /** What is quoted comes without its own quote. */
  quoteElem?: { text: string; quoteMessage?: Message }
  mergeElem?: { title: string; abstractList: string[]; multiMessage: Message[] }
  locationElem?: { description: string; longitude: number; latitude: number }
  customElem?: { data: string; extension: string; description: string }
  /** `detail` is a `NotificationDetail` as JSON text. */
  notificationElem?: { detail: string; defaultTips: string }
  attachedInfoElem?: {
    isPrivateChat: boolean
    burnDuration: number
    groupHasReadInfo: { hasReadUserIDList: string[]; hasReadCount: number; groupMemberCount: number }
  }
}

/** What a notice is about; each kind fills its own fields. */
export interface NotificationDetail {
  opUser?: PublicInfo
  entrantUser?: PublicInfo
  quitUser?: PublicInfo
  invitedUserList?: PublicInfo[]
  kickedUserList?: PublicInfo[]
  newGroupOwner?: PublicInfo
  mutedUser?: PublicInfo
  mutedSeconds?: number
  /** Of a changed group only the fields that changed. */
  group?: Partial<GroupInfo>
  isPrivate?: boolean
  notificationName?: string
  notificationFaceURL?: string
  text?: string
  url?: string
  /** 0 text, 1 with a picture, 2 with a video, 3 with a file. */
  mixType?: 0 | 1 | 2 | 3
  /** Servers write the names in these fields in two ways. */
  pictureElem?: { SourcePicture?: { Url?: string }; sourcePicture?: { url?: string } }
  videoElem?: { SnapshotURL?: string; snapshotURL?: string }
}

export interface ReadReceipt {
  /** Who has read. */
  userID: string
  groupID?: string
  msgIDList: string[]
}

/** The messages with these ids, or all of a conversation up to a `seq`. */
export type DeletedInfo = { conversationID: string } & ({ ids: string[] } | { upTo: number })

export interface RevokedInfo {
  clientMsgID: string
  revokerID: string
  revokerNickname: string
  sourceMessageSendID: string
  sourceMessageSenderNickname: string
}

export interface Invitation {
  inviterUserID: string
  inviteeUserIDList: string[]
  /** Empty for a call between two. */
  groupID: string
  roomID: string
  /** Tells the calls of a group apart, which all have the same room. */
  callID?: string
  /** Seconds. */
  timeout: number
  mediaType: 'audio' | 'video'
  sessionType: code.SessionType
  /** 1 iOS, 2 Android. */
  platformID: number
}

export interface InvitationData {
  invitation: Invitation
  /** The other party, where the server knows more than his id. */
  participant?: { userInfo?: Partial<PublicInfo>; groupMemberInfo?: GroupMemberInfo }
  opUserID: string
  /** When the call was over of which a phone hears only now. */
  endedAt?: number
}

export interface ConnectData {
  liveURL: string
  token: string
  busyLineUserIDList: string[] | null
}

/** How a message announces itself on the receiver's phone. */
export interface OfflinePushInfo {
  title: string
  desc: string
  ex: string
  iOSPushSound: string
  iOSBadgeCount: boolean
}

/** What messages are searched by; empty lists and zeros ask for everything. */
export interface LocalSearchParams {
  /** Empty for all conversations. */
  conversationID: string
  keywordList: string[]
  /** 0: one of the words is enough, 1: all of them. */
  keywordListMatchType: number
  senderUserIDList: string[]
  messageTypeList: code.MessageType[]
  /** Up to this time, and how far back from there, in seconds. */
  searchTimePosition: number
  searchTimePeriod: number
  /** From 1. */
  pageIndex: number
  count: number
}

/** The messages found in one conversation, newest first. */
export interface SearchResultItem {
  conversationID: string
  conversationType: code.SessionType
  showName: string
  faceURL: string
  /** Of all pages together. */
  messageCount: number
  messageList: Message[]
}
