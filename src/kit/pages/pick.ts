import { watch } from 'vue'
import type { PagePath, QueryArguments } from './address'
import { goBack, openPage, stack, topPage, type Page } from './stack'

/** What a picker answers, by the path that a form opens; the picker's room declares it. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface PickerAnswers {}
type Picker = keyof PickerAnswers & PagePath

const asked = new WeakMap<Page, (answer: never) => void>()

/**
 * Opens a picker and waits for its answer; nothing when the user goes back without one.
 * `const orgs = await pick('/grassrootsGovernance/components/selectOrg')`
 */
export function pick<Path extends Picker>(path: Path, ...query: QueryArguments<Path>) {
  openPage(path, ...query)
  const picker = topPage()!
  return new Promise<PickerAnswers[Path] | undefined>((resolve) => {
    asked.set(picker, resolve)
    const stop = watch(
      () => stack.pages.includes(picker),
      () => {
        stop()
        resolve(undefined)
      },
      { flush: 'sync' },
    )
  })
}

/** Answers whoever asked and closes the picker, with the pages it has opened itself. */
export function answer(value: PickerAnswers[Picker]) {
  const at = stack.pages.findLastIndex((page) => asked.has(page))
  asked.get(stack.pages[at]!)?.(value as never)
  goBack(at < 0 ? 1 : stack.pages.length - at)
}
