import { onMounted } from 'vue'
import { store } from '@/features/messaging'
import { goBack } from '@/kit/pages'

/**
 * For the pages behind a chat. When the phone has ended the app meanwhile, nobody knows the open chat any more:
 * the way back leads to it, and it finds itself again.
 */
export function useOpenChat() {
  onMounted(() => void (store.storeCurrentConversation.conversationID || goBack()))
}
