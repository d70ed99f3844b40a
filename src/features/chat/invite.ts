import { chooseMedia, GroupMemberListTypes, startCall, store } from '@/features/messaging'
import { pick } from '@/kit/pages'

/** Seconds. */
const RINGING = 3000
type Media = 'audio' | 'video'

async function invitees(callMediaType: Media) {
  const { userID, groupID } = store.storeCurrentConversation
  if (userID) return [userID]
  const members = await pick('/pages/conversation/groupMemberList/index', {
    type: GroupMemberListTypes.CallInvite,
    groupID,
    callMediaType,
  })
  return members?.map((member) => member.userID)
}

/** Calls the partner of the open chat, or members of the open group whom the user chooses. */
export async function call(media?: Media) {
  const mediaType = media ?? (await chooseMedia())
  if (mediaType) await callBy(mediaType)
}

/** Calls those who were chosen while the chat was not there. */
export function resumeCall() {
  if (store.storeCurrentConversation.groupID)
    for (const media of ['audio', 'video'] as const) callBy(media).catch(console.warn)
}

async function callBy(mediaType: Media) {
  const { userID, groupID, conversationType, faceURL, showName } = store.storeCurrentConversation
  const inviteeUserIDList = await invitees(mediaType)
  if (!inviteeUserIDList?.length || !conversationType) return
  await startCall({
    inviteeUserIDList,
    groupID,
    sessionType: conversationType,
    mediaType,
    timeout: RINGING,
    userInfo: { faceURL, userID, nickname: showName },
  })
}
