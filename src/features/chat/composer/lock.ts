/*
 * Checks the store's current conversation, group and membership in a fixed order and answers with
 * the first reason that applies.
 */
import dayjs from 'dayjs'
import { GroupMemberRole, GroupStatus, SessionType, store } from '@/features/messaging'

/** Why the user can't write into the open chat at the moment; empty when he can. */
export function lockOf(now: number) {
  const { conversationType, userID } = store.storeCurrentConversation
  if (conversationType === SessionType.Single)
    return store.storeBlackList.some((black) => black.userID === userID) ? '对方已被拉入黑名单' : ''
  const { status, groupID } = store.storeCurrentGroup
  const { roleLevel, muteEndTime = 0 } = store.storeCurrentMemberInGroup
  const { storeGroupList: joined } = store
  // An empty list proves nothing, so only a filled one that lacks the group counts as having left.
  if (groupID && joined.length && !joined.some((group) => group.groupID === groupID))
    return '你已不在该群聊中'
  if (status === GroupStatus.Muted)
    return roleLevel === GroupMemberRole.Nomal ? '群主或管理员已开启全体禁言' : ''
  if (status === GroupStatus.Dismissed) return '群聊已解散'
  // The end is in seconds, `now` in milliseconds: 1700000000 becomes 1700000000000. A missing end
  // counts as 0, long past.
  return muteEndTime * 1000 > now ? `你已被禁言至${dayjs(muteEndTime * 1000).format('YYYY/MM/DD HH:mm')}` : ''
}
