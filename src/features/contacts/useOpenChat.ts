import { onMounted } from 'vue'
import { store } from '@/features/messaging'
import { goBack, usePage } from '@/kit/pages'
import { layAside } from '@/ui/drafts'

/**
 * For the pages behind a chat. When the phone has ended the app meanwhile, nobody knows the open chat any more:
 * the way back leads to it, and it finds itself again. What was being written is there when the page opens anew.
 */
export function useOpenChat() {
  const { page } = usePage()
  onMounted(() => {
    if (store.storeCurrentConversation.conversationID) return
    layAside(page)
    goBack()
  })
}
