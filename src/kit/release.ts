import { topPage } from './pages/stack'

/**
 * Whether a newer release has taken the place of the running one; pages that were not opened yet are gone then.
 * The next start is of the newer one. Undefined where the server does not answer.
 */
export async function isOutdated() {
  const running = document.querySelector('script[type=module][src]')?.getAttribute('src')
  const reply = await fetch('/').catch(() => undefined)
  const newest = await reply?.clone().text()
  if (!running || !reply?.ok || !newest?.includes('type="module"')) return undefined
  if (newest.includes(running)) return false
  await (await globalThis.caches?.open('files'))?.put('/', reply).catch(() => undefined)
  return true
}

/**
 * Starts the app anew for a file that its user has asked for twice in vain: a newer release has none of that name, and
 * many phones never ask again for a script that got lost on its way. What was written is still there afterwards.
 */
export async function startAnew() {
  const page = topPage()
  // Without its server the app would not come back; and by now its user may be elsewhere, in a call for instance.
  if ((await isOutdated()) !== undefined && page === topPage()) location.reload()
}

/** A part of the app that comes when its user needs it: `const draw = latePart(() => import('./drawChart'))`. */
export function latePart<Part>(load: () => Promise<Part>) {
  let wasLost = false
  return async () => {
    try {
      return await load()
    } catch (error) {
      if (wasLost) await startAnew()
      wasLost = true
      throw error
    }
  }
}
