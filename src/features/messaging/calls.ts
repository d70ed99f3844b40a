import { push } from '@/kit/push'
import { storage } from '@/kit/storage'
import { until } from '@/kit/until'
import { callOutcomes, hasCall, idOfCall, knownCalls, loadCallPage, openCallPage } from './callPage'
import { insertRtcMessage } from './callRecord'
import { compatibleAPI, IMMethods, uuidv4 } from './compatibleIM'
import type { CustomMessageStatus } from './imConstants'
import type { InvitationData, PublicInfo } from './records'
import { store } from './store'

/** The call page shows so many of those who were invited to a group. */
const SHOWN_MEMBERS = 4

const membersOf = async (groupID: string, userIDList: string[]) =>
  (await compatibleAPI(IMMethods.GetGroupMembersInfo, uuidv4(), groupID, userIDList)).data

async function callerOf({ invitation: { groupID }, opUserID }: InvitationData) {
  if (groupID) {
    const [groupMemberInfo] = await membersOf(groupID, [opUserID])
    // Nobody calls in the name of a group that he doesn't belong to.
    return groupMemberInfo && { groupMemberInfo }
  }
  const { data } = await compatibleAPI(IMMethods.GetUsersInfo, uuidv4(), [opUserID])
  return { userInfo: data[0]?.friendInfo ?? data[0]?.publicInfo ?? ({} as PublicInfo) }
}

/** Calls that are about to ring here. */
const arriving = new Set<string>()

/** Opens the call page for an invitation, after the call that the user has open, unless nobody knows who calls. */
export async function rtcInvitationHandler(data: InvitationData) {
  const { groupID, inviteeUserIDList } = data.invitation
  const id = idOfCall(data.invitation)
  arriving.add(id)
  // Whoever is asked into a call once more may miss it this time.
  if (!hasCall()) knownCalls.delete(id)
  await loadCallPage().catch(console.warn)
  const invited = inviteeUserIDList.slice(0, SHOWN_MEMBERS)
  const memberList = groupID ? await membersOf(groupID, invited).catch(() => []) : []
  const participant = data.participant ?? (await callerOf(data).catch(console.warn))
  // Whoever calls again after the signal was gone may do so before the former call has ended here.
  if (hasCall() && !knownCalls.has(id)) {
    await until(() => !hasCall())
    // It may have ended with the session: nobody is there then whom this one is for.
    if (!storage.get('IMToken')) arriving.delete(id)
  }
  // The caller may have given up by now.
  if (!arriving.delete(id) || !participant || hasCall()) return
  openCallPage({ ...data, participant }, { isCalled: true, memberList })
  const { nickname = '' } = participant.groupMemberInfo ?? participant.userInfo ?? {}
  const media = data.invitation.mediaType === 'video' ? '视频通话' : '语音通话'
  push.show(nickname, `邀请你进行${media}`).catch(console.warn)
}

type Status = (typeof CustomMessageStatus)[keyof typeof CustomMessageStatus]

/** The chat tells of a call that was over before this phone rang, also when it had no signal all the time. */
export const recordMissed =
  (status: Status) =>
  ({ invitation, endedAt }: InvitationData) => {
    const id = idOfCall(invitation)
    callOutcomes.set(id, status)
    arriving.delete(id)
    if (knownCalls.has(id) || invitation.inviterUserID === store.storeCurrentUserID) return
    knownCalls.add(id)
    insertRtcMessage(invitation, status, '', endedAt).catch(console.warn)
  }
