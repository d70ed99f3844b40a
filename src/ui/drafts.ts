import {
  inject,
  nextTick,
  onMounted,
  onScopeDispose,
  provide,
  shallowReactive,
  watch,
  type InjectionKey,
} from 'vue'
import { dialogs, modal } from '@/kit/dialogs'
import { isBackOn, isOnTop, livePages, renewPage, usePage, type Page } from '@/kit/pages'
import { isNews, isSame, united } from './changes'
import {
  draftOf,
  draftsOn,
  forgetSending,
  hasDraft,
  inherit,
  isUnheard,
  keepDraft,
  keepSending,
  resume,
  sendingOf,
  type Fields,
  type Text,
} from './written'

export const fieldsOf = (form: object): Fields =>
  Object.fromEntries(Object.entries(form).map(([name, value]) => [name, JSON.stringify(value) ?? '']))
const valueOf = (text: string): unknown => (text ? JSON.parse(text) : undefined)
const fill = (form: object, fields: Fields) =>
  Object.assign(form, Object.fromEntries(Object.entries(fields).map(([name, text]) => [name, valueOf(text)])))
const differing = (fields: Fields, from: Fields): Fields =>
  Object.fromEntries(Object.entries(fields).filter(([name, text]) => text !== from[name]))

interface OpenForm {
  page: Page
  /** The popup that it is part of; empty on the page itself. */
  popup: string
  name: string
  /** Of a popup's own form. */
  isSeen?: (() => boolean) | undefined
  store: () => void
  fields: () => Fields
  given: Fields
  /** The form without the user: what it was given, what the app has found out, what has been sent. */
  settled: Fields
}
const openForms = new Set<OpenForm>()
const formsOn = (page: Page) => [...openForms].filter((form) => form.page === page)
const formsIn = (page: Page, popup: string) => formsOn(page).filter((form) => form.popup === popup)
/** The popup that the user writes in. */
export const popupOn = (page: Page) => formsOn(page).find(({ isSeen }) => isSeen?.())?.popup ?? ''

/** Keys of what has arrived, also after its form was left and opened again. */
const arrived = shallowReactive(new Set<string>())

/** What was sent is no draft any more. */
export function forgetSent(page: Page, popup: string, key: string) {
  arrived.add(key)
  end(page, popup, key)
}
function forget(page: Page, popup: string) {
  for (const form of formsIn(page, popup)) form.settled = form.fields()
  if (draftOf(page, popup))
    keepDraft(page, popup, (draft) => Object.assign(draft, { texts: {}, sending: undefined }))
}
/** Forgets a draft with all that waits for the same sending on pages that are closed. */
function end(page: Page, popup: string, key = sendingOf(page, popup)?.key) {
  forget(page, popup)
  if (key) forgetSending({ key }, livePages.value)
}

/**
 * What is sent is the user's word as it stands, with all that the app has found out. Whoever has to send it again, since
 * the reply or the app was lost, sends the same, by which the backend knows it.
 */
export function holdDraft(page: Page, popup = '') {
  for (const form of formsIn(page, popup)) {
    form.settled = form.given
    form.store()
  }
  const { texts, sending } = draftOf(page, popup) ?? {}
  const typed = Object.assign({}, ...Object.values(texts ?? {}).map((text) => text.typed)) as Fields
  if (sending) keepSending(page, { ...sending, tries: [...(sending.tries ?? []), typed] }, popup)
}
/** Whether a record says what its user himself has sent, without having heard of it. */
export const isOwn = (page: Page, field: string, stored: string) =>
  draftsOn(page)
    .flatMap(({ sending }) => sending?.tries ?? [])
    .some((typed) => field in typed && isSame(typed[field]!, stored))

/** Fills in what the app finds out by itself: a form that is opened anew looks for it again. */
export function fillIn(page: Page, run: () => void) {
  const before = formsOn(page).map((form) => [form, form.fields()] as const)
  run()
  for (const [form, fields] of before) {
    const found = differing(form.fields(), fields)
    const untyped = Object.entries(found).filter(([name]) => fields[name] === form.settled[name])
    form.settled = { ...form.settled, ...Object.fromEntries(untyped) }
  }
}

const aside = new WeakSet<Page>()
/** The form gives way to a page that opens in its place; whoever comes back to it goes on with what he wrote. */
export const layAside = (page: Page) => void aside.add(page)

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

