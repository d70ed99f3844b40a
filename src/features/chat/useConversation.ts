import { onUnmounted, shallowRef, watch } from 'vue'
import {
  compatibleAPI,
  enterConversation,
  IMMethods,
  isChatSeen,
  markConversationAsRead,
  markNoticeAsRead,
  showsChat,
  signedIn,
  store,
  uuidv4,
} from '@/features/messaging'
import { switchTab } from '@/kit/pages'

export const toTab = () => switchTab('/pages/conversation/conversationList/index')

/**
 * The conversation of a chat page, from its opening until it is left. When the phone has ended the app meanwhile,
 * the id brings it back.
 */
export function useConversation(id: string | undefined) {
  const conversation = shallowRef(store.storeCurrentConversation)

  async function enterAgain() {
    const { data } = await compatibleAPI(IMMethods.GetMultipleConversation, uuidv4(), [id ?? ''])
    if (!data[0]) return toTab()
    enterConversation(data[0])
    conversation.value = data[0]
  }
  if (!conversation.value.conversationID) signedIn().then(enterAgain).catch(toTab)

  // The store lets go of it as soon as another page needs it to.
  watch(
    () => store.storeCurrentConversation,
    (open) => {
      if (open.conversationID === conversation.value.conversationID) conversation.value = open
    },
    { flush: 'sync' },
  )

  showsChat()
  // Up to here he has read it, also what came while the phone was without a signal.
  watch(isChatSeen, (isSeen) => isSeen || markConversationAsRead(conversation.value), { flush: 'sync' })

  onUnmounted(() => {
    markNoticeAsRead(conversation.value)
    const { conversationID } = store.storeCurrentConversation
    if (conversationID && conversationID !== conversation.value.conversationID) return
    store.conversation.resetConversationState()
    store.message.resetMessageState()
  })
  return conversation
}
