import {
  compatibleAPI,
  IMMethods,
  noticeMessageTypes,
  SessionType,
  store,
  uuidv4,
} from '@/features/messaging'
import type { Message } from '@/features/messaging/records'

/** Milliseconds; what the user sees together is told together. */
const BURST = 100
let seen: Message[] = []

async function tell() {
  const messages = seen
  seen = []
  const { sessionType, sendID, groupID } = messages[0]!
  const ids = messages.map(({ clientMsgID }) => clientMsgID)
  const isSingle = sessionType === SessionType.Single
  const method = isSingle ? IMMethods.MarkC2CMessageAsRead : IMMethods.MarkGroupMessageAsRead
  try {
    await compatibleAPI(method, uuidv4(), groupID || sendID, ids)
  } catch {
    return
  }
  // Whoever scrolls through months of them sees many.
  store.message.SET_HISTORY_MESSAGE_LIST(
    store.storeHistoryMessageList.map((message) =>
      ids.includes(message.clientMsgID) ? { ...message, isRead: true } : message,
    ),
  )
}

/** Whether its sender wants to know that the user has seen a message. */
export const waitsForReader = ({ sendID, isRead, sessionType, contentType }: Message) =>
  sendID !== store.storeCurrentUserID &&
  !isRead &&
  sessionType !== SessionType.Notification &&
  !noticeMessageTypes.includes(contentType)

/** The user has a message before his eyes. */
export function markSeen(message: Message) {
  if (message.isAppend)
    store.message.updateOneMessage({
      message,
      type: 'KeyWords',
      keyWords: { key: 'isAppend', value: false },
    })
  const [first] = seen
  if (first && (first.groupID || first.sendID) !== (message.groupID || message.sendID)) void tell()
  if (!seen.length) setTimeout(() => seen.length && tell(), BURST)
  seen.push(message)
}
