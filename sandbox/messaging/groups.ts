import { uuid } from '@/kit/device'
import {
  GroupAllowTypes,
  GroupAtType,
  GroupJoinSource,
  GroupMemberRole,
  GroupStatus,
  GroupType,
  GroupVerificationTypes,
  MessageType,
  SessionType,
} from '@/kit/messaging/codes'
import type {
  GroupApplication,
  GroupInfo,
  GroupMemberInfo,
  NotificationDetail,
} from '@/kit/messaging/records'
import { ownOf } from './conversations'
import { tell } from './messages'
import { publicInfo } from './people'
import { report } from './reports'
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
const seconds = (im: Messaging) => Math.floor(im.now() / 1000)
const peopleOf = (im: Messaging, { members }: Group) =>
  [...members.keys()].map((userID) => personWith(im, userID))
const managersOf = (im: Messaging, { members }: Group) =>
  [...members.values()]
    .filter(({ roleLevel }) => roleLevel !== Nomal)
    .map(({ userID }) => personWith(im, userID))
const publicOf = (im: Messaging, userIDList: string[]) =>
  userIDList.map((id) => publicInfo(personWith(im, id)))

/** Members keep their nickname in the group, but have no picture of their own there. */
const withFace = (im: Messaging, member: GroupMemberInfo): GroupMemberInfo => ({
  ...member,
  faceURL: personWith(im, member.userID).info.faceURL,
})

function changeInfo(im: Messaging, group: Group, fields: Partial<GroupInfo>) {
  group.info = { ...group.info, ...fields, memberCount: group.members.size }
  report(peopleOf(im, group), 'onGroupInfoChanged', group.info)
}

function changeMember(im: Messaging, group: Group, userID: string, fields: Partial<GroupMemberInfo>) {
  const member = { ...memberOf(group, userID), ...fields }
  group.members.set(userID, member)
  report(peopleOf(im, group), 'onGroupMemberInfoChanged', member)
}

/** New members see what is written from now on. */
function addMembers(
  im: Messaging,
  group: Group,
  people: Person[],
  joinSource: GroupJoinSource,
  roleLevel: GroupMemberRole = Nomal,
) {
  const before = peopleOf(im, group)
  const added = people.filter((person) => !before.includes(person))
  for (const person of added) {
    const { userID, nickname, faceURL } = person.info
    const { groupID } = group.info
    const joined = { joinTime: seconds(im), joinSource, roleLevel, muteEndTime: 0 }
    const member = { groupID, userID, nickname, faceURL, ...joined }
    group.members.set(userID, member)
    Object.assign(ownOf(person, group.channel), { from: group.channel.messages.length, until: Infinity })
    report(before, 'onGroupMemberAdded', member)
  }
  changeInfo(im, group, {})
  report(added, 'onJoinedGroupAdded', group.info)
  return added
}

function removeMembers(im: Messaging, group: Group, userIDList: string[]) {
  for (const userID of userIDList) {
    const member = memberOf(group, userID)
    const person = personWith(im, userID)
    report(peopleOf(im, group), 'onGroupMemberDeleted', member)
    group.members.delete(userID)
    ownOf(person, group.channel).until = group.channel.messages.length
    report(person, 'onJoinedGroupDeleted', group.info)
  }
  changeInfo(im, group, {})
}

export function createGroup(
  im: Messaging,
  owner: Person,
  info: Partial<GroupInfo>,
  admins: Person[],
  others: Person[],
) {
  const groupID = uuid().replaceAll('-', '').slice(0, 12)
  const group: Group = {
    info: {
      groupID,
      groupName: '',
      faceURL: '',
      notification: '',
      notificationUserID: '',
      notificationUpdateTime: 0,
      introduction: '',
      memberCount: 0,
      ownerUserID: owner.info.userID,
      status: GroupStatus.Nomal,
      groupType: GroupType.NomalGroup,
      needVerification: GroupVerificationTypes.ApplyNeedInviteNot,
      lookMemberInfo: GroupAllowTypes.Allowed,
      applyMemberFriend: GroupAllowTypes.Allowed,
      createTime: seconds(im),
      ex: '',
      ...info,
    },
    members: new Map(),
    channel: {
      type: info.groupType === GroupType.WorkingGroup ? SessionType.WorkingGroup : SessionType.Group,
      groupID,
      people: () => peopleOf(im, group),
      messages: [],
    },
  }
  im.groups.set(groupID, group)
  const members: [GroupMemberRole, Person[]][] = [
    [Owner, [owner]],
    [Admin, admins],
    [Nomal, others],
  ]
  for (const [role, people] of members) addMembers(im, group, people, GroupJoinSource.Invitation, role)
  tell(im, group, MessageType.GROUPCREATED, owner, { opUser: publicInfo(owner), group: group.info })
  return group
}

