import { systemInfo } from '@/kit/device'
import { actionSheet, showToast } from '@/kit/dialogs'
import { isOnTop, maskPage, topPage } from '@/kit/pages'
import { askAhead } from '@/kit/permissions'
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

let isCalling = false

/** Calls somebody, or members of a group, and opens the call page; says so when they can't be called. */
export async function startCall({ userInfo, groupID = '', sessionType = SessionType.Single, ...call }: Call) {
  if (isCalling) return
  isCalling = true
  askAhead('audio', ...(call.mediaType === 'video' ? ['video' as const] : []))
  const page = topPage()!
  const endMask = maskPage(page, '正在呼叫...')
  const invitation: Invitation = {
    ...call,
    inviterUserID: store.storeCurrentUserID,
    groupID,
    roomID: groupID || uuidv4(),
    callID: uuidv4(),
    sessionType,
    platformID: systemInfo().platform === 'ios' ? 1 : 2,
  }
  const [invite, takeBack] = groupID
    ? ([IMMethods.SignalingInviteInGroup, IMMethods.SignalingHungUp] as const)
    : ([IMMethods.SignalingInvite, IMMethods.SignalingCancel] as const)
  /** The invitation may have arrived all the same. */
  const giveUp = () =>
    compatibleAPI(takeBack, uuidv4(), { opUserID: invitation.inviterUserID, invitation }).catch(console.warn)
  try {
    await loadCallPage()
    const { data } = await compatibleAPI(invite, uuidv4(), { invitation })
    if (data.busyLineUserIDList?.length === call.inviteeUserIDList.length) {
      showToast('对方忙线中！')
      if (!groupID) return
    }
    // The user may have gone on meanwhile.
    if (!isOnTop(page)) return void giveUp()
    openCallPage({ invitation, participant: { userInfo } }, { isCalled: false, connectData: data })
  } catch (error) {
    console.warn(error)
    showToast((error as { errMsg?: string }).errMsg || '网络连接失败')
    void giveUp()
  } finally {
    endMask()
    isCalling = false
  }
}
