import { onMounted, watch } from 'vue'
import { formatAddress, parseAddress, type PagePath, type Place, type QueryArguments } from './address'
import { usePage } from './page'
import { goBack, noteAnswered, openPage, record, stack, topPage, type Page } from './stack'

/** What a picker answers, by the path that a form opens; the picker's room declares it. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface PickerAnswers {}
type Picker = keyof PickerAnswers & PagePath

const asked = new WeakMap<Page, (answer: never) => void>()

/** Who asks, as far as a picker's address tells; whole records in it may be written anew. */
const askerOf = ({ path, query }: Place) =>
  formatAddress({
    path,
    query: Object.fromEntries(Object.entries(query).filter(([, text]) => !/^[[{]/.test(text))),
  })

/** The page that looks for answers that came while it was not there. */
let resumed: Page | undefined

function takeAnswer(page: Page, asker: string) {
  const { [asker]: answer, ...others } = page.answers
  if (answer === undefined) return undefined
  page.answers = others
  record()
  return JSON.parse(answer) as never
}

/**
 * Opens a picker and waits for its answer; nothing when the user goes back without one.
 * `const orgs = await pick('/grassrootsGovernance/components/selectOrg')`
 */
export function pick<Path extends Picker>(path: Path, ...query: QueryArguments<Path>) {
  type Answer = PickerAnswers[Path] | undefined
  if (resumed)
    return Promise.resolve<Answer>(takeAnswer(resumed, askerOf(parseAddress(path, path, query[0] as never))))
  openPage(path, ...query)
  const picker = topPage()!
  picker.isPicker = true
  record()
  return new Promise<Answer>((resolve) => {
    asked.set(picker, resolve)
    const stop = watch(
      // Whoever leaves the picker's form while it is on its way still gets what is stored.
      () => stack.pages.includes(picker) || picker.sending,
      (isOpen) => {
        if (isOpen) return
        stop()
        resolve(undefined)
      },
      { flush: 'sync' },
    )
  })
}

/**
 * Phones close the app while a picker is open, and with it the form that waits. `run`, which asks by `pick`, runs once
 * more when the form is there again: then `pick` opens nothing and answers what was chosen.
 */
export function resumePick(run: () => unknown) {
  const { page } = usePage()
  function resume() {
    if (!Object.keys(page.answers).length) return
    resumed = page
    try {
      run()
    } finally {
      resumed = undefined
    }
  }
  onMounted(resume)
  watch(() => page.answers, resume)
}

/** Answers whoever opened a picker, which stays open. */
export function handOver(picker: Page, value: PickerAnswers[Picker]) {
  noteAnswered(picker)
  const resolve = asked.get(picker)
  if (resolve) return resolve(value as never)
  const asker = stack.pages[stack.pages.indexOf(picker) - 1] ?? topPage()!
  asker.answers = { ...asker.answers, [askerOf(picker)]: JSON.stringify(value) }
  record()
}

/** Answers whoever asked and closes the picker, with the pages it has opened itself. */
export function answer(value: PickerAnswers[Picker]) {
  const at = stack.pages.findLastIndex(({ isPicker }) => isPicker)
  if (at >= 0) handOver(stack.pages[at]!, value)
  goBack(at < 0 ? 1 : stack.pages.length - at)
}