const keyOf = (groupID: string, userID: string) => `${groupID} ${userID}`

export function applyToGroup(
  im: Messaging,
  me: Person,
  group: Group,
  reqMsg: string,
  joinSource: GroupJoinSource,
) {
  const { groupID, groupName, faceURL: groupFaceURL } = group.info
  const { userID, nickname, faceURL: userFaceURL } = me.info
  const application: GroupApplication = {
    ...{ groupID, groupName, groupFaceURL, userID, nickname, userFaceURL, joinSource, reqMsg },
    ...{ handleResult: 0, handleMsg: '', createTime: im.now() },
  }
  im.groupApplications.set(keyOf(groupID, userID), application)
  report([me, ...managersOf(im, group)], 'onGroupApplicationAdded', application)
}

function handle({ im }: Who, group: Group, userID: string, result: 1 | -1, handleMsg: string) {
  const key = keyOf(group.info.groupID, userID)
  const waiting = im.groupApplications.get(key)
  if (waiting?.handleResult !== 0) return refuse('申请不存在')
  const application: GroupApplication = { ...waiting, handleResult: result, handleMsg }
  im.groupApplications.set(key, application)
  const applicant = personWith(im, userID)
  const event = result === 1 ? 'onGroupApplicationAccepted' : 'onGroupApplicationRejected'
  report([applicant, ...managersOf(im, group)], event, application)
  return applicant
}

function enter(im: Messaging, group: Group, person: Person, source: GroupJoinSource) {
  addMembers(im, group, [person], source)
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
  const detail: NotificationDetail = { opUser: publicInfo(who.me), group: { groupID, ...fields } }
  tell(who.im, group, MessageType.GROUPINFOUPDATED, who.me, detail)
}

