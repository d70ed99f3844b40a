import dayjs from 'dayjs'
import { computed } from 'vue'
import { store, type MessageType } from '@/features/messaging'
import type { Message } from '@/kit/messaging/records'
import { usePagedList } from '@/ui/usePagedList'
import { findMessages } from './findMessages'

/** How long ago something was sent. */
export function ageOf(sendTime: number, now = dayjs()) {
  if (sendTime > now.subtract(7, 'day').valueOf()) return '本周'
  return sendTime > now.subtract(1, 'month').valueOf() ? '本月' : '更久'
}

/** All messages of a kind in the open chat, newest first, with a title above the first of each age. */
export function useMessagesOfKind(kind: MessageType) {
  const { conversationID } = store.storeCurrentConversation
  const list = usePagedList<Message>({
    load: (page) =>
      conversationID ? findMessages({ conversationID, messageTypeList: [kind] }, page) : undefined,
    key: ({ clientMsgID }) => clientMsgID,
    limit: 50,
    cue: 'plain',
  })
  const titles = computed(() => {
    const first = new Map<string, string>()
    for (const { clientMsgID, sendTime } of list.rows.value)
      if (!first.has(ageOf(sendTime))) first.set(ageOf(sendTime), clientMsgID)
    return new Map([...first].map(([title, id]) => [id, title]))
  })
  return { list, titles }
}
