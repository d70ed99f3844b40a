import type { Message } from '@/kit/messaging/records'

/** Where a message stands in a list: the same one may stand on a covered page as well. */
export const rowIn = (list: HTMLElement | undefined, message: Message | undefined) =>
  message && list?.querySelector(`#auchor${CSS.escape(message.clientMsgID)}`)
