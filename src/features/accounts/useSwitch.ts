import { failureText, type ReplyEnvelope } from '@/backend/envelope'
import { relaunch, usePage } from '@/kit/pages'
import { handleLoginJCZL } from './governance'

/** Lets the user act in another organisation or role; the app then starts afresh as who he is now. */
export function useSwitch(what: '单位' | '角色') {
  const { loading, toast } = usePage()
  let busy = false

  /** `back` leads to the old post again: the backend must not keep one that the app could not take on. */
  return async function switchTo(send: () => Promise<ReplyEnvelope>, back: () => Promise<ReplyEnvelope>) {
    if (busy) return
    busy = true
    const release = loading(`${what}切换中...`)
    try {
      const { code, desc } = await send()
      if (code !== 0) return toast(desc)
      if (!(await handleLoginJCZL())) {
        await back().catch(console.warn)
        return toast(`${what}切换未完成，请重试`)
      }
      toast(`${what}切换成功`)
      relaunch('/pages/home/index2')
    } catch (error) {
      toast(failureText(error))
    } finally {
      release()
      busy = false
    }
  }
}
