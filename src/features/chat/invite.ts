import { compatibleAPI, GroupMemberListTypes, IMMethods, store, uuidv4 } from '@/features/messaging'
import { systemInfo } from '@/kit/device'
import { showToast } from '@/kit/dialogs'
import type { Invitation } from '@/kit/messaging/records'
import { openPage, packed, pick } from '@/kit/pages'

/** Seconds. */
const RINGING = 3000
const MEDIA = 'audio'

async function invitees() {
  const { userID, groupID } = store.storeCurrentConversation
  if (userID) return [userID]
  const members = await pick('/pages/conversation/groupMemberList/index', {
    type: GroupMemberListTypes.CallInvite,
    groupID,
    callMediaType: MEDIA,
  })
  return members?.map((member) => member.userID)
}

/** Calls the partner of the open chat, or members of the open group whom the user chooses. */
export async function call() {
  const { userID, groupID, conversationType, faceURL, showName } = store.storeCurrentConversation
  const inviteeUserIDList = await invitees()
  if (!inviteeUserIDList?.length || !conversationType) return
  const invitation: Invitation = {
    inviterUserID: store.storeCurrentUserID,
    inviteeUserIDList,
    groupID,
    roomID: groupID || uuidv4(),
    timeout: RINGING,
    mediaType: MEDIA,
    sessionType: conversationType,
    platformID: systemInfo().platform === 'ios' ? 1 : 2,
  }
  const method = groupID ? IMMethods.SignalingInviteInGroup : IMMethods.SignalingInvite
  const { data } = await compatibleAPI(method, uuidv4(), { invitation })
  if (!groupID && data.busyLineUserIDList) return showToast('对方忙线中！')
  openPage('/pages/common/livePage/index', {
    invitationData: packed({
      invitation,
      participant: { userInfo: { faceURL, userID, nickname: showName } },
    }),
    isCalled: false,
    connectData: packed(data),
  })
}
