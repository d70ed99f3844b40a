import { onUnmounted } from 'vue'
import { CustomMessageStatus, insertRtcMessage, signedIn } from '@/features/messaging'
import type { Invitation } from '@/features/messaging/records'
import { storage } from '@/kit/storage'

interface ClosedCall {
  roomID: string
  /** None when nobody had answered yet. */
  duration: string
}

declare module '@/kit/storage' {
  interface StorageKeys {
    /** The call over which the app was closed. */
    closedCall: ClosedCall
  }
}

/** Keeps what the chat will tell of a call when the app is closed over it; nothing while it rings for the user. */
export function onAppClosed(call: () => ClosedCall | undefined) {
  function keep({ persisted }: PageTransitionEvent) {
    const closed = persisted ? undefined : call()
    if (closed) storage.set('closedCall', closed)
  }
  addEventListener('pagehide', keep)
  onUnmounted(() => removeEventListener('pagehide', keep))
}

export async function recordClosedCall(invitation: Invitation) {
  const closed = storage.get('closedCall')
  storage.remove('closedCall')
  if (closed?.roomID !== invitation.roomID) return
  const { Success, Cancel } = CustomMessageStatus
  await signedIn()
  await insertRtcMessage(invitation, closed.duration ? Success : Cancel, closed.duration)
}
