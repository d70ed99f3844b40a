import { inject, onScopeDispose, provide, watch, type InjectionKey } from 'vue'
import { modal } from '@/kit/dialogs'
import { livePages, usePage } from '@/kit/pages'
import { differing, fieldsOf, fill, isNews, isSame, united } from './changes'
import { askOnceSeen, goOn } from './sending'
import { draftOf, isOwn, keepDraft, openForms, type OpenForm, type Text } from './written'

export { fillIn, layAside } from './written'

const popupKey: InjectionKey<string> = Symbol('popup')

/**
 * What is typed into a form outlasts a reload, and the phone closing the app for its camera. It belongs to its page, so
 * that a form opened twice holds two texts, and is gone once the form is sent or left.
 * Where somebody else has changed the record meanwhile, the form shows that and offers what was typed.
 * `const form = useDraft(reactive({ title: '' }))`; forms on one page have names, and one that is not always there, such
 * as in a popup or for a step that may be over, tells when it is seen: only then does its user know what he is asked about.
 */
export function useDraft<Form extends object>(form: Form, name = '', isSeen?: (form: Form) => boolean): Form {
  const { page } = usePage()
  const popup = isSeen ? `popup ${name}` : inject(popupKey, '')
  provide(popupKey, popup)
  const given = fieldsOf(form)
  const open: OpenForm = {
    page,
    popup,
    isSeen: isSeen && (() => isSeen(form)),
    store,
    fields: () => fieldsOf(form),
    given,
    settled: given,
  }
  goOn(page)
  openForms.add(open)
  onScopeDispose(() => openForms.delete(open))

  const { texts, sending } = draftOf(page, popup) ?? {}
  const kept = texts?.[name]
  /** The user has not said yet what becomes of his older text. */
  let isOffered = false
  async function offer(written: Text) {
    isOffered = true
    const isWanted = await modal({
      content: '这里的内容已有更新。您填写的内容还没有提交，要补充到最新的内容里吗？',
      confirm: '补充',
      cancel: '不用',
      while: () => livePages.value.includes(page),
    })
    if (!livePages.value.includes(page)) return
    isOffered = false
    // The record has told what became of an earlier try: the same words are another change of it by now.
    keepDraft(page, { sending: undefined }, popup)
    if (isWanted)
      for (const name of Object.keys(written.typed))
        Object.assign(form, {
          [name]: united(written.typed[name], written.before[name], given[name]),
        })
    store()
  }
  if (kept) {
    fill(form, kept.found)
    open.settled = fieldsOf(form)
    const isOld = Object.entries(kept.before).some(
      ([name, text]) =>
        isNews(given[name] ?? '', text, kept.typed[name]) && !isOwn(page, name, given[name] ?? ''),
    )
    if (!isOld) fill(form, kept.typed)
    else void offer(kept)
    // What he types by now into another popup of the form is no older text.
    const older = fieldsOf(form)
    const isStored = ([name, text]: [string, string]) => isSame(text, given[name] ?? '')
    if (sending && Object.entries(kept.typed).every(isStored)) {
      // The record says it already: an earlier try has arrived.
      open.settled = older
      store()
    } else askOnceSeen(page, popup, () => isSeen?.(fill({}, older) as Form) ?? true)
  }

  function store() {
    if (isOffered || !livePages.value.includes(page)) return
    const typed = differing(fieldsOf(form), open.settled)
    const found = differing(open.settled, given)
    const before = Object.fromEntries(Object.keys(typed).map((name) => [name, given[name] ?? '']))
    // A popup that has been sent is empty again, and goes on.
    const isEmpty = [open.settled, given].some((from) => !Object.keys(differing(fieldsOf(form), from)).length)
    if (isEmpty && !draftOf(page, popup)?.texts[name]) return
    const texts = { ...draftOf(page, popup)?.texts, [name]: { typed, before, found } }
    if (isEmpty) delete texts[name]
    keepDraft(page, { texts }, popup)
  }
  watch(form, store, { deep: true })
  return form
}
