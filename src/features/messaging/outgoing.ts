import { systemInfo } from '@/kit/device'
import { showToast } from '@/kit/dialogs'
import { openPage, packed, routeOf } from '@/kit/pages'
import { compatibleAPI, IMMethods, uuidv4 } from './compatibleIM'
import { SessionType } from './imConstants'
import type { Invitation, PublicInfo } from './records'
import { store } from './store'

const CALL_PAGE = '/pages/common/livePage/index'

type Call = Pick<Invitation, 'inviteeUserIDList' | 'mediaType' | 'timeout'> &
  Partial<Pick<Invitation, 'groupID' | 'sessionType'>> & {
    /** Whom the call page shows. */
    userInfo: Partial<PublicInfo>
  }

/** Calls somebody, or members of a group, and opens the call page; rejects when they can't be invited. */
export async function startCall({ userInfo, groupID = '', sessionType = SessionType.Single, ...call }: Call) {
  // Nobody's phone rings for a call that can't be taken on either side yet.
  if (routeOf(CALL_PAGE)?.isMissing) return openPage(CALL_PAGE)
  const invitation: Invitation = {
    ...call,
    inviterUserID: store.storeCurrentUserID,
    groupID,
    roomID: groupID || uuidv4(),
    sessionType,
    platformID: systemInfo().platform === 'ios' ? 1 : 2,
  }
  const method = groupID ? IMMethods.SignalingInviteInGroup : IMMethods.SignalingInvite
  const { data } = await compatibleAPI(method, uuidv4(), { invitation })
  if (!groupID && data.busyLineUserIDList) return showToast('对方忙线中！')
  openPage(CALL_PAGE, {
    invitationData: packed({ invitation, participant: { userInfo } }),
    isCalled: false,
    connectData: packed(data),
  })
}
