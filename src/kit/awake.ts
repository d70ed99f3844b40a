import { onScopeDispose, watch } from 'vue'
import { foreground } from './foreground'

/** The screen stays on while the component is there; phones release it whenever the app is covered. */
export function useAwake() {
  let lock: Promise<WakeLockSentinel | undefined> | undefined
  watch(
    foreground,
    (shown) => shown && (lock = navigator.wakeLock?.request('screen').catch(() => undefined)),
    { immediate: true },
  )
  onScopeDispose(() => void lock?.then((held) => held?.release()))
}
