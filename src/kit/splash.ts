/** The splash screen covers the app from its start until the first page is there, or can't be loaded. */
export function closeSplash() {
  const splash = document.querySelector('.splash')
  if (!splash) return
  splash.remove()
  // By this the start is measured.
  performance.mark('first page')
}
