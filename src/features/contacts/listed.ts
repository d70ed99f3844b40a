import type { SystemUser } from '@/backend/records'
import type { FriendInfo, GroupInfo, GroupMemberInfo } from '@/kit/messaging/records'

/** Somebody, or a group, as lists and choosers show him, whichever server his record comes from. */
export interface Listed {
  /** The id in messaging; empty for a user without an account there. */
  id: string
  name: string
  face: string
  isGroup?: boolean
  /** The second line: his unit. */
  note?: string
  role?: GroupMemberInfo['roleLevel']
  /** In a list from A to Z: his letter, when he is the first of it. */
  letter?: string
  /** And whether he is the last. */
  isLast?: boolean
}

export const listedUser = ({ imId, name, avatarUrl }: SystemUser, note = ''): Listed => ({
  id: imId,
  name,
  face: avatarUrl,
  note,
})
export const listedGroup = ({ groupID, groupName, faceURL }: GroupInfo): Listed => ({
  id: groupID,
  name: groupName || '群组',
  face: faceURL,
  isGroup: true,
})
export const listedMember = ({ userID, nickname, faceURL, roleLevel }: GroupMemberInfo): Listed => ({
  id: userID,
  name: nickname,
  face: faceURL,
  role: roleLevel,
})
export const listedFriend = ({ userID, nickname, remark, faceURL }: FriendInfo): Listed => ({
  id: userID,
  name: remark || nickname,
  face: faceURL,
})

/** How a message is addressed to him. */
export const targetOf = ({ id, isGroup }: Listed) => (isGroup ? { groupID: id } : { userID: id })
