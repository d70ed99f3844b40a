import { reactive } from 'vue'

export const splash = reactive({ shown: true })

/** The splash screen covers the app from its start until this is called. */
export function closeSplash() {
  splash.shown = false
}
