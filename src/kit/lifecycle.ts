import { watch } from 'vue'
import { foreground } from './foreground'
import { onPushClick, push } from './push'

/**
 * What rooms do when the app starts, comes to the foreground and goes to the background, in this order.
 * A room fills its steps in its `lifecycle.ts`. No step waits for another.
 */
export const launchSteps = [
  'otherWindows',
  'getAppConfig',
  'setGlobalIMlistener',
  'tryLogin',
  'checkVersion',
  'duty',
] as const
export const showSteps = ['wakeUp', 'deviceInfo', 'workReportDot', 'versionDot'] as const
export const hideSteps = ['background', 'usageRecord', 'newsCaches'] as const

type Step = () => unknown
export interface Lifecycle {
  launch?: { [Name in (typeof launchSteps)[number]]?: Step }
  show?: { [Name in (typeof showSteps)[number]]?: Step }
  hide?: { [Name in (typeof hideSteps)[number]]?: Step }
  /** The user tapped a push notification. */
  pushClick?: Step
}
export const defineLifecycle = (steps: Lifecycle) => steps

/** A step that fails leaves everything as it was. */
async function run(step: Step) {
  try {
    await step()
  } catch (error) {
    console.warn(error)
  }
}

function runAll(rooms: Lifecycle[], phase: 'launch' | 'show' | 'hide', names: readonly string[]) {
  for (const name of names) {
    for (const room of rooms) {
      const step = (room[phase] as Record<string, Step> | undefined)?.[name]
      if (step) void run(step)
    }
  }
}

export function startLifecycle(rooms: Lifecycle[]) {
  push.turnOn()
  runAll(rooms, 'launch', launchSteps)
  onPushClick(() => rooms.forEach((room) => room.pushClick && void run(room.pushClick)))
  watch(
    foreground,
    (shown) => (shown ? runAll(rooms, 'show', showSteps) : runAll(rooms, 'hide', hideSteps)),
    { immediate: true },
  )
}
