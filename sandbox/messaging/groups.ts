/*
 * Keeps the groups: it makes them, lets people in and out, and changes their info and member
 * records. Each of these writes to `group.info` or `group.members` and then reports to the people
 * concerned. Joining and leaving also move the bounds of a person's own entry for the channel.
 * Both end in `changeInfo`, which counts the members anew, and `createGroup` runs `addMembers`
 * once for each role.
 */
import { uuid } from '@/kit/device'
import {
  GroupAllowTypes,
  GroupJoinSource,
  GroupMemberRole,
  GroupStatus,
  GroupType,
  GroupVerificationTypes,
  MessageType,
  SessionType,
} from '@/kit/messaging/codes'
import type { GroupInfo, GroupMemberInfo } from '@/kit/messaging/records'
import { ownOf } from './conversations'
import { tell } from './messages'
import { publicInfo } from './people'
import { report } from './reports'
import { memberOf } from './rights'
import { createChannel, personWith, type Group, type Messaging, type Person } from './state'

const { Nomal, Owner, Admin } = GroupMemberRole
export const seconds = (im: Messaging) => Math.floor(im.now() / 1000)
const peopleOf = (im: Messaging, { members }: Group) =>
  [...members.keys()].map((userID) => personWith(im, userID))
export const managersOf = (im: Messaging, { members }: Group) =>
  [...members.values()]
    .filter(({ roleLevel }) => roleLevel !== Nomal)
    .map(({ userID }) => personWith(im, userID))

export function changeInfo(im: Messaging, group: Group, fields: Partial<GroupInfo>) {
  // The count comes last, so `fields` can't set it. A new object takes the place of the old one,
  // and whoever holds the earlier info keeps its values.
  group.info = { ...group.info, ...fields, memberCount: group.members.size }
  report(peopleOf(im, group), 'onGroupInfoChanged', group.info)
}

export function changeMember(im: Messaging, group: Group, userID: string, fields: Partial<GroupMemberInfo>) {
  const member = { ...memberOf(group, userID), ...fields }
  group.members.set(userID, member)
  report(peopleOf(im, group), 'onGroupMemberInfoChanged', member)
}

/** New members see what is written from now on. */
export function addMembers(
  im: Messaging,
  group: Group,
  people: Person[],
  joinSource: GroupJoinSource,
  roleLevel: GroupMemberRole = Nomal,
) {
  // Taken before anybody is let in: if A and B are there and C and D join, A and B hear of two new
  // members, while C and D get `onJoinedGroupAdded`.
  const before = peopleOf(im, group)
  // Somebody listed twice joins once, and somebody already there is skipped and keeps the present
  // role.
  const added = [...new Set(people)].filter((person) => !before.includes(person))
  for (const person of added) {
    const { userID, nickname, faceURL } = person.info
    const { groupID } = group.info
    const joined = { joinTime: seconds(im), joinSource, roleLevel, muteEndTime: 0 }
    const member = { groupID, userID, nickname, faceURL, ...joined }
    group.members.set(userID, member)
    // With 7 messages in the channel `from` becomes 7, and the next one gets `seq` 8. `Infinity`
    // also lifts the end that an earlier removal has set.
    Object.assign(ownOf(person, group.channel), { from: group.channel.messages.length, until: Infinity })
    report(before, 'onGroupMemberAdded', member)
  }
  changeInfo(im, group, {})
  report(added, 'onJoinedGroupAdded', group.info)
  return added
}

export function removeMembers(im: Messaging, group: Group, userIDList: string[]) {
  for (const userID of userIDList) {
    const member = memberOf(group, userID)
    const person = personWith(im, userID)
    // Reported before the deletion, so that the one who leaves hears it too.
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
    channel: createChannel(
      info.groupType === GroupType.WorkingGroup ? SessionType.WorkingGroup : SessionType.Group,
      groupID,
      () => peopleOf(im, group),
    ),
  }
  im.groups.set(groupID, group)
  const members: [GroupMemberRole, Person[]][] = [
    [Owner, [owner]],
    [Admin, admins],
    [Nomal, others],
  ]
  // The owner goes first: an owner who is also among `admins` or `others` is skipped there and
  // stays owner.
  for (const [role, people] of members) addMembers(im, group, people, GroupJoinSource.Invitation, role)
  // Told after everybody has joined, because `post` hands a message to those who are members at
  // that moment.
  tell(im, group, MessageType.GROUPCREATED, owner, { opUser: publicInfo(owner), group: group.info })
  return group
}
