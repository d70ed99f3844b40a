import type { ReplyEnvelope } from '@/backend/envelope'
import { goBack, usePage } from '@/kit/pages'
import { forgetDraft } from '@/ui/drafts'
import { readStep } from './useEventStep'

/**
 * How a step of an event is sent: what follows is the list that it came from, two pages back.
 * There the user also gets when somebody else has taken the step meanwhile, with what the backend says about it.
 */
export function useDecision(flowId: string) {
  const { page } = usePage()
  return (send: () => Promise<ReplyEnvelope<null>>, success: string | (() => string)) => ({
    ...{ mask: '提交中...', success, pause: 2500, then: () => goBack(2) },
    async send() {
      const reply = await send()
      if (reply.code !== 0 && (await readStep(flowId))?.handleStatus === '已办') {
        forgetDraft(page)
        goBack(2)
      }
      return reply
    },
  })
}
