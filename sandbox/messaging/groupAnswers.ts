/*
 * Answers the calls of a phone that concern groups: reading members, founding, joining, inviting,
 * changing settings and roles, muting and leaving. Apart from founding and joining, an answer that
 * changes a group gets it from groupFor, which refuses whoever lacks the right, so this has to
 * come before the first change. The change itself goes through the helpers for groups and
 * applications, and tell then puts a notice into the group's conversation. Where people leave, the
 * notice goes first, while they still belong to the group.
 */
import {
  GroupAtType,
  GroupJoinSource,
  GroupMemberRole,
  GroupStatus,
  GroupVerificationTypes,
  MessageType,
} from '@/kit/messaging/codes'
import type { GroupInfo, GroupMemberInfo, NotificationDetail } from '@/kit/messaging/records'
import { ownOf } from './conversations'
import { applyToGroup, handleApplication, showWaiting, sourceOf } from './groupApplications'
import { addMembers, changeInfo, changeMember, createGroup, removeMembers, seconds } from './groups'
import { tell } from './messages'
import { publicInfo } from './people'
import { groupFor, memberOf } from './rights'
import {
  groupWith,
  personWith,
  refuse,
  type Answers,
  type Group,
  type Messaging,
  type Person,
  type Who,
} from './state'

const { Nomal, Owner, Admin } = GroupMemberRole
const publicOf = (im: Messaging, userIDList: string[]) =>
  userIDList.map((id) => publicInfo(personWith(im, id)))

/** Members keep their nickname in the group, but have no picture of their own there. */
const withFace = (im: Messaging, member: GroupMemberInfo): GroupMemberInfo => ({
  ...member,
  faceURL: personWith(im, member.userID).info.faceURL,
})

/**
 * Serves both an open group and an accepted application. The notice follows the adding, so the
 * newcomer finds his own entry as a message in the conversation.
 */
function enter(im: Messaging, group: Group, person: Person, source: GroupJoinSource) {
  // Somebody may have invited him meanwhile.
  if (!addMembers(im, group, [person], source).length) return
  tell(im, group, MessageType.MEMBERENTER, person, { entrantUser: publicInfo(person) })
}

/** A setting of the group that members see as one of its changes. */
function changeSetting(
  who: Who,
  action: Parameters<typeof groupFor>[1],
  groupID: string,
  fields: Partial<GroupInfo>,
) {
  const group = groupFor(who, action, groupID)
  changeInfo(who.im, group, fields)
  // The notice holds the changed fields and the group's ID, not the whole info, so members can
  // tell what changed.
  const detail: NotificationDetail = { opUser: publicInfo(who.me), group: { groupID, ...fields } }
  tell(who.im, group, MessageType.GROUPINFOUPDATED, who.me, detail)
}

/** What the caller may see of the members; whoever is none sees nobody. */
function membersFor({ im, me }: Who, groupID: string) {
  // Outsiders get an empty map and no refusal, so the lists built on it simply come out empty.
  const { members } = groupWith(im, groupID)
  return members.has(me.info.userID) ? members : new Map<string, GroupMemberInfo>()
}

