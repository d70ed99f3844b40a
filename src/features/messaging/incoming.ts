import { watch } from 'vue'
import { firstOfBurst, lastOfBurst } from '@/kit/bursts'
import { systemInfo } from '@/kit/device'
import { emit } from '@/kit/events'
import { foreground } from '@/kit/foreground'
import { push } from '@/kit/push'
import { ring } from '@/kit/sound'
import { storage } from '@/kit/storage'
import { vibrate } from '@/kit/vibration'
import { compatibleAPI, IMMethods, offlinePushInfo, uuidv4 } from './compatibleIM'
import { CommonIsAllow, GroupSessionTypes, MessageType, OptType, SessionType } from './imConstants'
import type { Message } from './records'
import { store } from './store'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** The user wants no notice of new messages. */
    [key: `${string}_DisableNotify`]: boolean
  }
}

/** Whether a message belongs to the chat that is open; the user may have sent it from another device. */
export function inCurrentConversation({ sessionType, sendID, recvID, groupID }: Message) {
  const open = store.storeCurrentConversation
  if (!open.conversationID) return false
  if (GroupSessionTypes.includes(sessionType)) return groupID === open.groupID
  return (
    sendID === open.userID ||
    (sessionType === SessionType.Single && sendID === store.storeCurrentUserID && recvID === open.userID)
  )
}

const alert = firstOfBurst(() => {
  const { allowVibration, allowBeep } = store.storeSelfInfo
  if (allowVibration === CommonIsAllow.Allow) vibrate()
  if (allowBeep === CommonIsAllow.Allow) ring().catch(console.warn)
  push.show(offlinePushInfo.title, offlinePushInfo.desc).catch(console.warn)
}, 1000)

async function conversationOf({ sessionType, groupID, sendID }: Message) {
  const isGroup = GroupSessionTypes.includes(sessionType)
  const known = store.storeConversationList.find((conversation) =>
    isGroup ? conversation.groupID === groupID : conversation.userID === sendID,
  )
  if (known) return known
  const { data } = await compatibleAPI(
    IMMethods.GetOneConversation,
    uuidv4(),
    sessionType as SessionType,
    groupID || sendID,
  )
  return data
}

/** Vibrates and rings as the user wants it. */
export async function newMessageNotify(message: Message) {
  const { userID, globalRecvMsgOpt = OptType.Nomal } = store.storeSelfInfo
  if (store.storeIsSyncing || !userID || message.sendID === userID || systemInfo().platform === 'web') return
  if (storage.get(`${userID}_DisableNotify`) || globalRecvMsgOpt !== OptType.Nomal) return
  const conversation = await conversationOf(message).catch(() => undefined)
  if (conversation?.recvMsgOpt === OptType.Nomal) alert()
}

const checkOnlineState = firstOfBurst(() => emit('OnlineStateCheck'), 2000)
/** The messages that the user has seen, by conversation, while the server doesn't know of it. */
const seen = new Map<string, string[]>()
function markAsRead() {
  if (!foreground.value) return
  for (const [conversationID, ids] of seen)
    compatibleAPI(IMMethods.MarkMessageAsReadByConID, uuidv4(), conversationID, ids).catch(console.warn)
  seen.clear()
}
const markSoon = lastOfBurst(markAsRead, 2000)
// At once when the user leaves the chat, or comes back to the app.
watch([() => store.storeCurrentConversation.conversationID, foreground], markAsRead, { flush: 'sync' })

/** Shows a message in the open chat, or tells of it. */
export function handleNewMessage(message: Message) {
  const { contentType, sessionType } = message
  const isTyping = contentType === MessageType.TYPINGMESSAGE
  const isOpen = inCurrentConversation(message)
  if (!isTyping && !(isOpen && foreground.value)) void newMessageNotify(message)
  if (!isOpen) return

  const isSingle = sessionType === SessionType.Single
  if (isSingle) checkOnlineState()
  if (isTyping) {
    if (isSingle) emit('TypingUpdate')
    return
  }
  // Taking back a message changes it where it stands.
  if (contentType !== MessageType.ADVANCEREVOKEMESSAGE) {
    store.message.pushNewMessage({ ...message, isAppend: true })
    setTimeout(() => emit('ScrollToBottom', true))
  }
  const { conversationID } = store.storeCurrentConversation
  seen.set(conversationID, [...(seen.get(conversationID) ?? []), message.clientMsgID])
  markSoon()
}
