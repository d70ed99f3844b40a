import { MessageType } from '../imConstants'
import type { Message, NotificationDetail } from '../records'

const WITH_PICTURE = 1

function detailOf({ notificationElem }: Message) {
  try {
    return JSON.parse(notificationElem?.detail ?? '') as NotificationDetail
  } catch {
    return undefined
  }
}

/** The picture of a notice. */
export const noticePicture = ({ mixType, pictureElem }: NotificationDetail) =>
  mixType === WITH_PICTURE ? pictureElem?.SourcePicture?.Url || pictureElem?.sourcePicture?.url : undefined

/** The address of the picture that the viewer pages through for this message. */
export function previewOf(message: Message) {
  const own = message.pictureElem?.sourcePicture.url
  if (message.contentType === MessageType.PICTUREMESSAGE) return own
  if (message.contentType !== MessageType.NOTIFICATION) return undefined
  const detail = detailOf(message)
  return detail?.mixType === WITH_PICTURE ? own || noticePicture(detail) : undefined
}
