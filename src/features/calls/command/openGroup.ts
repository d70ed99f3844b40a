import { compatibleAPI, enterConversation, IMMethods, uuidv4 } from '@/features/messaging'
import { showToast } from '@/kit/dialogs'
import { openPage, type replacePage } from '@/kit/pages'
import type { CommandMeeting } from '../records'

/** Opens the page on which a dispatch group is written to and called; answers whether it could. */
export async function openDispatchGroup(
  { groupId }: Pick<CommandMeeting, 'groupId'>,
  open: typeof openPage | typeof replacePage = openPage,
) {
  const conversationID = `group_${groupId}`
  const found = await compatibleAPI(IMMethods.GetMultipleConversation, uuidv4(), [conversationID]).catch(
    console.warn,
  )
  const conversation = found?.data[0]
  if (!conversation) {
    showToast('获取会话信息失败')
    return false
  }
  enterConversation(conversation)
  open('/emergencycommand/index', { conversationID, back2Tab: false })
  return true
}
