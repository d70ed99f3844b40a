import { failureText, type ReplyEnvelope } from '@/backend/envelope'
import { switchTab, usePage } from '@/kit/pages'
import { handleLoginJCZL } from './governance'

interface Texts {
  mask: string
  done: string
}

/** Lets the user act in another organisation or role; the home tab then shows him as who he is now. */
export function useSwitch({ mask, done }: Texts) {
  const { loading, toast } = usePage()
  let busy = false

  return async function switchTo(send: () => Promise<ReplyEnvelope>) {
    if (busy) return
    busy = true
    const release = loading(mask)
    try {
      const { code, desc } = await send()
      if (code !== 0) return toast(desc)
      await handleLoginJCZL()
      toast(done)
      switchTab('/pages/home/index2')
    } catch (error) {
      toast(failureText(error))
    } finally {
      release()
      busy = false
    }
  }
}
