import { systemInfo } from '@/kit/device'
import { actionSheet, showToast } from '@/kit/dialogs'
import { loadCallPage, openCallPage } from './callPage'
import { compatibleAPI, IMMethods, uuidv4 } from './compatibleIM'
import { SessionType } from './imConstants'
import type { Invitation, PublicInfo } from './records'
import { store } from './store'

type Call = Pick<Invitation, 'inviteeUserIDList' | 'mediaType' | 'timeout'> &
  Partial<Pick<Invitation, 'groupID' | 'sessionType'>> & {
    /** Whom the call page shows. */
    userInfo: Partial<PublicInfo>
  }

/** Whether the user wants to be seen in the call; nothing when he thinks better of it. */
export async function chooseMedia(): Promise<Invitation['mediaType'] | undefined> {
  const chosen = await actionSheet(['语音通话', '视频通话'])
  return chosen === undefined ? undefined : chosen ? 'video' : 'audio'
}

/** Calls somebody, or members of a group, and opens the call page; rejects when they can't be invited. */
export async function startCall({ userInfo, groupID = '', sessionType = SessionType.Single, ...call }: Call) {
  const invitation: Invitation = {
    ...call,
    inviterUserID: store.storeCurrentUserID,
    groupID,
    roomID: groupID || uuidv4(),
    sessionType,
    platformID: systemInfo().platform === 'ios' ? 1 : 2,
  }
  await loadCallPage()
  const method = groupID ? IMMethods.SignalingInviteInGroup : IMMethods.SignalingInvite
  const { data } = await compatibleAPI(method, uuidv4(), { invitation })
  if (!groupID && data.busyLineUserIDList) return showToast('对方忙线中！')
  openCallPage({ invitation, participant: { userInfo } }, { isCalled: false, connectData: data })
}
