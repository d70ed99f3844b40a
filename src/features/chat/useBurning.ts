import { onBeforeUnmount, shallowReactive } from 'vue'
import { compatibleAPI, IMMethods, MessageStatus, store, uuidv4 } from '@/features/messaging'
import type { Message } from '@/features/messaging/records'
import { useInterval, usePage } from '@/kit/pages'

const USUAL = 30

/** An unsent message still has its way before it. */
const isPrivate = ({ attachedInfoElem, status }: Message) =>
  Boolean(attachedInfoElem?.isPrivateChat) && status === MessageStatus.Succeed

/** Private messages of the open chat burn some time after they were read, and the rest when the user leaves. */
export function useBurning() {
  const { toast } = usePage()
  /** Seconds until a message burns, by its id. */
  const left = shallowReactive(new Map<string, number>())

  async function burn(message: Message) {
    try {
      await compatibleAPI(IMMethods.DeleteMessageFromLocalAndSvr, uuidv4(), message)
      store.message.deleteMessages([message])
    } catch {
      toast('删除失败')
    }
  }

  function tick() {
    for (const message of store.storeHistoryMessageList) {
      if (!isPrivate(message) || !message.isRead) continue
      const { clientMsgID, attachedInfoElem } = message
      const seconds = left.get(clientMsgID)
      if (seconds === 0) void burn(message)
      left.set(clientMsgID, seconds === undefined ? attachedInfoElem!.burnDuration || USUAL : seconds - 1)
    }
  }
  useInterval(tick, 1000, { covered: true })

  onBeforeUnmount(() => {
    // What nobody has read yet stays for the next time.
    for (const message of store.storeHistoryMessageList)
      if (isPrivate(message) && (message.isRead || message.sendID === store.storeCurrentUserID))
        void burn(message)
  })
  return left
}
