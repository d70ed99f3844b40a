import { computed } from 'vue'
import { unpacked, usePage } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { compatibleAPI, IMMethods, uuidv4 } from './compatibleIM'
import { GroupSessionTypes } from './imConstants'
import type { Conversation } from './records'
import { store } from './store'

/** The group of an organisation, which its members can't put away. */
async function isUnitGroup({ conversationType, groupID }: Conversation) {
  if (!GroupSessionTypes.includes(conversationType)) return false
  const groups = await compatibleAPI(IMMethods.GetGroupsInfo, uuidv4(), [groupID]).catch(() => undefined)
  return unpacked<{ type?: string }>(groups?.data[0]?.ex)?.type === 'system'
}

/** What the buttons behind a conversation do. The row follows once messaging tells of the change. */
export function useConversationActions(given: () => Conversation) {
  const { toast } = usePage()

  async function attempt(call: Promise<unknown>, failure: string) {
    try {
      await call
      return true
    } catch {
      // What waits for a signal ends with the session, and whoever signs out reads nothing of it.
      if (storage.get('IMToken')) toast(failure)
      return false
    }
  }

  const markRead = ({ conversationID }: Conversation) =>
    attempt(compatibleAPI(IMMethods.MarkMessageAsReadByConID, uuidv4(), conversationID, []), '操作失败')

  const pin = ({ conversationID, isPinned }: Conversation) =>
    attempt(compatibleAPI(IMMethods.PinConversation, uuidv4(), conversationID, !isPinned), '置顶失败')

  async function remove(conversation: Conversation) {
    if (await isUnitGroup(conversation)) return toast('该群为单位群，不可删除')
    const { conversationID } = conversation
    const removal = compatibleAPI(IMMethods.DeleteConversationFromLocalAndSvr, uuidv4(), conversationID)
    // Not every plugin tells of it, and the row stays where a message came meanwhile.
    if (await attempt(removal, '移除失败')) await store.conversation.getConversationList()
  }

  return computed(() => {
    const conversation = given()
    return [
      ...(conversation.unreadCount
        ? [{ text: '标记已读', tone: 'bg-warn-ink', run: () => markRead(conversation) }]
        : []),
      {
        text: conversation.isPinned ? '取消置顶' : '置顶',
        tone: 'bg-brand',
        run: () => pin(conversation),
      },
      { text: '移除', tone: 'bg-warn-ink', run: () => remove(conversation) },
    ]
  })
}
