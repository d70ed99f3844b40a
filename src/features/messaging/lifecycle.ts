import { idle } from '@/kit/idle'
import { defineLifecycle } from '@/kit/lifecycle'
import { loadCallPage } from './callPage'

type Steps = typeof import('./steps')
let steps: Promise<Steps> | undefined

/**
 * Messaging is large: it comes once the first screen stands, or later when there is no signal.
 * A server in trouble is asked ever less often.
 */
async function load(pause = 1000): Promise<Steps> {
  await idle()
  try {
    const loaded = await import('./steps')
    // The tab then opens at a tap, and a call at its first ring.
    import('./ConversationList.vue').then(loadCallPage).catch(console.warn)
    return loaded
  } catch (error) {
    console.warn(error)
    await new Promise((resolve) => setTimeout(resolve, pause))
    return load(pause + 1000)
  }
}

const step = (name: keyof Steps) => async () => (await (steps ??= load()))[name]()

export default defineLifecycle({
  launch: [step('getAppConfig'), step('setGlobalIMlistener'), step('tryLogin')],
  show: [step('wakeUp')],
  hide: [step('background')],
  pushClick: step('wakeUp'),
})
