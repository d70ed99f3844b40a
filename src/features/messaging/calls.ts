import { stack } from '@/kit/pages'
import { push } from '@/kit/push'
import { CALL_PAGE, loadCallPage, openCallPage } from './callPage'
import { compatibleAPI, IMMethods, uuidv4 } from './compatibleIM'
import type { GroupMemberInfo, InvitationData, PublicInfo } from './records'

/** The call page shows so many of those who were invited to a group. */
const SHOWN_MEMBERS = 4

const membersOf = async (groupID: string, userIDList: string[]) =>
  (await compatibleAPI(IMMethods.GetGroupMembersInfo, uuidv4(), groupID, userIDList)).data

async function callerOf({ invitation: { groupID }, opUserID }: InvitationData) {
  if (groupID) {
    const [groupMemberInfo = {} as GroupMemberInfo] = await membersOf(groupID, [opUserID])
    return { groupMemberInfo }
  }
  const { data } = await compatibleAPI(IMMethods.GetUsersInfo, uuidv4(), [opUserID])
  return { userInfo: data[0]?.friendInfo ?? data[0]?.publicInfo ?? ({} as PublicInfo) }
}

/** Opens the call page for an invitation, unless the user has a call open or nobody knows who calls. */
export async function rtcInvitationHandler(data: InvitationData) {
  const { groupID, inviteeUserIDList } = data.invitation
  await loadCallPage().catch(console.warn)
  const invited = inviteeUserIDList.slice(0, SHOWN_MEMBERS)
  const memberList = groupID ? await membersOf(groupID, invited).catch(() => []) : []
  const participant = data.participant ?? (await callerOf(data).catch(console.warn))
  if (!participant || stack.pages.some(({ path }) => path === CALL_PAGE)) return
  openCallPage({ ...data, participant }, { isCalled: true, memberList })
  const { nickname = '' } = participant.groupMemberInfo ?? participant.userInfo ?? {}
  const media = data.invitation.mediaType === 'video' ? '视频通话' : '语音通话'
  push.show(nickname, `邀请你进行${media}`).catch(console.warn)
}