export const groupAnswers = {
  // An ID without a group vanishes, because flatMap flattens the empty array; the result can be
  // shorter than the request.
  getGroupsInfo: ({ im }, groupIDList) =>
    groupIDList.flatMap((groupID) => im.groups.get(groupID)?.info ?? []),
  // The result follows the order of userIDList and leaves out those who are not members.
  getGroupMembersInfo: (who, groupID, userIDList) =>
    userIDList
      .flatMap((userID) => membersFor(who, groupID).get(userID) ?? [])
      .map((member) => withFace(who.im, member)),
  // Pages through the members in the order of the map: offset 20 with count 20 gives the 21st to
  // the 40th.
  getGroupMemberList: (who, groupID, _filter, offset, count) =>
    [...membersFor(who, groupID).values()]
      .slice(offset, offset + count)
      .map((member) => withFace(who.im, member)),
  // Both ends of the time span are included, and a missing or zero end means no upper limit.
  // Filtering comes before paging, so people left out take up no place: with the owner left out,
  // offset 1 skips the next member and not him.
  getGroupMemberListByJoinTimeFilter: (who, groupID, offset, count, from, to, leftOut) =>
    [...membersFor(who, groupID).values()]
      .filter(
        ({ userID, joinTime }) =>
          joinTime >= from && joinTime <= (Number(to) || Infinity) && !leftOut.includes(userID),
      )
      .slice(offset, offset + count)
      .map((member) => withFace(who.im, member)),
  // An empty keyword is skipped, as it would be contained in every name. IDs are compared exactly
  // and nicknames without regard to case; with both switches off nobody is found.
  searchGroupMembers: (who, query) =>
    [...membersFor(who, query.groupID).values()]
      .filter(({ userID, nickname }) =>
        query.keywordList.some(
          (keyword) =>
            keyword &&
            ((query.isSearchUserID && userID.includes(keyword)) ||
              (query.isSearchMemberNickname && nickname.toLowerCase().includes(keyword.toLowerCase()))),
        ),
      )
      .slice(query.offset, query.offset + query.count)
      .map((member) => withFace(who.im, member)),

  createGroup({ im, me }, { groupName, groupType }, members) {
    // Splits the list in two by role. Whatever is not Admin counts as an ordinary member, even if
    // the caller sent Owner.
    const withRole = (isAdmin: boolean) =>
      members
        .filter(({ roleLevel }) => (roleLevel === Admin) === isAdmin)
        .map(({ userID }) => personWith(im, userID))
    // An empty name falls back to one made from the founder's: 小王 gives 小王发起的群聊.
    const info = { groupName: groupName || `${me.info.nickname}发起的群聊`, groupType }
    return createGroup(im, me, info, withRole(true), withRole(false)).info
  },

  setGroupInfo(who, groupID, { groupName, faceURL, introduction, notification }) {
    const { im, me } = who
    // changeSetting checks the right again, but the marks below are set before that, and a refused
    // call must not leave them behind.
    const { channel } = groupFor(who, 'setGroupInfo', groupID)
    // A field that is undefined stays as it was, while an empty string is a change and clears it.
    // A new announcement also records who wrote it and when.
    const fields: Partial<GroupInfo> = {
      ...(groupName !== undefined && { groupName }),
      ...(faceURL !== undefined && { faceURL }),
      ...(introduction !== undefined && { introduction }),
      ...(notification !== undefined && {
        notification,
        notificationUserID: me.info.userID,
        notificationUpdateTime: seconds(im),
      }),
    }
    // Clearing the announcement marks nobody, and its author needs no mark. The marks come before
    // the notice is told, so they are in place when it arrives.
    if (notification)
      for (const person of channel.people())
        if (person !== me) ownOf(person, channel).groupAtType = GroupAtType.AtGroupNotice
    changeSetting(who, 'setGroupInfo', groupID, fields)
  },
  setGroupVerification: (who, groupID, needVerification) =>
    changeSetting(who, 'setGroupVerification', groupID, { needVerification }),
  setGroupLookMemberInfo: (who, groupID, lookMemberInfo) =>
    changeSetting(who, 'setGroupLookMemberInfo', groupID, { lookMemberInfo }),
  setGroupApplyMemberFriend: (who, groupID, applyMemberFriend) =>
    changeSetting(who, 'setGroupApplyMemberFriend', groupID, { applyMemberFriend }),

  joinGroup({ im, me }, groupID, reqMsg, source) {
    const group = groupWith(im, groupID)
    if (group.info.status === GroupStatus.Dismissed) refuse('群聊已解散')
    if (group.members.has(me.info.userID)) refuse('已经是群成员')
    // Any setting other than AllNot leaves an application that a manager has to answer.
    if (group.info.needVerification === GroupVerificationTypes.AllNot) enter(im, group, me, source)
    else applyToGroup(im, me, group, reqMsg, source)
  },
  acceptGroupApplication(who, groupID, userID, handleMsg) {
    const group = groupFor(who, 'acceptGroupApplication', groupID)
    // Refuses when nothing waits, so nobody gets in without an application of his own.
    const applicant = handleApplication(who, group, userID, 1, handleMsg)
    // The answered application stays in the map, which is why its source can still be read here.
    enter(who.im, group, applicant, sourceOf(who.im, groupID, userID))
  },
  refuseGroupApplication(who, groupID, userID, handleMsg) {
    // groupFor is evaluated as an argument, so the right is checked before the application is
    // touched.
    handleApplication(who, groupFor(who, 'refuseGroupApplication', groupID), userID, -1, handleMsg)
  },

  inviteUserToGroup(who, groupID, reason, userIDList) {
    const { im, me } = who
    const group = groupFor(who, 'inviteUserToGroup', groupID)
    // Members drop out here, but an ID listed twice is still there twice; the list that addMembers
    // returns decides who is named in the notice.
    const invited = userIDList
      .filter((userID) => !group.members.has(userID))
      .map((userID) => personWith(im, userID))
    if (!invited.length) return
    const isManager = memberOf(group, me.info.userID).roleLevel !== Nomal
    // The application runs under the name of the person invited, not of the member who invites,
    // and lets managers decide.
    if (group.info.needVerification === GroupVerificationTypes.AllNeed && !isManager)
      return invited.forEach((person) => applyToGroup(im, person, group, reason, GroupJoinSource.Invitation))
    const invitedUserList = addMembers(im, group, invited, GroupJoinSource.Invitation).map(publicInfo)
    tell(im, group, MessageType.MEMBERINVITED, me, { opUser: publicInfo(me), invitedUserList })
  },
  kickGroupMember(who, groupID, _reason, userIDList) {
    const { im, me } = who
    // The people to be removed are passed along because the right depends on their role as well:
    // an admin can remove a member but not the owner.
    const group = groupFor(who, 'kickGroupMember', groupID, userIDList)
    const kickedUserList = publicOf(im, userIDList)
    // Told before the removal, so that those removed are still among the members.
    tell(im, group, MessageType.MEMBERKICKED, me, { opUser: publicInfo(me), kickedUserList })
    removeMembers(im, group, userIDList)
  },
  quitGroup(who, groupID) {
    const { im, me } = who
    const group = groupFor(who, 'quitGroup', groupID)
    // As with removal, the notice needs the member to be there still.
    tell(im, group, MessageType.MEMBERQUIT, me, { quitUser: publicInfo(me) })
    removeMembers(im, group, [me.info.userID])
  },
  dismissGroup(who, groupID) {
    const { im, me } = who
    const group = groupFor(who, 'dismissGroup', groupID)
    tell(im, group, MessageType.GROUPDISMISSED, me, { opUser: publicInfo(me) })
    // It stays with its members until they remove its conversation.
    changeInfo(im, group, { status: GroupStatus.Dismissed })
  },
  transferGroupOwner(who, groupID, userID) {
    const { im, me } = who
    const group = groupFor(who, 'transferGroupOwner', groupID, [userID])
    // The old owner steps down before the new one rises, so at no point are there two.
    changeMember(im, group, me.info.userID, { roleLevel: Nomal })
    // Nobody could lift the owner's mute.
    changeMember(im, group, userID, { roleLevel: Owner, muteEndTime: 0 })
    // The new owner now manages the group and has to see the applications that are still open.
    showWaiting(im, group, personWith(im, userID))
    // Ownership is stored as a member's role and as ownerUserID; the two must change together.
    changeInfo(im, group, { ownerUserID: userID })
    const newGroupOwner = publicInfo(personWith(im, userID))
    tell(im, group, MessageType.GROUPOWNERTRANSFERRED, me, { opUser: publicInfo(me), newGroupOwner })
  },
  setGroupMemberRoleLevel(who, groupID, userID, roleLevel) {
    const group = groupFor(who, 'setGroupMemberRoleLevel', groupID, [userID])
    // Giving the role away here would make a second owner; transferGroupOwner is the way that also
    // demotes the first.
    if (roleLevel === Owner) refuse('没有权限')
    changeMember(who.im, group, userID, { roleLevel })
    if (roleLevel === Admin) showWaiting(who.im, group, personWith(who.im, userID))
  },
  setGroupMemberNickname(who, groupID, userID, nickname) {
    // Whoever renames himself is no target, so no rank over anybody is needed; renaming somebody
    // else is checked against that person.
    const others = userID === who.me.info.userID ? [] : [userID]
    const group = groupFor(who, 'setGroupMemberNickname', groupID, others)
    // Without a name of his own there he goes by the one that he has everywhere.
    const name = nickname.trim() || personWith(who.im, userID).info.nickname
    changeMember(who.im, group, userID, { nickname: name })
  },

  changeGroupMute(who, groupID, muted) {
    const { im, me } = who
    const group = groupFor(who, 'changeGroupMute', groupID)
    // The mute for all is the status of the group, apart from the muteEndTime of single members,
    // so lifting one leaves the other.
    changeInfo(im, group, { status: muted ? GroupStatus.Muted : GroupStatus.Nomal })
    const type = muted ? MessageType.GROUPMUTED : MessageType.GROUPCANCELMUTED
    tell(im, group, type, me, { opUser: publicInfo(me) })
  },
  changeGroupMemberMute(who, groupID, userID, mutedSeconds) {
    const { im, me } = who
    const group = groupFor(who, 'changeGroupMemberMute', groupID, [userID])
    // Stores the end and not the length: 60 seconds at second 1000 give 1060. Zero stays zero,
    // which lifts the mute.
    changeMember(im, group, userID, { muteEndTime: mutedSeconds && seconds(im) + mutedSeconds })
    const type = mutedSeconds ? MessageType.GROUPMEMBERMUTED : MessageType.GROUPMEMBERCANCELMUTED
    const mutedUser = publicInfo(personWith(im, userID))
    tell(im, group, type, me, { opUser: publicInfo(me), mutedUser, mutedSeconds })
  },
} satisfies Answers
