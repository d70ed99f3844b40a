import { compatibleAPI, enterConversation, IMMethods, uuidv4 } from '@/features/messaging'
import { showToast } from '@/kit/dialogs'
import { isBackOn, openPage, topPage, type replacePage } from '@/kit/pages'
import type { CommandMeeting } from '../records'

/** Opens the page on which a dispatch group is written to and called; false when it could not, and the user is still here. */
export async function openDispatchGroup(
  { groupId }: Pick<CommandMeeting, 'groupId'>,
  open: typeof openPage | typeof replacePage = openPage,
) {
  const page = topPage()!
  const conversationID = `group_${groupId}`
  const found = await compatibleAPI(IMMethods.GetMultipleConversation, uuidv4(), [conversationID]).catch(
    console.warn,
  )
  if (!(await isBackOn(page))) return true
  const conversation = found?.data[0]
  if (!conversation) {
    showToast('获取会话信息失败')
    return false
  }
  enterConversation(conversation)
  open('/emergencycommand/index', { conversationID, back2Tab: false })
  return true
}
