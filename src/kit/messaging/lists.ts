import type * as record from './records'

/** How far the phone has followed the server: which world it was, and how many changes it has heard. */
interface Progress {
  world: string
  position: number
  /** How far the server's clock is ahead of the phone's, in milliseconds. */
  clock: number
}

/** From which message on the phone holds a conversation without a gap; 0 from its beginning. */
interface Coverage {
  conversationID: string
  from: number
}

/** The short lists that a phone keeps, each with what tells its records apart. */
export const keys = {
  self: ({ userID }: record.SelfInfo) => userID,
  friends: ({ userID }: record.FriendInfo) => userID,
  blacks: ({ userID }: record.FriendInfo) => userID,
  groups: ({ groupID }: record.GroupInfo) => groupID,
  friendApplications: ({ fromUserID, toUserID }: record.FriendApplication) => `${fromUserID} ${toUserID}`,
  groupApplications: ({ groupID, userID }: record.GroupApplication) => `${groupID} ${userID}`,
  conversations: ({ conversationID }: record.Conversation) => conversationID,
  coverage: ({ conversationID }: Coverage) => conversationID,
  progress: ({ world: _ }: Progress) => 'own',
}
export type ListName = keyof typeof keys
export type Listed<Name extends ListName> = Parameters<(typeof keys)[Name]>[0]

/** Everything that a phone has to know before its first change. */
export type Snapshot = { [Name in Exclude<ListName, 'coverage' | 'progress'>]: Listed<Name>[] }
