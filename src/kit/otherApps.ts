import { copyAndTell } from './clipboard'
import { isInOtherApp } from './device'
import { modal, showToast } from './dialogs'

/** Milliseconds in which another app comes to the front. */
const PATIENCE = 2500

/** Whether the page is left within that time; `isAway` is asked whenever something may have covered it. */
const isLeft = (isAway: () => boolean) =>
  new Promise<boolean>((resolve) => {
    const left = () => isAway() && done(true)
    const patience = setTimeout(() => done(false), PATIENCE)
    function done(isOpen: boolean) {
      clearTimeout(patience)
      document.removeEventListener('visibilitychange', left)
      removeEventListener('blur', left)
      resolve(isOpen)
    }
    document.addEventListener('visibilitychange', left)
    addEventListener('blur', left)
  })

/**
 * Opens a link in the app that it belongs to; false when the phone has none for it. Another app that shows the page and
 * doesn't know the link puts an error in the place of whatever follows it: there that is a frame which nobody sees.
 */
export async function openInApp(link: string) {
  const frame = Object.assign(document.createElement('iframe'), { hidden: true, src: link })
  if (isInOtherApp()) document.body.append(frame)
  else Object.assign(document.createElement('a'), { href: link }).click()
  const isOpen = await isLeft(() => document.hidden)
  frame.remove()
  return isOpen
}

/** Opens an address outside the app. Another app that shows the page may open nothing: its user can take the link along. */
export async function openOutside(url: string) {
  open(url, '_blank', 'noopener')
  if (!isInOtherApp() || (await isLeft(() => document.hidden || !document.hasFocus()))) return
  if (await modal({ content: '这里无法打开链接，请复制后在手机浏览器中打开', confirm: '复制链接' }))
    await copyAndTell(url, showToast)
}
