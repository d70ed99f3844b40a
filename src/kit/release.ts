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
