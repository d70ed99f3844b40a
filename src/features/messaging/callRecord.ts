import { emit } from '@/kit/events'
import { storage } from '@/kit/storage'
import { idOfCall } from './callPage'
import { compatibleAPI, IMApi, IMMethods, read, uuidv4 } from './compatibleIM'
import { CustomMessageStatus, CustomType } from './imConstants'
import { inCurrentConversation } from './incoming'
import type { Invitation, Message } from './records'
import { store } from './store'

type Status = (typeof CustomMessageStatus)[keyof typeof CustomMessageStatus]

declare module '@/kit/storage' {
  interface StorageKeys {
    /** The last call that the user has taken or refused, in whichever window of his computer: all of them ring. */
    answeredCall: string
  }
}

export const setAnswered = (invitation: Invitation) => storage.set('answeredCall', idOfCall(invitation))

/** Milliseconds until all windows know what one has stored. */
const SHARED = 1000

/** All windows hear of these, and each tells: their record has one id, so that it stands in the chat once. */
const missed: Status[] = [CustomMessageStatus.Canceled, CustomMessageStatus.Timeout]

/** Writes into the chat what became of a call, on this phone alone. Each side has a record of its own. */
export async function insertRtcMessage(
  invitation: Invitation,
  status: Status,
  duration = '',
  endedAt?: number,
) {
  const { callID, groupID, inviteeUserIDList, inviterUserID, mediaType } = invitation
  const isAnswered = () => storage.get('answeredCall') === idOfCall(invitation)
  if (status === CustomMessageStatus.AccessByOther) {
    await new Promise((resolve) => setTimeout(resolve, SHARED))
    // The window where he has answered tells more.
    if (isAnswered()) return
  }
  const type = mediaType === 'video' ? CustomType.VideoCall : CustomType.VoiceCall
  const record = { customType: CustomType.Call, data: { duration, type, status } }
  const isMissed = missed.includes(status) && inviterUserID !== store.storeCurrentUserID && !isAnswered()
  const created = read(IMApi.createCustomMessage(uuidv4(), record, '', 'RTC')) as Message
  const { data: stored } = await compatibleAPI(
    groupID ? IMMethods.InsertGroupMessageToLocalStorage : IMMethods.InsertSingleMessageToLocalStorage,
    uuidv4(),
    {
      ...created,
      clientMsgID: callID && missed.includes(status) ? `${callID}-${status}` : created.clientMsgID,
      sendTime: endedAt ?? created.sendTime,
      // Whoever comes back to his phone finds it counted.
      isRead: !isMissed,
    },
    groupID || inviteeUserIDList[0]!,
    inviterUserID,
  )
  if (!inCurrentConversation(stored)) return
  store.message.pushNewMessage({ ...stored, isAppend: true })
  setTimeout(() => emit('ScrollToBottom', true))
}
