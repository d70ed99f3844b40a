import { watch } from 'vue'
import { foreground } from './foreground'
import { onPushClick, push } from './push'

type Step = () => unknown

/** What a room does when the app starts, comes to the foreground and goes to the background, and at a tap on a push notification. */
export interface Lifecycle {
  launch?: Step[]
  show?: Step[]
  hide?: Step[]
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

/** No step waits for another. */
export function startLifecycle(rooms: Lifecycle[]) {
  const runAll = (phase: 'launch' | 'show' | 'hide') =>
    rooms.flatMap((room) => room[phase] ?? []).forEach((step) => void run(step))
  push.turnOn()
  runAll('launch')
  onPushClick(() => rooms.forEach((room) => room.pushClick && void run(room.pushClick)))
  watch(foreground, (shown) => runAll(shown ? 'show' : 'hide'), { immediate: true })
}
