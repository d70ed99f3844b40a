import { effectScope, shallowReactive, watch } from 'vue'
import { foreground } from './foreground'
import { layOver } from './layers'
import { livePages, stack } from './pages/stack'
import { until } from './until'

interface ModalOptions {
  title?: string
  content: string
  /** What the user may want to copy. */
  text?: string
  confirm?: string
  /** A third answer. */
  other?: string
  /** false: one button only. */
  cancel?: string | false
  /** What is confirmed takes something away. */
  danger?: boolean
  /** The question goes by itself, unanswered, as soon as this no longer holds. */
  while?: () => boolean
}

interface Choice {
  text: string
  danger?: true
}

type Answer = boolean | 'other'

interface Modal extends Required<Omit<ModalOptions, 'cancel' | 'while'>> {
  isSeen: () => boolean
  cancel: string | false
  answer: (answer?: Answer) => void
}

interface Sheet {
  isSeen: () => boolean
  choices: Choice[]
  answer: (index: number | undefined) => void
}

/** What lies over the pages; the app draws it. */
export const dialogs = shallowReactive({
  toast: '',
  modals: [] as Modal[],
  sheet: undefined as Sheet | undefined,
  banner: '',
})

/** What the user is asked now; questions of covered pages wait until he is back there. */
export const asked = () => ({
  modal: dialogs.modals.find(({ isSeen }) => isSeen()),
  sheet: dialogs.sheet?.isSeen() ? dialogs.sheet : undefined,
})

/** A question lies over the pages and their popups. */
export const isAsking = () => Object.values(asked()).some(Boolean)

let toastEnd: ReturnType<typeof setTimeout> | undefined

/** Milliseconds: it covers what its user goes on with. */
const LONGEST = 10_000

/** Shows a toast over all pages. On a page call `usePage().toast`, which also ends the page's masks. */
export function showToast(text: string, duration = Math.min(LONGEST, Math.max(1500, text.length * 120))) {
  clearTimeout(toastEnd)
  dialogs.toast = text
  toastEnd = setTimeout(() => (dialogs.toast = ''), duration)
}

/**
 * Shows what has become of a form: whoever has put his phone away since his tap, as on a weak signal, reads it once he is
 * back.
 */
export function showOutcome(text: string, show = showToast) {
  show(text)
  if (!foreground.value) void until(() => foreground.value).then(() => showToast(text))
}

/** Shows a text and goes on once the user has had time to read it. */
export function toastWithCallback(text: string, run: () => unknown, delay = 1000) {
  showToast(text)
  setTimeout(run, delay)
}

/** A back press answers what the user sees; a question with one button waits for its tap. */
function answerBack() {
  const { sheet, modal } = asked()
  if (sheet) sheet.answer(undefined)
  else if (modal?.cancel) modal.answer()
}

/** Asks the user; true means confirmed, nothing that he went back instead. Several modals wait for one another. */
export function modal(options: ModalOptions | string) {
  const { while: holds = () => true, ...given } = typeof options === 'string' ? { content: options } : options
  return new Promise<Answer | undefined>((resolve) => {
    function close() {
      dialogs.modals = dialogs.modals.filter((open) => open !== question)
      stop()
      remove()
    }
    // A page below a call may ask as well. Once all are gone nobody hears the answer, yet what has to be read stays.
    const pages = stack.pages
    const isHeard = () => pages.some((page) => livePages.value.includes(page))
    const { isSeen, remove } = layOver(answerBack, () => question.cancel && !isHeard() && close())
    const question: Modal = {
      isSeen,
      title: '系统提示',
      confirm: '确定',
      other: '',
      cancel: '取消',
      danger: false,
      text: '',
      ...given,
      answer(answer) {
        close()
        resolve(answer)
      },
    }
    dialogs.modals = [...dialogs.modals, question]
    // Whatever asked may be gone before its question is.
    const stop = effectScope(true).run(() => watch(holds, () => question.answer()))!
  })
}

/** Tells the user something that needs a tap. */
export const notice = (content: string, confirm = '确定') => modal({ content, confirm, cancel: false })

/** Offers choices from the bottom edge; answers the index of the chosen one. */
export function actionSheet(choices: (string | Choice)[]) {
  dialogs.sheet?.answer(undefined)
  return new Promise<number | undefined>((resolve) => {
    function close() {
      dialogs.sheet = undefined
      remove()
    }
    const { isSeen, remove } = layOver(answerBack, close)
    dialogs.sheet = {
      isSeen,
      choices: choices.map((choice) => (typeof choice === 'string' ? { text: choice } : choice)),
      answer(index) {
        close()
        resolve(index)
      },
    }
  })
}

/** A line over the lower part of the screen that stays until it is set to the empty text. */
export function banner(text: string) {
  dialogs.banner = text
}
