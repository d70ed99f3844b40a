import { emit } from '@/kit/events'
import { compatibleAPI, IMApi, IMMethods, read, uuidv4 } from './compatibleIM'
import { CustomType, type CustomMessageStatus } from './imConstants'
import { inCurrentConversation } from './incoming'
import type { Invitation, Message } from './records'
import { store } from './store'

type Status = (typeof CustomMessageStatus)[keyof typeof CustomMessageStatus]

/** Writes into the chat what became of a call, on this phone alone. Each side has a record of its own. */
export async function insertRtcMessage(
  invitation: Invitation,
  status: Status,
  duration = '',
  endedAt?: number,
) {
  const { groupID, inviteeUserIDList, inviterUserID, mediaType } = invitation
  const type = mediaType === 'video' ? CustomType.VideoCall : CustomType.VoiceCall
  const record = { customType: CustomType.Call, data: { duration, type, status } }
  const created = read(IMApi.createCustomMessage(uuidv4(), record, '', 'RTC')) as Message
  const { data: stored } = await compatibleAPI(
    groupID ? IMMethods.InsertGroupMessageToLocalStorage : IMMethods.InsertSingleMessageToLocalStorage,
    uuidv4(),
    { ...created, sendTime: endedAt ?? created.sendTime },
    groupID || inviteeUserIDList[0]!,
    inviterUserID,
  )
  if (!inCurrentConversation(stored)) return
  store.message.pushNewMessage({ ...stored, isAppend: true })
  setTimeout(() => emit('ScrollToBottom', true))
}
