import { loadPage, openPage, packed, stack, topPage, type Page } from '@/kit/pages'
import type { ConnectData, GroupMemberInfo, Invitation, InvitationData } from './records'

const CALL_PAGE = '/pages/common/livePage/index'

/** What becomes of a call is told once: its page has to be there before anything rings. */
export const loadCallPage = () => loadPage(CALL_PAGE)

interface Given {
  isCalled: boolean
  /** On the calling side. */
  connectData?: ConnectData
  /** On the called side, some of those who were invited. */
  memberList?: GroupMemberInfo[]
}

/** What a call is known by; older phones, and servers that pass on only what they know, name its room alone. */
export const idOfCall = ({ callID, roomID }: Invitation) => callID || roomID
/** Whether both belong to one call: its room decides where one of them names nothing else. */
export const isSameCall = (one: Invitation, other: Invitation) =>
  one.roomID === other.roomID && (!one.callID || !other.callID || one.callID === other.callID)

/** The calls that the user has heard of since the app started. */
export const knownCalls = new Set<string>()

/** Pages that were opened for a call: one that a reload or a new sign-in brings back is another, and its call is over. */
const opened = new WeakSet<Page>()
export const isCallOpen = (page: Page) => opened.has(page)

/** Whether the user has a call open. A page that was brought back is about to close. */
export const hasCall = () => stack.pages.some(isCallOpen)

/** How calls ended: the page of one may still have been opening. */
export const callOutcomes = new Map<string, string>()

export function openCallPage(data: Omit<InvitationData, 'opUserID'>, { isCalled, ...given }: Given) {
  const id = idOfCall(data.invitation)
  knownCalls.add(id)
  callOutcomes.delete(id)
  openPage(CALL_PAGE, {
    isCalled,
    invitationData: packed(data),
    connectData: given.connectData && packed(given.connectData),
    memberList: given.memberList && packed(given.memberList),
  })
  opened.add(topPage()!)
}
