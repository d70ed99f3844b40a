import { reactive } from 'vue'
import { navigateToDesignatedConversation, SessionType } from '@/features/messaging'
import { isOnTop, usePage } from '@/kit/pages'
import { forgetDraft } from '@/ui/openForms'

interface Outcome {
  /** What is said of success; nothing when it is empty. */
  ok?: string
  fail?: string
  /** What follows once the user has read it, unless he has left the page by then. */
  then?: () => unknown
  /** Milliseconds until then. */
  pause?: number
}

/** One call to messaging at a time, busy until it has settled: `action.run(() => call, { ok: '修改成功' })`. */
export function useAction() {
  const { toast, page } = usePage()

  async function attempt(call: () => Promise<unknown>, { ok = '操作成功', fail = '操作失败' }: Outcome) {
    try {
      await call()
      if (ok) toast(ok)
      return true
    } catch (error) {
      console.warn(error)
      toast(fail)
      return false
    }
  }

  const action = reactive({
    busy: false,
    async run(call: () => Promise<unknown>, outcome: Outcome = {}) {
      if (action.busy) return
      action.busy = true
      const { then, pause = 1000 } = outcome
      if ((await attempt(call, outcome)) && then) {
        // Nobody is asked about it any more, also who goes back by himself meanwhile.
        forgetDraft(page)
        await new Promise((resolve) => setTimeout(resolve, pause))
        if (isOnTop(page)) await then()
      }
      action.busy = false
    },
  })
  return action
}

/** Opens the chat with somebody, or of a group. */
export function useChat() {
  const action = useAction()
  return (id: string, type: SessionType = SessionType.Single, back2Tab = false) =>
    action.run(() => navigateToDesignatedConversation(id, type, back2Tab), {
      ok: '',
      fail: '获取会话信息失败',
    })
}
