import { CustomType, MessageType, parseAt } from '@/features/messaging'
import type { Message, NotificationDetail } from '@/kit/messaging/records'
import { unpacked } from '@/kit/pages'

/** The group whose new announcement a message tells; an emptied one counts too. */
export function announcementOf({ contentType, notificationElem }: Message) {
  if (contentType !== MessageType.GROUPINFOUPDATED) return undefined
  const group = unpacked<NotificationDetail>(notificationElem?.detail)?.group
  return group && 'notification' in group ? group : undefined
}

interface CallRecord {
  duration: string
  type: typeof CustomType.VideoCall | typeof CustomType.VoiceCall
  status: string
}

/** The finished call that a message stands for. */
export function callOf({ contentType, customElem }: Message) {
  if (contentType !== MessageType.CUSTOMMESSAGE) return undefined
  const custom = unpacked<{ customType?: number; data?: CallRecord }>(customElem?.data)
  return custom?.customType === CustomType.Call ? custom.data : undefined
}

/** The words of a message that is a text, with mentions by name. */
export function textOf({ contentType, content, atElem, quoteElem }: Message) {
  if (contentType === MessageType.ATTEXTMESSAGE && atElem) return parseAt(atElem)
  return (contentType === MessageType.QUOTEMESSAGE ? quoteElem?.text : content) ?? ''
}
