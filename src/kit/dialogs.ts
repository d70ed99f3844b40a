import { effectScope, shallowReactive, watch } from 'vue'
import { coverPages } from './pages/stack'

interface ModalOptions {
  title?: string
  content: string
  /** What the user may want to copy. */
  text?: string
  confirm?: string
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

interface Modal extends Required<Omit<ModalOptions, 'cancel' | 'while'>> {
  cancel: string | false
  answer: (confirmed?: boolean) => void
}

interface Sheet {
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

/** A question lies over the pages and their popups. */
export const isAsking = () => Boolean(dialogs.modals.length || dialogs.sheet)

let toastEnd: ReturnType<typeof setTimeout> | undefined

/** Shows a toast over all pages. On a page call `usePage().toast`, which also ends the page's masks. */
export function showToast(text: string, duration = Math.max(1500, text.length * 120)) {
  clearTimeout(toastEnd)
  dialogs.toast = text
  toastEnd = setTimeout(() => (dialogs.toast = ''), duration)
}

/** Shows a text and goes on once the user has had time to read it. */
export function toastWithCallback(text: string, run: () => unknown, delay = 1000) {
  showToast(text)
  setTimeout(run, delay)
}

/** A back press answers what the user sees; a question with one button waits for its tap. */
function answerBack() {
  const { sheet, modals } = dialogs
  if (sheet) sheet.answer(undefined)
  else if (modals[0]?.cancel) modals[0].answer()
}

/** Asks the user; true means confirmed, nothing that he went back instead. Several modals wait for one another. */
export function modal(options: ModalOptions | string) {
  const { while: holds = () => true, ...given } = typeof options === 'string' ? { content: options } : options
  return new Promise<boolean | undefined>((resolve) => {
    const uncover = coverPages(answerBack)
    const question: Modal = {
      title: '系统提示',
      confirm: '确定',
      cancel: '取消',
      danger: false,
      text: '',
      ...given,
      answer(confirmed) {
        dialogs.modals = dialogs.modals.filter((open) => open !== question)
        stop()
        uncover()
        resolve(confirmed)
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
    const uncover = coverPages(answerBack)
    dialogs.sheet = {
      choices: choices.map((choice) => (typeof choice === 'string' ? { text: choice } : choice)),
      answer(index) {
        dialogs.sheet = undefined
        uncover()
        resolve(index)
      },
    }
  })
}

/** A line over the lower part of the screen that stays until it is set to the empty text. */
export function banner(text: string) {
  dialogs.banner = text
}
