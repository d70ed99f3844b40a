import { computed, onScopeDispose, shallowReactive, watch } from 'vue'
import { firstOfBurst, lastOfBurst } from '@/kit/bursts'
import { systemInfo } from '@/kit/device'
import { emit } from '@/kit/events'
import { usePage, type Page } from '@/kit/pages'
import { isPreviewing } from '@/kit/preview'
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

/** The pages that show the open chat. */
const chats = shallowReactive(new Set<Page>())
export function showsChat() {
  const { page } = usePage()
  chats.add(page)
  onScopeDispose(() => chats.delete(page))
}
/** Whether the user has the open chat before his eyes: no other page or app covers it, and no picture. */
export const isChatSeen = computed(() => [...chats].some(({ shown }) => shown) && !isPreviewing())

const alert = firstOfBurst(() => {
  const { allowVibration, allowBeep } = store.storeSelfInfo
  // Computers keep still and show the notice alone.
  const isPhone = systemInfo().deviceType !== 'pc'
  const [vibrates, rings] = [allowVibration, allowBeep].map(
    (allowed) => isPhone && allowed === CommonIsAllow.Allow,
  )
  if (vibrates) vibrate()
  if (rings) ring().catch(console.warn)
  push.show(offlinePushInfo.title, offlinePushInfo.desc, !vibrates && !rings).catch(console.warn)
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

/** Vibrates and rings as the user wants it, and tells whoever doesn't see the app. */
export async function newMessageNotify(message: Message) {
  const { userID, globalRecvMsgOpt = OptType.Nomal } = store.storeSelfInfo
  if (store.storeIsSyncing || !userID || message.sendID === userID) return
  if (storage.get(`${userID}_DisableNotify`) || globalRecvMsgOpt !== OptType.Nomal) return
  const conversation = await conversationOf(message).catch(() => undefined)
  if (conversation?.recvMsgOpt === OptType.Nomal) alert()
}

const checkOnlineState = firstOfBurst(() => emit('OnlineStateCheck'), 2000)
/** What has come into the open chat, while the server doesn't know that it was read. */
let arrived: string[] = []
function markAsRead(conversationID = store.storeCurrentConversation.conversationID) {
  if (arrived.length)
    compatibleAPI(IMMethods.MarkMessageAsReadByConID, uuidv4(), conversationID, arrived).catch(console.warn)
  arrived = []
}
const markSoon = lastOfBurst(() => isChatSeen.value && markAsRead(), 2000)
// At once when the chat is covered, or comes before the user's eyes.
watch(isChatSeen, () => markAsRead(), { flush: 'sync' })
watch(
  () => store.storeCurrentConversation.conversationID,
  (_, left) => {
    if (isChatSeen.value) markAsRead(left)
    // What nobody has seen stays unread.
    arrived = []
  },
  { flush: 'sync' },
)

/** Shows a message in the open chat, or tells of it. */
export function handleNewMessage(message: Message) {
  const { contentType, sessionType } = message
  const isTyping = contentType === MessageType.TYPINGMESSAGE
  const isOpen = inCurrentConversation(message)
  if (!isTyping && !(isOpen && isChatSeen.value)) void newMessageNotify(message)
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
  arrived.push(message.clientMsgID)
  markSoon()
}
