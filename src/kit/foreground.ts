import { ref } from 'vue'

/** Whether the user sees the app. */
export const foreground = ref(globalThis.document?.visibilityState !== 'hidden')

globalThis.document?.addEventListener('visibilitychange', () => {
  foreground.value = document.visibilityState !== 'hidden'
})
