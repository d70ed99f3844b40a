import { settings } from '@/backend/settings'
import { attach, compatibleAPI, IMApi, IMMethods, offlinePushInfo, store, uuidv4 } from '@/features/messaging'

/** What a user does with messaging, for phones whose app has no pages for it yet. */
export async function signIn(userID: string, token: string) {
  const { addresses, messaging } = settings
  const servers = { api_addr: addresses.IMServer, ws_addr: messaging.wsUrl }
  const config = { platform: 2, data_dir: 'user', object_storage: messaging.objectStorage, log_level: 6 }
  IMApi.initSDK(uuidv4(), { ...config, ...servers })
  await compatibleAPI(IMMethods.Login, uuidv4(), userID, token)
}

export const conversations = () => store.conversation.getConversationList()

/** The newest page of a conversation. */
export async function open(conversationID: string) {
  store.message.resetMessageState()
  await store.message.getHistoryMesageList({ conversationID, count: 20 })
  return store.storeHistoryMessageList
}

/** A whole conversation. */
export const all = async (conversationID: string) =>
  (await compatibleAPI(IMMethods.GetAdvancedHistoryMessageList, uuidv4(), { conversationID, count: 9999 }))
    .data.messageList

export function write(text: string, to: string) {
  IMApi.sendMessage(uuidv4(), IMApi.createTextMessage(uuidv4(), text), to, '', offlinePushInfo)
}

/** Writes a picture of the given size. */
export async function writePicture(size: number, to: string) {
  const canvas = new OffscreenCanvas(size, size)
  canvas.getContext('2d')!.fillRect(0, 0, size, size)
  const picture = await canvas.convertToBlob()
  const path = await attach(new File([picture], 'photo.png', { type: picture.type }))
  IMApi.sendMessage(uuidv4(), IMApi.createImageMessageFromFullPath(uuidv4(), path), to, '', offlinePushInfo)
}

/** Reads a conversation to its end, so that its partner sees it. */
export async function read(conversationID: string, partner: string) {
  const ids = (await open(conversationID)).map(({ clientMsgID }) => clientMsgID)
  await compatibleAPI(IMMethods.MarkMessageAsReadByConID, uuidv4(), conversationID, [])
  await compatibleAPI(IMMethods.MarkC2CMessageAsRead, uuidv4(), partner, ids)
}
