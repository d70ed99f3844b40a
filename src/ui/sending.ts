import { nextTick, onMounted, shallowReactive, watch } from 'vue'
import { RequestFailed } from '@/backend/envelope'
import { asPartOf, DAY, newSending } from '@/backend/sendings'
import { dialogs, modal } from '@/kit/dialogs'
import { isBackOn, isOnTop, livePages, pressBack, renewPage, type Page } from '@/kit/pages'
import { isSame } from './changes'
import { forgetDraft, formsIn, formsOn, holdDraft, longTexts, popupOn } from './forms'
import {
  draftOf,
  draftsOn,
  hasDraft,
  inherit,
  isUnheard,
  keepSending,
  resume,
  sendingOf,
  type Draft,
  type Text,
} from './written'

/** Sends a part of a form, unless the user has left by then. */
export type Part = <Result>(run: () => Promise<Result>) => Promise<Result>

/** Keys of what has arrived, also after its form was left and opened again. */
const arrived = shallowReactive(new Set<string>())

/**
 * From the tap on its button until a backend has answered, a form is unheard: it holds its user, and asks whoever wants
 * to leave. Who leaves all the same, or loses the reply, the session or the whole app, keeps his draft and the key it
 * went out with: when he opens the form again, `useDraft` offers to go on, and what was stored is not stored twice.
 * An answer ends that.
 */
export function beginSending(page: Page) {
  const popup = popupOn(page)
  const earlier = sendingOf(page, popup)
  let sending = earlier && Date.now() - earlier.time < DAY ? earlier : newSending()
  /** Something may be stored without anybody knowing. */
  let isUnheard = Boolean(earlier)

  let wantsToLeave = false
  let leave!: () => void
  const left = new Promise<void>((resolve) => (leave = resolve))
  const isLeft = () => wantsToLeave || !livePages.value.includes(page)
  async function ask() {
    const stays = await modal({
      content: '还没有提交成功。现在离开，内容会保留到您再次打开这个页面',
      confirm: '继续等待',
      cancel: '离开',
      while: () => page.hold === ask && isOnTop(page),
    })
    if (stays !== false) return
    wantsToLeave = true
    page.hold = undefined
    leave()
    pressBack()
  }

  keepSending(page, sending, popup)
  page.sending = true
  page.hold = ask

  return {
    /** An earlier try is stored: what goes out now is another change, also in the same words as before. */
    renew() {
      sending = { ...newSending(), tries: sending.tries }
      keepSending(page, sending, popup)
    },
    isLeft,
    left,
    part: (async (run) => {
      if (isLeft()) throw new Error('the form was left')
      try {
        const reply = await asPartOf(sending, run)
        isUnheard = false
        return reply
      } catch (error) {
        isUnheard ||= error instanceof RequestFailed && error.unheard
        throw error
      }
    }) as Part,
    hold: () => holdDraft(page, popup),
    longTexts: () => longTexts(page, popup),
    forget() {
      arrived.add(sending.key)
      forgetDraft(page, popup, sending.key)
    },
    end() {
      page.sending = false
      page.hold = undefined
      if (!isLeft() && !isUnheard) keepSending(page, undefined, popup)
    },
  }
}
export type Sending = ReturnType<typeof beginSending>

/** Pages with forms: those popups, or the page itself, whose user has not said yet whether his unheard text goes on. */
const unasked = new WeakMap<Page, Set<string>>()

/** A page that is opened goes on with what was written there last. */
export function goOn(page: Page) {
  if (unasked.has(page)) return
  if (!hasDraft(page)) resume(page)
  const unheard = draftsOn(page).filter(isUnheard)
  unasked.set(page, new Set(unheard.map(({ popup }) => popup)))
  unheard.forEach((draft) => endOnceArrived(page, draft))
}

/** What a form still holds just as it was sent may arrive after all: then there is nothing to go on with. */
function endOnceArrived(page: Page, { popup, sending, texts }: Draft) {
  const typed = (texts?: Draft['texts']) =>
    JSON.stringify(Object.values(texts ?? {}).map(({ typed }) => typed))
  const isUntouched = () => typed(draftOf(page, popup)?.texts) === typed(texts)
  watch(
    () => arrived.has(sending!.key),
    async () => (await isBackOn(page)) && !page.sending && isUntouched() && beginAnew(page, popup),
  )
}
function beginAnew(page: Page, popup: string) {
  forgetDraft(page, popup)
  renewPage(page)
}

/** Once he sees again what was sent and not heard of, its user says whether that is still to be done. */
export function askOnceSeen(page: Page, popup: string, isSeen: () => boolean) {
  if (!unasked.get(page)!.has(popup)) return
  // A popup takes the focus as it opens, and the question after it.
  const ask = (seen: boolean) => void (seen && nextTick(() => askToGoOn(page, popup)))
  onMounted(() => watch(isSeen, ask, { immediate: true, flush: 'post' }))
}
async function askToGoOn(page: Page, popup: string) {
  // He is asked about it already.
  if (!unasked.get(page)!.delete(popup) || dialogs.modals.length) return
  const { texts, sending } = draftOf(page, popup)!
  const isStored = ([name, { typed }]: [string, Text]) => {
    const form = formsIn(page, popup).find((form) => form.name === name)
    return form && Object.entries(typed).every(([name, text]) => isSame(text, form.given[name] ?? ''))
  }
  if (Object.entries(texts).every(isStored)) return forgetDraft(page, popup)
  const goesOn = await modal({
    content: '上次填写的内容没能确认是否已提交，要继续填写吗？',
    confirm: '继续',
    cancel: '不用',
    while: () => isOnTop(page) && !arrived.has(sending!.key),
  })
  if (goesOn === false) beginAnew(page, popup)
}

/**
 * The user acts in another post by now: his forms ask for it anew, and keep what he wrote. About what is still on its way
 * he is asked.
 */
export function renewForms(page: Page) {
  formsOn(page).forEach(({ store }) => store())
  const renewed = renewPage(page)
  if (!page.sending) unasked.set(renewed, new Set())
  inherit(renewed, page.id)
}
