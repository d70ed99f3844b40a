import type { Page } from '@/kit/pages'

/** What is being looked up for the forms of a page, and whether its answer is still wanted. */
const running = new WeakMap<Page, Map<Promise<unknown>, () => boolean>>()
function on(page: Page) {
  if (!running.has(page)) running.set(page, new Map())
  return running.get(page)!
}
const wanted = (page: Page) => [...on(page)].filter(([, isWanted]) => isWanted()).map(([found]) => found)
/** A weak signal holds nobody up for longer. */
const PATIENCE = 3000

/**
 * Looks something up that a form is to be filled with: `lookUp(page, async () => { const found = await …; fillIn(page,
 * () => …) })`. What is sent meanwhile waits for it a moment, as it waits for uploads, so that the record has it too.
 */
export function lookUp<Result>(page: Page, run: () => Promise<Result>, isWanted = () => true) {
  const found = run()
  const done = () => void on(page).delete(found)
  on(page).set(found, isWanted)
  found.then(done, done)
  return found
}

export const isLookingUp = (page: Page) => wanted(page).length > 0
export async function lookedUp(page: Page) {
  const isOver = new Promise<true>((resolve) => setTimeout(resolve, PATIENCE, true))
  while (isLookingUp(page))
    if (await Promise.race([isOver, Promise.allSettled(wanted(page)).then(() => false)]))
      // Nobody waits for the same twice.
      on(page).clear()
}
