import { idle } from '@/kit/idle'
import { defineLifecycle } from '@/kit/lifecycle'
import { loadCallPage } from './callPage'

type Steps = typeof import('./steps')
let steps: Promise<Steps> | undefined

/** Messaging is large: it comes once the first screen stands, or later when there is no signal. */
async function load() {
  await idle()
  const loaded = await import('./steps')
  // The tab then opens at a tap, and a call at its first ring.
  import('./ConversationList.vue').then(loadCallPage).catch(console.warn)
  return loaded
}

const step = (name: keyof Steps) => async () => {
  steps ??= load()
  steps.catch(() => (steps = undefined))
  return (await steps)[name]()
}

export default defineLifecycle({
  launch: [step('getAppConfig'), step('setGlobalIMlistener'), step('tryLogin')],
  show: [step('wakeUp')],
  hide: [step('background')],
  pushClick: step('wakeUp'),
})
