import { reactive } from 'vue'

export const splash = reactive({ shown: true })

/** The splash screen covers the app from its start until the first page is there, or can't be loaded. */
export function closeSplash() {
  splash.shown = false
}
