import { idle } from '@/kit/idle'
import { loadPage, type PagePath } from '@/kit/pages'

/** Milliseconds without a touch after which the phone has nothing better to do. */
const REST = 1500
/** After which a lost signal may be back. */
const LATER = 20_000

let touched = 0
for (const touch of ['pointerdown', 'keydown', 'scroll'])
  addEventListener(touch, () => (touched = Date.now()), { capture: true, passive: true })

const isBusy = () => Date.now() - touched < REST || document.hidden

async function rest() {
  await idle()
  while (isBusy()) {
    await new Promise((resolve) => setTimeout(resolve, REST))
    await idle()
  }
}

/** What the tiles in view open, which the next tap may be meant for. */
const nearPages = () =>
  [...document.querySelectorAll<HTMLElement>('[data-page]')]
    .filter((tile) => tile.getBoundingClientRect().top < innerHeight)
    .map((tile) => tile.dataset.page as PagePath)

async function fetchPages() {
  // What the phone keeps is there at once: read early, it would only hold up the first screen.
  if (navigator.serviceWorker?.controller) await idle()
  const { connection } = navigator as { connection?: { saveData?: boolean } }
  const saves = connection?.saveData
  // The first tap then needs no more than its page. Behind most tiles is a list with a search bar.
  await Promise.all([import('./routes'), !saves && import('@/ui/SearchedList.vue')])
  if (saves) return
  for (const path of nearPages()) {
    if (isBusy()) await rest()
    await loadPage(path).catch(console.warn)
  }
  await rest()
  const { pages } = (await (await fetch('/pages.json')).json()) as { pages: string[] }
  const files = await globalThis.caches?.open('files')
  for (const file of pages) {
    if (await files?.match(file)) continue
    await rest()
    await fetch(file, { priority: 'low' } as RequestInit)
  }
}

/**
 * Fetches the files of all pages once the first screen stands, so that pages open at once on a weak signal too.
 * Whatever the user does comes first, and a phone that saves data fetches only what it opens.
 */
export const fetchAhead = () =>
  fetchPages().catch((error: unknown) => {
    console.warn(error)
    setTimeout(fetchAhead, LATER)
  })
