import { inject, onScopeDispose, provide, watch, type InjectionKey } from 'vue'
import { modal } from '@/kit/dialogs'
import { livePages, usePage } from '@/kit/pages'
import { differing, fieldsOf, fill, isAlike, isNews, isSame, picked, united } from './changes'
import { changedIn, draftOf, hasText, isOwn, keepDraft, type Text } from './keptDrafts'
import { formsIn, openForms, type OpenForm } from './openForms'
import { askOnceSeen, beginWithDraft } from './reopening'

export { keepForForm, layAside } from './keptDrafts'
export { fillIn } from './openForms'

const popupKey: InjectionKey<string> = Symbol('popup')

/** Where there was nobody and nothing, a form has begun with an empty list. */
const isUnreadList = (before: string, newest: string) => !before && newest.startsWith('[')

/**
 * What is typed into a form outlasts a reload, and the phone closing the app for its camera. It belongs to its page, so
 * that a form opened twice holds two texts, and is gone once the form is sent or left.
 * Where somebody else has changed the record meanwhile, the form shows that and offers what was typed.
 * `const form = useDraft(reactive({ title: '' }))`; forms on one page have names, and one that is not always there, such
 * as in a popup or for a step that may be over, tells when it is seen: only then does its user know what he is asked about.
 */
export function useDraft<Form extends object>(
  form: Form,
  name = '',
  isSeen?: (form: Form) => boolean,
  corrects = false,
): Form {
  const { page } = usePage()
  const popup = isSeen ? `popup ${name}` : inject(popupKey, '')
  provide(popupKey, popup)
  const given = fieldsOf(form)
  const open: OpenForm = {
    page,
    popup,
    name,
    isSeen: isSeen && (() => isSeen(form)),
    corrects,
    store,
    fields: () => fieldsOf(form),
    fill: (fields) => fill(form, fields),
    given,
    settled: { ...given },
  }
  beginWithDraft(page)
  openForms.add(open)
  onScopeDispose(() => openForms.delete(open))

  const { texts, sending } = draftOf(page, popup) ?? {}
  const said = sending?.said?.[name]
  /** What was sent as it had been given stands in no text. */
  const kept = texts?.[name] ?? (said && { typed: said, before: said, found: {} })
  /** The user has not said yet what becomes of his older text. */
  let isOffered = false
  async function offer(written: Text) {
    isOffered = true
    const answer = await modal({
      content: '这里的内容已有更新。您填写的内容还没有提交，要补充到最新的内容里吗？',
      confirm: '补充',
      cancel: '放弃我填的',
      while: () => livePages.value.includes(page),
    })
    if (!livePages.value.includes(page)) return
    isOffered = false
    // The record has told what became of an earlier try: the same words are another change of it by now.
    keepDraft(page, { sending: undefined }, popup)
    // Who goes back has not given it up.
    if (answer !== false)
      for (const name of Object.keys(changedIn(written)))
        Object.assign(form, {
          [name]: united(written.typed[name], written.before[name], given[name]),
        })
    store()
  }
  if (kept) {
    const changed = changedIn(kept)
    const stood = { ...kept.found, ...kept.typed }
    // What could not be read, then or now, tells no change, and what a form proposes is no record.
    const isOld =
      (corrects || !said) &&
      Object.entries(kept.before).some(
        ([name, text]) =>
          given[name] &&
          !isUnreadList(text, given[name]) &&
          isNews(given[name], text, stood[name]) &&
          !isOwn(page, name, given[name]),
      )
    const isStored = Object.entries(changed).every(([name, text]) => isSame(text, given[name] ?? ''))
    if (isOld && isStored) {
      // He has nothing to add to what a colleague has written.
      keepDraft(page, { sending: undefined }, popup)
      store()
    } else {
      if (isOld) void offer({ ...kept, typed: stood })
      else {
        fill(form, kept.found)
        open.settled = fieldsOf(form)
        fill(form, { ...said, ...kept.typed })
      }
      // What he types by now into another popup of the form is no older text.
      const older = fieldsOf(form)
      if (sending && isStored) {
        // The record says it already: an earlier try has arrived.
        open.settled = older
        const { [name]: _, ...others } = texts ?? {}
        keepDraft(page, { texts: others }, popup)
      } else askOnceSeen(page, popup, () => isSeen?.(fill({}, older) as Form) ?? true)
    }
  }

  function store() {
    if (isOffered || !livePages.value.includes(page)) return
    const fields = fieldsOf(form)
    const draft = draftOf(page, popup)
    const said = draft?.sending?.said?.[name]
    const typed = said ? fields : differing(fields, open.settled)
    const found = differing(open.settled, given)
    const before = picked(given, Object.keys({ ...found, ...typed }))
    // A popup that has been sent is empty again, and goes on.
    const isEmpty = [said ?? open.settled, given][said ? 'every' : 'some']((from) => isAlike(fields, from))
    const hadText = draft && hasText(draft)
    if (isEmpty && !hadText) return
    const texts = { ...draft?.texts, [name]: { typed, before, found } }
    if (isEmpty && isAlike(fields, given)) delete texts[name]
    keepDraft(page, { texts }, popup)
    // A photo that waits for a signal stands in a form of its own, and the place where it was taken in the one around it.
    if (!hadText) formsIn(page, popup).forEach((other) => other.name !== name && other.store())
  }
  watch(form, store, { deep: true })
  return form
}
