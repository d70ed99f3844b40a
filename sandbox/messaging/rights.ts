/*
 * Decides whether a caller may act in a group, write to a channel or revoke a message. A check
 * that fails throws through refuse, so the code behind it runs only for those who are allowed.
 * groupFor also hands back the group it has looked up, while checkSending and checkRevoking return
 * nothing. Roles, mutes and blacklists are read as they stand at the call.
 */
import { GroupMemberRole, GroupStatus, SendMessageFailedType, SessionType } from '@/kit/messaging/codes'
import type { ServerMethods } from '@/kit/messaging/methods'
import type { GroupMemberInfo } from '@/kit/messaging/records'
import {
  groupWith,
  refuse,
  type Channel,
  type Group,
  type Kept,
  type Messaging,
  type Person,
  type Who,
} from './state'

const { Nomal, Owner, Admin } = GroupMemberRole
const managers = [Owner, Admin] as number[]
const everybody = [Nomal, ...managers] as number[]

/** Which members of a group may do what. */
const allowed = {
  setGroupInfo: managers,
  setGroupVerification: managers,
  setGroupLookMemberInfo: managers,
  setGroupApplyMemberFriend: managers,
  changeGroupMute: managers,
  acceptGroupApplication: managers,
  refuseGroupApplication: managers,
  kickGroupMember: managers,
  changeGroupMemberMute: managers,
  dismissGroup: [Owner] as number[],
  transferGroupOwner: [Owner] as number[],
  setGroupMemberRoleLevel: [Owner] as number[],
  inviteUserToGroup: everybody,
  setGroupMemberNickname: everybody,
  quitGroup: [Nomal, Admin] as number[],
} satisfies { [Name in keyof ServerMethods]?: number[] }

export const memberOf = ({ members }: Group, userID: string) => members.get(userID) ?? refuse('不是群成员')

/**
 * An admin stands above plain members only, so two admins can't touch each other. For an owner
 * this is true even of himself, which is why groupFor compares the ids first.
 */
const outranks = (actor: GroupMemberInfo, member: GroupMemberInfo) =>
  actor.roleLevel === Owner || (actor.roleLevel === Admin && member.roleLevel === Nomal)

/** The group of an organisation, to which its people belong. */
const isUnitGroup = ({ info }: Group) =>
  Boolean(info.ex) && (JSON.parse(info.ex) as { type?: string }).type === 'system'

/** The group in which the caller may do what he asks for; also to the members with the given ids. */
export function groupFor(
  { im, me }: Who,
  action: keyof typeof allowed,
  groupID: string,
  userIDList: string[] = [],
) {
  const group = groupWith(im, groupID)
  const actor = memberOf(group, me.info.userID)
  if (group.info.status === GroupStatus.Dismissed) refuse('群聊已解散')
  if (isUnitGroup(group) && (action === 'quitGroup' || action === 'dismissGroup'))
    refuse('单位群组不能退出或解散')
  if (!allowed[action].includes(actor.roleLevel)) refuse('没有权限')
  for (const userID of userIDList) {
    if (userID === me.info.userID || !outranks(actor, memberOf(group, userID))) refuse('没有权限')
  }
  return group
}

/** Refuses a message that its sender may not write. */
export function checkSending(im: Messaging, me: Person, channel: Channel) {
  const { userID } = me.info
  if (channel.groupID) {
    const { info, members } = groupWith(im, channel.groupID)
    const { roleLevel, muteEndTime } = members.get(userID) ?? refuse('不是群成员')
    if (info.status === GroupStatus.Dismissed) refuse('群聊已解散')
    // muteEndTime is in seconds, now in milliseconds: 100 mutes until 100000, and from that moment
    // on writing is allowed.
    if (muteEndTime * 1000 > im.now()) refuse('你已被禁言')
    if (info.status === GroupStatus.Muted && roleLevel === Nomal) refuse('群主或管理员已开启全体禁言')
    return
  }
  if (channel.type === SessionType.Notification) refuse('没有权限')
  // Without another person in the channel peer is undefined, and the two checks below let the
  // message pass.
  const peer = channel.people().find((person) => person !== me)
  if (peer?.blacks.has(userID)) refuse('已被对方拉黑', SendMessageFailedType.Blacked)
  if (peer && im.config.allowSendMsgNotFriend === 2 && !peer.friends.has(userID))
    refuse('还不是好友', SendMessageFailedType.NotFriend)
}

/**
 * 24 hours; a message exactly that old may still be revoked.
 */
const REVOKE_TIME = 1440 * 60_000

export function checkRevoking(im: Messaging, me: Person, { message, channel }: Kept) {
  const role = im.groups.get(channel.groupID)?.members.get(me.info.userID)?.roleLevel
  // Managers skip both checks below, so neither author nor age matters to them.
  if (role && managers.includes(role)) return
  if (message.sendID !== me.info.userID) refuse('没有权限')
  if (im.now() - message.sendTime > REVOKE_TIME) refuse('超过撤回时间')
}
