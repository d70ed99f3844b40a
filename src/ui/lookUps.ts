import type { Page } from '@/kit/pages'

const running = new WeakMap<Page, Set<Promise<unknown>>>()
function on(page: Page) {
  if (!running.has(page)) running.set(page, new Set())
  return running.get(page)!
}
/** A weak signal holds nobody up for longer. */
const PATIENCE = 3000

/**
 * Looks something up that a form is to be filled with: `lookUp(page, async () => { const found = await …; fillIn(page,
 * () => …) })`. What is sent meanwhile waits for it a moment, as it waits for uploads, so that the record has it too.
 */
export function lookUp<Result>(page: Page, run: () => Promise<Result>): Promise<Result> {
  const found = run()
  const done = () => void on(page).delete(found)
  on(page).add(found)
  found.then(done, done)
  return found
}

export const isLookingUp = (page: Page) => on(page).size > 0
export async function lookedUp(page: Page) {
  const isOver = new Promise<true>((resolve) => setTimeout(resolve, PATIENCE, true))
  while (
    isLookingUp(page) &&
    !(await Promise.race([isOver, Promise.allSettled(on(page)).then(() => false)]))
  );
}
