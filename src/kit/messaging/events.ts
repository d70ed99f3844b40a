import type { ListName } from './lists'
import type * as record from './records'

/** An event is raised once the app has switched its kind on; the others always are. */
type Listener = 'User' | 'Friend' | 'Group' | 'AdvancedMsg' | 'Conversation' | 'BatchMsg' | ''

export interface Event<Payload = unknown> {
  listener: Listener
  /** The field that carries the payload, records as JSON text. */
  field: string
  /** The list that takes the record in, or loses it. */
  keeps?: ListName
  drops?: ListName
  types?: Payload
}
const on = <Payload>(
  listener: Listener,
  field: string,
  list: Pick<Event<Payload>, 'keeps' | 'drops'> = {},
): Event<Payload> => ({ listener, field, ...list })

const call = () => on<record.InvitationData>('', 'data')
const member = () => on<record.GroupMemberInfo>('Group', 'groupMemberInfo')
const friendApplication = () =>
  on<record.FriendApplication>('Friend', 'friendApplication', { keeps: 'friendApplications' })
const groupApplication = () =>
  on<record.GroupApplication>('Group', 'groupApplication', { keeps: 'groupApplications' })

/** What the server reports and every phone of the user follows. */
const serverEvents = {
  onSelfInfoUpdated: on<record.SelfInfo>('User', 'userInfo', { keeps: 'self' }),

  onFriendAdded: on<record.FriendInfo>('Friend', 'friendInfo', { keeps: 'friends' }),
  onFriendInfoChanged: on<record.FriendInfo>('Friend', 'friendInfo', { keeps: 'friends' }),
  onFriendDeleted: on<record.FriendInfo>('Friend', 'friendInfo', { drops: 'friends' }),
  onBlackAdded: on<record.FriendInfo>('Friend', 'blackInfo', { keeps: 'blacks' }),
  onBlackDeleted: on<record.FriendInfo>('Friend', 'blackInfo', { drops: 'blacks' }),
  onFriendApplicationAdded: friendApplication(),
  onFriendApplicationAccepted: friendApplication(),
  onFriendApplicationRejected: friendApplication(),

  onJoinedGroupAdded: on<record.GroupInfo>('Group', 'groupInfo', { keeps: 'groups' }),
  onGroupInfoChanged: on<record.GroupInfo>('Group', 'groupInfo', { keeps: 'groups' }),
  onJoinedGroupDeleted: on<record.GroupInfo>('Group', 'groupInfo', { drops: 'groups' }),
  onGroupMemberAdded: member(),
  onGroupMemberDeleted: member(),
  onGroupMemberInfoChanged: member(),
  onGroupApplicationAdded: groupApplication(),
  onGroupApplicationAccepted: groupApplication(),
  onGroupApplicationRejected: groupApplication(),

  onRecvNewMessages: on<record.Message[]>('BatchMsg', 'messages'),
  onNewRecvMessageRevoked: on<record.RevokedInfo>('AdvancedMsg', 'msgRevoked'),
  onRecvC2CReadReceipt: on<record.ReadReceipt[]>('AdvancedMsg', 'msgReceiptList'),
  onRecvGroupReadReceipt: on<record.ReadReceipt[]>('AdvancedMsg', 'groupMsgReceiptList'),
  onConversationChanged: on<record.Conversation[]>('Conversation', 'conversationList'),
  /** What the user removed, on whichever of his phones. */
  onMessageDeleted: on<record.DeletedInfo>('AdvancedMsg', 'msgDeleted'),
  onConversationDeleted: on<string>('Conversation', 'conversationID'),

  onReceiveNewInvitation: call(),
  onInviteeAccepted: call(),
  onInviteeRejected: call(),
  onInvitationCancelled: call(),
  onInvitationTimeout: call(),
  onInviteeAcceptedByOtherDevice: call(),
  onInviteeRejectedByOtherDevice: call(),
  /** One of two has left the call, also one who answered and could not join. */
  onHangUp: call(),
}

/** What the phone notices itself. */
const ownEvents = {
  onConnecting: on<undefined>('', ''),
  onConnectSuccess: on<undefined>('', ''),
  onConnectFailed: on<number>('', 'errCode'),
  onKickedOffline: on<undefined>('', ''),
  onUserTokenExpired: on<undefined>('', ''),
  onSyncServerStart: on<undefined>('Conversation', ''),
  onSyncServerFinish: on<undefined>('Conversation', ''),
  onSyncServerFailed: on<undefined>('Conversation', ''),
  onNewConversation: on<record.Conversation[]>('Conversation', 'conversationList'),
  onTotalUnreadMessageCountChanged: on<number>('Conversation', 'totalUnreadCount'),
  sendMessageSuccess: on<record.Message>('', 'message'),
  sendMessageFailed: on<record.Message>('', 'message'),
  sendMessageProgress: on<record.Message>('', 'message'),
  uploadFileSuccess: on<string>('', 'data'),
  uploadFileFailed: on<undefined>('', ''),
  uploadFileProgress: on<undefined>('', ''),
}

/** What stands beside the record of an event that tells how a sending or an upload goes. */
export interface Outcome {
  /** Of the upload that it is about. */
  operationID?: string
  errCode?: number
  errMsg?: string
  /** Percent. */
  progress?: number
}

type Payload<Row> = Row extends Event<infer Given> ? Given : never
export type ServerEvent = keyof typeof serverEvents
export type ServerPayload<Name extends ServerEvent> = Payload<(typeof serverEvents)[Name]>

export const events = { ...serverEvents, ...ownEvents }
export type EventName = keyof typeof events
export type EventPayload<Name extends EventName> = Payload<(typeof events)[Name]>
