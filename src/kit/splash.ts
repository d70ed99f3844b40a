const splash = () => document.querySelector('.splash')
let begin: () => void

/** Fulfilled when the first page is there: what can wait leaves the phone to it. */
export const begun = new Promise<void>((resolve) => (begin = resolve))

/** The splash screen covers the app from its start until the first page is there, or can't be loaded. */
export function closeSplash() {
  if (!isStarting()) return
  splash()!.remove()
  // By this the start is measured.
  performance.mark('first page')
  begin()
}
export const isStarting = () => Boolean(splash())
