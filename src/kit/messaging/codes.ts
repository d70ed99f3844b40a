/** The numbers by which the messaging plugin names kinds and states. */

type Member<Table> = Table[keyof Table]

/**
 * The table and the type share one name, so a single import serves both. `as const` keeps the
 * exact numbers; without it the type would widen to `number`.
 */
export const SessionType = { Single: 1, Group: 2, WorkingGroup: 3, Notification: 4 } as const
export type SessionType = Member<typeof SessionType>

export const GroupJoinSource = { Invitation: 2, Search: 3, QrCode: 4 } as const
export type GroupJoinSource = Member<typeof GroupJoinSource>

/**
 * `NomalGroup` is 0 and thus falsy: compare with the name, since a plain truth test takes it for a
 * missing value.
 */
export const GroupType = { NomalGroup: 0, SuperGroup: 1, WorkingGroup: 2 } as const
export type GroupType = Member<typeof GroupType>

/**
 * A new message begins as `Sending`. Clearing a conversation discards unsent messages only in
 * state `Failed`.
 */
export const MessageStatus = { Sending: 1, Succeed: 2, Failed: 3 } as const
export type MessageStatus = Member<typeof MessageStatus>

export const GroupVerificationTypes = { ApplyNeedInviteNot: 0, AllNeed: 1, AllNot: 2 } as const
export type GroupVerificationTypes = Member<typeof GroupVerificationTypes>

export const GroupStatus = { Nomal: 0, Baned: 1, Dismissed: 2, Muted: 3 } as const
export type GroupStatus = Member<typeof GroupStatus>

/**
 * Here permission is 0, while `CommonIsAllow` has 1 for it, so the two tables can't stand in for
 * each other.
 */
export const GroupAllowTypes = { Allowed: 0, NotAllowed: 1 } as const
export type GroupAllowTypes = Member<typeof GroupAllowTypes>

/**
 * The numbers are no ranking: `Owner` is 2 and `Admin` 3, so a check with `>=` would put an admin
 * above the owner.
 */
export const GroupMemberRole = { Nomal: 1, Owner: 2, Admin: 3 } as const
export type GroupMemberRole = Member<typeof GroupMemberRole>

export const OptType = { Nomal: 0, Mute: 1, WithoutNotify: 2 } as const
export type OptType = Member<typeof OptType>

/**
 * Each case has its own number. Whoever looks for mentions of the user has to test for both `AtMe`
 * (1) and `AtAllAtMe` (3).
 */
export const GroupAtType = { AtNormal: 0, AtMe: 1, AtAll: 2, AtAllAtMe: 3, AtGroupNotice: 4 } as const
export type GroupAtType = Member<typeof GroupAtType>

/**
 * Both values are truthy, so only a comparison tells them apart.
 */
export const CommonIsAllow = { Allow: 1, NotAllow: 2 } as const
export type CommonIsAllow = Member<typeof CommonIsAllow>

/**
 * `Unknown` also covers questions that ran out of time or were cut off by signing out, and files
 * that can't be read any more.
 */
export const SendMessageFailedType = { Unknown: 302, TooLarge: 413, Blacked: 600, NotFriend: 601 } as const

/** A refused session, as the server says it. */
export const SessionError = { TokenExpired: 50001, TokenInvalid: 50002, Displaced: 706 } as const

/**
 * Stored and sent messages carry these numbers, so a changed one would misread those that exist.
 * The numbering has gaps; don't derive a kind from its position.
 */
export const MessageType = {
  TEXTMESSAGE: 101,
  PICTUREMESSAGE: 102,
  VOICEMESSAGE: 103,
  VIDEOMESSAGE: 104,
  FILEMESSAGE: 105,
  ATTEXTMESSAGE: 106,
  MERGERMESSAGE: 107,
  CARDMESSAGE: 108,
  LOCATIONMESSAGE: 109,
  CUSTOMMESSAGE: 110,
  REVOKEMESSAGE: 111,
  HASREADRECEIPTMESSAGE: 112,
  TYPINGMESSAGE: 113,
  QUOTEMESSAGE: 114,
  FACEMESSAGE: 115,
  ADVANCETEXTMESSAGE: 117,
  ADVANCEREVOKEMESSAGE: 118,
  CUSTOMMSGNOTTRIGGERCONVERSATION: 119,
  CUSTOMMSGONLINEONLY: 120,
  FRIENDAPPLICATIONAPPROVED: 1201,
  FRIENDAPPLICATIONREJECTED: 1202,
  FRIENDAPPLICATIONADDED: 1203,
  FRIENDADDED: 1204,
  FRIENDDELETED: 1205,
  FRIENDREMARKSET: 1206,
  BLACKADDED: 1207,
  BLACKDELETED: 1208,
  SELFINFOUPDATED: 1303,
  NOTIFICATION: 1400,
  GROUPCREATED: 1501,
  GROUPINFOUPDATED: 1502,
  JOINGROUPAPPLICATIONADDED: 1503,
  MEMBERQUIT: 1504,
  GROUPAPPLICATIONACCEPTED: 1505,
  GROUPAPPLICATIONREJECTED: 1506,
  GROUPOWNERTRANSFERRED: 1507,
  MEMBERKICKED: 1508,
  MEMBERINVITED: 1509,
  MEMBERENTER: 1510,
  GROUPDISMISSED: 1511,
  GROUPMEMBERMUTED: 1512,
  GROUPMEMBERCANCELMUTED: 1513,
  GROUPMUTED: 1514,
  GROUPCANCELMUTED: 1515,
  GROUPMEMBERINFOUPDATED: 1516,
  BURNMESSAGECHANGE: 1701,
} as const
export type MessageType = Member<typeof MessageType>
