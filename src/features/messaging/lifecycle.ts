import { idle } from '@/kit/idle'
import { defineLifecycle } from '@/kit/lifecycle'

type Steps = typeof import('./steps')
let steps: Promise<Steps> | undefined

/** Messaging is large: it comes once the first screen stands. */
const step = (name: keyof Steps) => async () => {
  steps ??= idle().then(() => import('./steps'))
  return (await steps)[name]()
}

export default defineLifecycle({
  launch: {
    getAppConfig: step('getAppConfig'),
    setGlobalIMlistener: step('setGlobalIMlistener'),
    tryLogin: step('tryLogin'),
  },
  show: { wakeUp: step('wakeUp') },
  hide: { background: step('background') },
  pushClick: step('wakeUp'),
})
