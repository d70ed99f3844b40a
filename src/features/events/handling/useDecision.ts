import type { ReplyEnvelope } from '@/backend/envelope'
import { goBack } from '@/kit/pages'
import { readStep } from './useEventStep'

/** How a step of an event is sent: what follows is the list that it came from, two pages back. */
export const useDecision =
  (flowId: string) => (send: () => Promise<ReplyEnvelope<null>>, success: string | (() => string)) => ({
    mask: '提交中...',
    send,
    success,
    pause: 2500,
    then: () => goBack(2),
    isOver: async () => (await readStep(flowId))?.handleStatus === '已办',
  })
