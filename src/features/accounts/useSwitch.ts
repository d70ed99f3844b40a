import { failureText, type ReplyEnvelope } from '@/backend/envelope'
import { systemUserApi } from '@/backend/userApi'
import { isOnTop, relaunch, stack, topPage, usePage } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { until } from '@/kit/until'
import { loginApi } from './api'
import { handleLoginJCZL } from './governance'

const goHome = () => relaunch('/pages/home/index2')

/** Lets the user act in another organisation or role; the app then starts afresh as who he is now. */
export function useSwitch(what: '单位' | '角色', then = goHome) {
  const { loading, toast, page } = usePage()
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
      // A call that he has begun since goes on, and so does a form that he has opened from a tab.
      await until(() => isOnTop(page) || stack.tabs.includes(topPage()!))
      then()
    } catch (error) {
      toast(failureText(error))
    } finally {
      release()
      busy = false
    }
  }
}

async function enter(orgId: string) {
  const userId = storage.get('JCUserInfo')?.id ?? ''
  const pass = await systemUserApi.selectOrgAuthid({ userId, orgId })
  return pass.code === 0 ? loginApi.selectOrgCheck({ token: pass.data }) : pass
}

export function useOrgSwitch(then = goHome) {
  const switchTo = useSwitch('单位', then)
  const current = storage.get('orgJCZL')?.id ?? ''
  return (orgId: string) =>
    switchTo(
      () => enter(orgId),
      () => enter(current),
    )
}
