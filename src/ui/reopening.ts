import dayjs from 'dayjs'
import { nextTick, onMounted, shallowReactive, watch } from 'vue'
import { asked, modal } from '@/kit/dialogs'
import { isBackOn, isOnTop, renewPage, type Page } from '@/kit/pages'
import {
  adoptDraft,
  belongsElsewhere,
  draftOf,
  draftsOn,
  isUnheard,
  renewDrafts,
  setAside,
  stateOf,
  typedIn,
  waitingFor,
  type Draft,
} from './keptDrafts'
import { askBeforeLeaving } from './leaving'
import { forgetDraft, formsIn, renewForms } from './openForms'

// A form that is opened again, after it was left or closed with the app, though nobody had heard of what it sent.

/** Keys of what has arrived, also after its form was left and opened again. */
export const arrived = shallowReactive(new Set<string>())

/** Pages with forms: those popups, or the page itself, whose user has not said yet whether his unheard text goes on. */
const unasked = new WeakMap<Page, Set<string>>()

/** A page that is opened begins with what was written there last. */
export function beginWithDraft(page: Page) {
  if (unasked.has(page)) return
  askBeforeLeaving(page)
  adoptDraft(page)
  const unheard = draftsOn(page).filter(isUnheard)
  unasked.set(page, new Set(unheard.map(({ popup }) => popup)))
  unheard.forEach((draft) => endOnceArrived(page, draft))
}

/** What a form still holds just as it was sent may arrive after all: then there is nothing to go on with. */
function endOnceArrived(page: Page, draft: Draft) {
  const { popup, sending } = draft
  const isUntouched = () => JSON.stringify(typedIn(draftOf(page, popup))) === JSON.stringify(typedIn(draft))
  watch(
    () => arrived.has(sending!.key),
    async () => (await isBackOn(page)) && !page.sending && isUntouched() && beginAnew(page, popup),
  )
}
function beginAnew(page: Page, popup: string) {
  forgetDraft(page, popup)
  renewForms(page)
}

/** Whoever has something else to tell begins with an empty form. What he wrote before is offered to the next one. */
function writeAnother(page: Page) {
  setAside(page)
  renewDrafts(page, renewPage(page))
}

/**
 * Once he sees again what was sent and not heard of, its user says whether that is still to be done. Where the form makes
 * new records, and corrects none, he may have another one to write first.
 */
export function askOnceSeen(page: Page, popup: string, isSeen: () => boolean) {
  async function ask() {
    // He is asked about it already.
    if (!unasked.get(page)!.delete(popup) || asked().modal) return
    const unheard = draftOf(page, popup)!
    const { key, time } = unheard.sending!
    const others = waitingFor(page).filter((draft) => draft.popup === popup && isUnheard(draft)).length
    const [which, more] = others
      ? [`${dayjs(time).format('M月D日HH:mm')}填写`, `另有${others}份，下次打开时可继续。`]
      : ['上次填写', '']
    // A photo on its way asks for the form around it.
    const corrects = formsIn(page, popup).some((form) => form.corrects)
    const answer = await modal({
      content: `${which}的内容${stateOf([unheard])}，要继续填写吗？${more}`,
      confirm: '继续',
      other: popup || corrects || belongsElsewhere(page) ? '' : '另写一份',
      cancel: '清空重填',
      while: () => isOnTop(page) && !arrived.has(key),
    })
    if (answer === 'other') writeAnother(page)
    if (answer === false) beginAnew(page, popup)
  }
  // A popup takes the focus as it opens, and the question after it.
  onMounted(() => watch(isSeen, (seen) => void (seen && nextTick(ask)), { immediate: true, flush: 'post' }))
}
