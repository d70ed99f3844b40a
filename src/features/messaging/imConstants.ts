import { MessageType, SessionType } from '@/kit/messaging/codes'

export { AddFriendQrCodePrefix, AddGroupQrCodePrefix } from '@/features/scan'
export * from '@/kit/messaging/codes'

/** Names whose value is the name itself. */
const named = <Name extends string>(...names: Name[]) =>
  Object.fromEntries(names.map((name) => [name, name])) as { [Key in Name]: Key }

/** The kinds of conversation that are groups. */
export const GroupSessionTypes: (SessionType | 0)[] = [SessionType.Group, SessionType.WorkingGroup]

export const CustomType = { VideoCall: 'c100', VoiceCall: 'c101', Call: 901, MassMsg: 903 } as const

/** Messages that stand in the chat as a centred tip. */
export const noticeMessageTypes: MessageType[] = [
  MessageType.REVOKEMESSAGE,
  MessageType.ADVANCEREVOKEMESSAGE,
  MessageType.FRIENDAPPLICATIONAPPROVED,
  MessageType.FRIENDAPPLICATIONREJECTED,
  MessageType.FRIENDAPPLICATIONADDED,
  MessageType.FRIENDADDED,
  MessageType.FRIENDDELETED,
  MessageType.FRIENDREMARKSET,
  MessageType.BLACKADDED,
  MessageType.BLACKDELETED,
  MessageType.SELFINFOUPDATED,
  MessageType.GROUPCREATED,
  MessageType.GROUPINFOUPDATED,
  MessageType.JOINGROUPAPPLICATIONADDED,
  MessageType.MEMBERQUIT,
  MessageType.GROUPAPPLICATIONACCEPTED,
  MessageType.GROUPAPPLICATIONREJECTED,
  MessageType.GROUPOWNERTRANSFERRED,
  MessageType.MEMBERKICKED,
  MessageType.MEMBERINVITED,
  MessageType.MEMBERENTER,
  MessageType.GROUPDISMISSED,
  MessageType.GROUPMEMBERMUTED,
  MessageType.GROUPMEMBERCANCELMUTED,
  MessageType.GROUPMUTED,
  MessageType.GROUPCANCELMUTED,
  MessageType.BURNMESSAGECHANGE,
  MessageType.GROUPMEMBERINFOUPDATED,
]

export const ChatingFooterActionTypes = named(
  'AlbumVedio',
  'AlbumImage',
  'CameraVedio',
  'CameraImage',
  'Call',
  'VedioCall',
  'File',
  'Card',
  'Location',
)
export const MessageMenuTypes = named('Copy', 'Del', 'Forward', 'Reply', 'Revoke', 'Multiple')
export const ContactMenuTypes = named('NewFriend', 'NewGroup', 'MyFriend', 'MyGroup', 'Lable')
export const GroupMemberListTypes = named('Preview', 'Transfer', 'Kickout', 'ChooseAt', 'CallInvite')
export const ContactChooseTypes = named('Invite', 'ForWard', 'MergeForWard', 'Card', 'ShareCard', 'GetList')
export const UpdateMessageTypes = named('Overall', 'KeyWords')

export const SmsUserFor = { Register: 1, Reset: 2, Login: 3 } as const
export const GlobalSearchTypes = {
  Comprehensive: 0,
  Contacts: 1,
  Groups: 2,
  ChatLogs: 3,
  Documents: 4,
} as const
export const CustomMessageStatus = {
  Success: 'success',
  Cancel: 'cancel',
  Canceled: 'canceled',
  Refuse: 'refuse',
  Refused: 'refused',
  Timeout: 'timeout',
  AccessByOther: 'accessByOther',
} as const

/** Events between the messaging pages. */
export const PageEvents = named(
  'PreviewVideo',
  'TypingUpdate',
  'OnlineStateCheck',
  'GlobalToast',
  'ScrollToBottom',
  'AtSomeOne',
  'MutipleCheckUpdate',
  'RtcCall',
  'CheckForUpdate',
  'CheckForUpdateResp',
)

declare module '@/kit/events' {
  interface AppEvents {
    /** The partner of the open chat is typing. */
    TypingUpdate: void
    /** A message came into the open single chat. */
    OnlineStateCheck: void
    /** A message was appended to the open chat; `true`: who reads further up stays there. */
    ScrollToBottom: boolean
    AtSomeOne: { userID: string; nickname: string }
    /** Multi-select starts or ends. */
    MutipleCheckUpdate: boolean
    RtcCall: 'video' | 'audio' | undefined
  }
}
