import { idle } from '@/kit/idle'

/** Milliseconds without a touch after which the phone has nothing better to do. */
const REST = 1500

let touched = Date.now()
for (const touch of ['pointerdown', 'keydown', 'scroll'])
  addEventListener(touch, () => (touched = Date.now()), { capture: true, passive: true })

async function rest() {
  await idle()
  while (Date.now() - touched < REST || document.hidden) {
    await new Promise((resolve) => setTimeout(resolve, REST))
    await idle()
  }
}

/**
 * Fetches the files of all pages once the first screen stands, so that pages open at once on a weak signal too.
 * Whatever the user does comes first, and a phone that saves data fetches only what it opens.
 */
export async function fetchAhead() {
  const { connection } = navigator as { connection?: { saveData?: boolean } }
  if (connection?.saveData) return
  await rest()
  const { pages } = (await (await fetch('/pages.json')).json()) as { pages: string[] }
  const files = await globalThis.caches?.open('files')
  for (const file of pages) {
    if (await files?.match(file)) continue
    await rest()
    await fetch(file, { priority: 'low' } as RequestInit)
  }
}
