import { store } from '@/features/messaging'
import type { FriendApplication, GroupApplication } from '@/kit/messaging/records'
import type { Listed } from './listed'

/** An application as both sides see it, whatever it is for. */
export interface Application {
  key: string
  /** Whom the row shows. */
  person: Listed
  /** Whose name the row shows; nobody's when it names a group. */
  userID?: string | undefined
  reqMsg: string
  handleResult: -1 | 0 | 1
  /** The group that somebody wants to join. */
  groupID?: string
  groupName?: string
  applicantID: string
}

const ofFriend = (application: FriendApplication, isRecv: boolean): Application => {
  const { fromUserID, fromNickname, fromFaceURL, toUserID, toNickname, toFaceURL } = application
  return {
    key: isRecv ? fromUserID : toUserID,
    userID: isRecv ? fromUserID : toUserID,
    person: isRecv
      ? { id: fromUserID, name: fromNickname, face: fromFaceURL }
      : { id: toUserID, name: toNickname, face: toFaceURL },
    applicantID: fromUserID,
    reqMsg: application.reqMsg,
    handleResult: application.handleResult,
  }
}
const ofGroup = (application: GroupApplication, isRecv: boolean): Application => {
  const { groupID, groupName, groupFaceURL, userID, nickname, reqMsg, handleResult } = application
  return {
    key: `${userID} ${groupID}`,
    person: { id: groupID, name: isRecv ? nickname : groupName, face: groupFaceURL, isGroup: true },
    userID: isRecv ? userID : undefined,
    applicantID: userID,
    groupID,
    groupName,
    reqMsg,
    handleResult,
  }
}

/** The applications of one kind and direction, those that wait first. */
export function applicationsOf(isGroup: boolean, isRecv: boolean) {
  const list = isGroup
    ? (isRecv ? store.storeRecvGroupApplications : store.storeSentGroupApplications).map((application) =>
        ofGroup(application, isRecv),
      )
    : (isRecv ? store.storeRecvFriendApplications : store.storeSentFriendApplications).map((application) =>
        ofFriend(application, isRecv),
      )
  return list.sort((a, b) => Number(Boolean(a.handleResult)) - Number(Boolean(b.handleResult)))
}
