import { openPage, packed, topPage } from '@/kit/pages'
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
  const invited = inviteeUserIDList.slice(0, SHOWN_MEMBERS)
  const memberList = groupID ? await membersOf(groupID, invited).catch(() => []) : []
  const participant = data.participant ?? (await callerOf(data).catch(console.warn))
  if (!participant || topPage()?.path.includes('livePage')) return
  openPage('/pages/common/livePage/index', {
    isCalled: true,
    invitationData: packed({ ...data, participant }),
    memberList: packed(memberList),
  })
}
