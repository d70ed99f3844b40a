/** Milliseconds in which another app comes to the front. */
const PATIENCE = 2500

/** Opens a link in the app that it belongs to; false when the phone has none for it. */
export async function openInApp(link: string) {
  const opener = document.createElement('a')
  opener.href = link
  opener.click()
  return new Promise<boolean>((resolve) => {
    const left = () => document.hidden && done(true)
    const patience = setTimeout(() => done(false), PATIENCE)
    function done(isOpen: boolean) {
      clearTimeout(patience)
      document.removeEventListener('visibilitychange', left)
      resolve(isOpen)
    }
    document.addEventListener('visibilitychange', left)
  })
}
