import { ref } from 'vue'
import { modal } from './dialogs'
import { isOnTop, topPage, type Page } from './pages'
import { historySettled } from './pages/stack'

/**
 * The release that is served now, undefined where the server does not answer: the app would not come back from a new
 * start. Whoever asks for a file twice in vain gets it by one, since a newer release has none of that name, and many
 * phones never ask again for a script that got lost on its way.
 */
export async function servedRelease() {
  const running = document.querySelector('script[type=module][src]')?.getAttribute('src')
  const reply = await fetch('/').catch(() => undefined)
  const page = await reply?.clone().text()
  // A gateway where one has to sign in answers with a page of its own; `public/sw.js` tells them apart likewise.
  if (!running || !reply?.ok || reply.redirected || !page?.includes('<meta name="pages"')) return undefined
  return {
    isNewer: !page.includes(running),
    /** For a new start that follows at once: its files come with it, and until then none is possible without a signal. */
    take: () =>
      globalThis.caches
        ?.open('files')
        // With no room left for it the old one goes, which would start again and again: the app comes from the server then.
        .then((files) => files.put('/', reply).catch(() => files.delete('/')))
        .catch(console.warn),
  }
}

/** Of several parts that got lost together each asks the same. */
let asked: ReturnType<typeof modal> | undefined
async function offerNewStart(page: Page, isLost: () => boolean) {
  const content = '这部分内容没有加载出来，需要重新打开应用。您填写的内容会保留'
  // A third tap may bring the part after all.
  const isHere = () => isLost() && isOnTop(page)
  const release = await servedRelease()
  if (!release || !isHere()) return
  asked ??= modal({ content, confirm: '重新打开', while: isHere }).finally(() => (asked = undefined))
  if (!(await asked)) return
  // A step back in the history, as the closed question may take one, would cancel the new start.
  await historySettled()
  await release.take()
  location.reload()
}

/**
 * A part of the app that comes when its user needs it: `const load = latePart(() => import('./drawChart'))`.
 * Whoever waits for it hears of a failure before the user is asked: what he closes then takes its step in time.
 */
export function latePart<Part>(load: () => Promise<Part>) {
  const wasLost = ref(false)
  return async () => {
    // By the time it fails the user may be busy with something else, or in a call; and a double tap is one try.
    const [isSecondTry, page] = [wasLost.value, topPage()!]
    try {
      const part = await load()
      wasLost.value = false
      return part
    } catch (error) {
      wasLost.value = true
      if (isSecondTry) offerNewStart(page, () => wasLost.value).catch(console.warn)
      throw error
    }
  }
}