// A form that is left ends with its draft, also one that was not built again after a reload. What was sent stays until
// somebody has heard of it.
watch(livePages, (pages, before) => {
  for (const page of before.filter(({ id }) => pages.every((page) => page.id !== id)))
    if (!aside.has(page))
      for (const { popup } of [...formsOn(page), ...draftsOn(page)]) {
        const draft = draftOf(page, popup)
        if (!draft || !isUnheard(draft)) forget(page, popup)
      }
})

/** Pages with drafts: those popups, or the page itself, whose user has not said yet whether his unheard text goes on. */
const unasked = new WeakMap<Page, Set<string>>()

/** A form holds again what was sent and not heard of: its user says whether that is still to be done. */
async function askToGoOn(page: Page, popup: string) {
  // He is asked about it already.
  if (!unasked.get(page)!.delete(popup) || dialogs.modals.length) return
  const { texts, sending } = draftOf(page, popup)!
  const isStored = ([name, { typed }]: [string, Text]) => {
    const form = formsIn(page, popup).find((form) => form.name === name)
    return form && Object.entries(typed).every(([name, text]) => isSame(text, form.given[name] ?? ''))
  }
  if (Object.entries(texts).every(isStored)) return end(page, popup)
  const goesOn = await modal({
    content: '上次填写的内容没能确认是否已提交，要继续填写吗？',
    confirm: '继续',
    cancel: '不用',
    while: () => isOnTop(page) && !arrived.has(sending!.key),
  })
  if (goesOn === false) beginAnew(page, popup)
}
function beginAnew(page: Page, popup: string) {
  end(page, popup)
  renewPage(page)
}

/** What a form still holds just as it was sent may arrive after all: then there is nothing to go on with. */
function endOnceArrived(page: Page, popup: string) {
  const typed = () =>
    JSON.stringify(Object.values(draftOf(page, popup)?.texts ?? {}).map(({ typed }) => typed))
  const { key } = draftOf(page, popup)!.sending!
  const sent = typed()
  watch(
    () => arrived.has(key),
    async () => (await isBackOn(page)) && !page.sending && typed() === sent && beginAnew(page, popup),
  )
}

const LONG = 20
const HAN = /\p{Script=Han}/u
/** What somebody would not like to write once more, also without its commas. An id has no Chinese letters. */
export const longTexts = (page: Page, popup: string) =>
  Object.values(draftOf(page, popup)?.texts ?? {})
    .flatMap(({ typed }) => Object.values(typed).map(valueOf))
    .filter((value): value is string => typeof value === 'string' && value.length >= LONG && HAN.test(value))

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
    name,
    isSeen: isSeen && (() => isSeen(form)),
    store,
    fields: () => fieldsOf(form),
    given,
    settled: given,
  }
  if (!unasked.has(page)) {
    if (!hasDraft(page)) resume(page)
    const popups = draftsOn(page)
      .filter(isUnheard)
      .map(({ popup }) => popup)
    unasked.set(page, new Set(popups))
    for (const popup of popups) endOnceArrived(page, popup)
  }
  openForms.add(open)
  onScopeDispose(() => openForms.delete(open))

  const kept = draftOf(page, popup)?.texts[name]
  // A popup takes the focus as it opens, and the question after it.
  const askOnceSeen = (seen: boolean) => void (seen && nextTick(() => askToGoOn(page, popup)))
  if (kept && unasked.get(page)!.has(popup))
    onMounted(() => {
      // What he types by now into another popup of the form is no older text.
      const found = fill({}, fieldsOf(form)) as Form
      watch(() => isSeen?.(found) ?? true, askOnceSeen, { immediate: true, flush: 'post' })
    })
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
    keepSending(page, undefined, popup)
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
  }

  function store() {
    if (isOffered) return
    const typed = differing(fieldsOf(form), open.settled)
    const found = differing(open.settled, given)
    const before = Object.fromEntries(Object.keys(typed).map((name) => [name, given[name] ?? '']))
    // A popup that has been sent is empty again, and goes on.
    const isEmpty = [open.settled, given].some((from) => !Object.keys(differing(fieldsOf(form), from)).length)
    if (isEmpty && !draftOf(page, popup)?.texts[name]) return
    keepDraft(page, popup, ({ texts }) => {
      if (isEmpty) delete texts[name]
      else texts[name] = { typed, before, found }
    })
  }
  watch(form, store, { deep: true })
  return form
}
