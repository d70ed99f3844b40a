/*
 * Keeps the applications to join groups, from the request to the answer. Applying stores an entry
 * with handleResult 0, and handling it replaces that entry with one marked 1 or -1; applicant and
 * managers are told each time. Entries stay after the answer, so their source can be read later
 * and the lists can show what was decided.
 */
import { GroupJoinSource } from '@/kit/messaging/codes'
import type { GroupApplication } from '@/kit/messaging/records'
import { managersOf } from './groups'
import { report } from './reports'
import { personWith, refuse, type Group, type Messaging, type Person, type Who } from './state'

/**
 * One entry for each person and group, so applying again replaces the earlier application.
 */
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
    groupID,
    groupName,
    groupFaceURL,
    userID,
    nickname,
    userFaceURL,
    joinSource,
    reqMsg,
    handleResult: 0,
    handleMsg: '',
    createTime: im.now(),
  }
  im.groupApplications.set(keyOf(groupID, userID), application)
  report([me, ...managersOf(im, group)], 'onGroupApplicationAdded', application)
}

export function handleApplication(
  { im }: Who,
  group: Group,
  userID: string,
  result: 1 | -1,
  handleMsg: string,
) {
  const key = keyOf(group.info.groupID, userID)
  const waiting = im.groupApplications.get(key)
  // Refuses where there is no application and where another manager has already answered.
  if (waiting?.handleResult !== 0) return refuse('申请不存在')
  const application: GroupApplication = { ...waiting, handleResult: result, handleMsg }
  im.groupApplications.set(key, application)
  const applicant = personWith(im, userID)
  const event = result === 1 ? 'onGroupApplicationAccepted' : 'onGroupApplicationRejected'
  // The other managers are told as well, so the application stops waiting on their phones.
  report([applicant, ...managersOf(im, group)], event, application)
  return applicant
}

/** Whoever comes to manage a group finds what waits there. */
export function showWaiting(im: Messaging, { info }: Group, manager: Person) {
  // Zero is the one falsy result, so answered applications are passed over.
  for (const application of im.groupApplications.values())
    if (application.groupID === info.groupID && !application.handleResult)
      report(manager, 'onGroupApplicationAdded', application)
}

/**
 * Without an application the source counts as a search.
 */
export const sourceOf = (im: Messaging, groupID: string, userID: string) =>
  im.groupApplications.get(keyOf(groupID, userID))?.joinSource ?? GroupJoinSource.Search