export const groupAnswers = {
  getGroupsInfo: ({ im }, groupIDList) =>
    groupIDList.flatMap((groupID) => im.groups.get(groupID)?.info ?? []),
  getGroupMembersInfo: ({ im }, groupID, userIDList) =>
    userIDList
      .flatMap((userID) => groupWith(im, groupID).members.get(userID) ?? [])
      .map((member) => withFace(im, member)),
  getGroupMemberList: ({ im }, groupID, _filter, offset, count) =>
    [...groupWith(im, groupID).members.values()]
      .slice(offset, offset + count)
      .map((member) => withFace(im, member)),

  createGroup({ im, me }, { groupName, groupType }, members) {
    const withRole = (isAdmin: boolean) =>
      members
        .filter(({ roleLevel }) => (roleLevel === Admin) === isAdmin)
        .map(({ userID }) => personWith(im, userID))
    return createGroup(im, me, { groupName, groupType }, withRole(true), withRole(false)).info
  },

  setGroupInfo(who, groupID, { groupName, faceURL, introduction, notification }) {
    const { im, me } = who
    const { channel } = groupFor(who, 'setGroupInfo', groupID)
    const fields: Partial<GroupInfo> = {
      ...(groupName !== undefined && { groupName }),
      ...(faceURL !== undefined && { faceURL }),
      ...(introduction !== undefined && { introduction }),
      ...(notification !== undefined && {
        ...{ notification, notificationUserID: me.info.userID, notificationUpdateTime: seconds(im) },
      }),
    }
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
    if (group.info.needVerification === GroupVerificationTypes.AllNot) enter(im, group, me, source)
    else applyToGroup(im, me, group, reqMsg, source)
  },
  acceptGroupApplication(who, groupID, userID, handleMsg) {
    const group = groupFor(who, 'acceptGroupApplication', groupID)
    const source = who.im.groupApplications.get(keyOf(groupID, userID))?.joinSource ?? GroupJoinSource.Search
    enter(who.im, group, handle(who, group, userID, 1, handleMsg), source)
  },
  refuseGroupApplication(who, groupID, userID, handleMsg) {
    handle(who, groupFor(who, 'refuseGroupApplication', groupID), userID, -1, handleMsg)
  },

  inviteUserToGroup(who, groupID, reason, userIDList) {
    const { im, me } = who
    const group = groupFor(who, 'inviteUserToGroup', groupID)
    const invited = userIDList.map((userID) => personWith(im, userID))
    const isManager = memberOf(group, me.info.userID).roleLevel !== Nomal
    if (group.info.needVerification === GroupVerificationTypes.AllNeed && !isManager)
      return invited.forEach((person) => applyToGroup(im, person, group, reason, GroupJoinSource.Invitation))
    const invitedUserList = addMembers(im, group, invited, GroupJoinSource.Invitation).map(publicInfo)
    tell(im, group, MessageType.MEMBERINVITED, me, { opUser: publicInfo(me), invitedUserList })
  },
  kickGroupMember(who, groupID, _reason, userIDList) {
    const { im, me } = who
    const group = groupFor(who, 'kickGroupMember', groupID, userIDList)
    const kickedUserList = publicOf(im, userIDList)
    tell(im, group, MessageType.MEMBERKICKED, me, { opUser: publicInfo(me), kickedUserList })
    removeMembers(im, group, userIDList)
  },
  quitGroup(who, groupID) {
    const { im, me } = who
    const group = groupFor(who, 'quitGroup', groupID)
    tell(im, group, MessageType.MEMBERQUIT, me, { quitUser: publicInfo(me) })
    removeMembers(im, group, [me.info.userID])
  },
  dismissGroup(who, groupID) {
    const { im, me } = who
    const group = groupFor(who, 'dismissGroup', groupID)
    tell(im, group, MessageType.GROUPDISMISSED, me, { opUser: publicInfo(me) })
    group.info = { ...group.info, status: GroupStatus.Dismissed }
    report(peopleOf(im, group), 'onJoinedGroupDeleted', group.info)
  },
  transferGroupOwner(who, groupID, userID) {
    const { im, me } = who
    const group = groupFor(who, 'transferGroupOwner', groupID, [userID])
    changeMember(im, group, me.info.userID, { roleLevel: Nomal })
    changeMember(im, group, userID, { roleLevel: Owner })
    changeInfo(im, group, { ownerUserID: userID })
    const newGroupOwner = publicInfo(personWith(im, userID))
    tell(im, group, MessageType.GROUPOWNERTRANSFERRED, me, { opUser: publicInfo(me), newGroupOwner })
  },
  setGroupMemberRoleLevel(who, groupID, userID, roleLevel) {
    const group = groupFor(who, 'setGroupMemberRoleLevel', groupID, [userID])
    if (roleLevel === Owner) refuse('没有权限')
    changeMember(who.im, group, userID, { roleLevel })
  },
  setGroupMemberNickname(who, groupID, userID, nickname) {
    const others = userID === who.me.info.userID ? [] : [userID]
    changeMember(who.im, groupFor(who, 'setGroupMemberNickname', groupID, others), userID, { nickname })
  },

  changeGroupMute(who, groupID, muted) {
    const { im, me } = who
    const group = groupFor(who, 'changeGroupMute', groupID)
    changeInfo(im, group, { status: muted ? GroupStatus.Muted : GroupStatus.Nomal })
    const type = muted ? MessageType.GROUPMUTED : MessageType.GROUPCANCELMUTED
    tell(im, group, type, me, { opUser: publicInfo(me) })
  },
  changeGroupMemberMute(who, groupID, userID, mutedSeconds) {
    const { im, me } = who
    const group = groupFor(who, 'changeGroupMemberMute', groupID, [userID])
    changeMember(im, group, userID, { muteEndTime: mutedSeconds && seconds(im) + mutedSeconds })
    const type = mutedSeconds ? MessageType.GROUPMEMBERMUTED : MessageType.GROUPMEMBERCANCELMUTED
    const mutedUser = publicInfo(personWith(im, userID))
    tell(im, group, type, me, { opUser: publicInfo(me), mutedUser, mutedSeconds })
  },
} satisfies Answers
