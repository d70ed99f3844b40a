import { computed, onScopeDispose, ref } from 'vue'

/** Hours, minutes and seconds, each of two digits at least. */
export const sec2Format = (seconds: number) =>
  [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60]
    .map((part) => String(part).padStart(2, '0'))
    .join(':')

/** Counts from `start()` on, by the clock: a phone in a pocket lets timers wait. */
export function useDuration() {
  const duration = ref<number>()
  let timer: ReturnType<typeof setInterval> | undefined
  onScopeDispose(() => clearInterval(timer))
  return {
    durationStr: computed(() => sec2Format(duration.value ?? 0)),
    hasBegun: computed(() => duration.value !== undefined),
    start() {
      duration.value ??= 0
      const startedAt = Date.now()
      timer ??= setInterval(() => (duration.value = Math.floor((Date.now() - startedAt) / 1000)), 1000)
    },
  }
}
