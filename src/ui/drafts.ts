import { inject, onMounted, onScopeDispose, provide, shallowReactive, watch, type InjectionKey } from 'vue'
import { DAY, type Sending } from '@/backend/sendings'
import { dialogs, modal } from '@/kit/dialogs'
import { formatAddress, isBackOn, isOnTop, livePages, renewPage, usePage, type Page } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { isNews, isSame, united } from './changes'

/** The fields of a form, each as a text, so that they can be compared and copied. */
type Fields = Record<string, string>

/** What was written into a form. */
interface Text {
  /** What the user has changed, and what stood there before. */
  typed: Fields
  before: Fields
  /** What the app has found out by itself, such as the phone's place. */
  found: Fields
}

/** What a page holds of its user's. */
interface Draft {
  time: number
  address: string
  /** By the names of its forms. */
  texts: Record<string, Text>
  /** It was sent, and nobody has heard of it again: it may be stored, or not. */
  sending?: Sending | undefined
}

declare module '@/kit/storage' {
  interface StorageKeys {
    /** By the ids of the pages, which may be gone. */
    written: Record<number, Draft>
  }
}

export const fieldsOf = (form: object): Fields =>
  Object.fromEntries(Object.entries(form).map(([name, value]) => [name, JSON.stringify(value) ?? '']))
const valueOf = (text: string): unknown => (text ? JSON.parse(text) : undefined)
const fill = (form: object, fields: Fields) =>
  Object.assign(form, Object.fromEntries(Object.entries(fields).map(([name, text]) => [name, valueOf(text)])))
const differing = (fields: Fields, from: Fields): Fields =>
  Object.fromEntries(Object.entries(fields).filter(([name, text]) => text !== from[name]))

const all = () => storage.get('written') ?? {}
const textsOn = ({ id }: Pick<Page, 'id'>) => all()[id]?.texts ?? {}
export const sendingOf = ({ id }: Page) => all()[id]?.sending

/** Changes the drafts, without those that nobody has come back to. What was written and not heard of waits for its user. */
function keep(change: (drafts: Record<number, Draft>) => unknown) {
  const drafts = JSON.parse(JSON.stringify(all())) as Record<number, Draft>
  change(drafts)
  const isWanted = ({ time, texts, sending }: Draft) => {
    const isRecent = Date.now() - time < DAY
    return Object.keys(texts).length ? sending || isRecent : sending && isRecent
  }
  storage.set('written', Object.fromEntries(Object.entries(drafts).filter(([, draft]) => isWanted(draft))))
}
/** A form may be called otherwise where it is opened from elsewhere. */
const addressOf = ({ path, query: { pageTitle: _, ...query } }: Page) => formatAddress({ path, query })
const keepOn = (page: Page, change: (draft: Draft) => unknown) =>
  keep((drafts) => {
    const { texts = {}, sending } = drafts[page.id] ?? {}
    change((drafts[page.id] = { time: Date.now(), address: addressOf(page), texts, sending }))
  })
export const keepSending = (page: Page, sending?: Sending) =>
  keepOn(page, (draft) => (draft.sending = sending))

export const hasDraft = (page: Page) => Object.keys(textsOn(page)).length > 0
/** Whether a text is gone once the user leaves. */
export const losesDraft = (page: Page) => hasDraft(page) && !sendingOf(page)
/** Whether some text waits for its user, who has left it before anybody had heard of it. */
export const hasUnheard = () =>
  Object.values(all()).some(({ texts, sending }) => sending && Object.keys(texts).length)
/** Whether some form still holds a text, such as the id of a file. */
export const isInDraft = (text: string) => JSON.stringify(all()).includes(text)

/** A page goes on with the draft of one that is gone. What the app had found out by itself it looks for again. */
const inherit = (page: Page, from: number) =>
  keep((drafts) => {
    const draft = drafts[from]
    if (!draft) return
    delete drafts[from]
    drafts[page.id] = draft
    for (const text of Object.values(draft.texts)) text.found = {}
  })

/** A form that is opened goes on with what was last laid aside at its address, or closed with the app. */
function resumeDraft(page: Page) {
  const open = new Set(livePages.value.map(({ id }) => id))
  const [newest] = Object.entries(all())
    .filter(
      ([id, { address, texts }]) =>
        Object.keys(texts).length && address === addressOf(page) && !open.has(Number(id)),
    )
    .sort(([, one], [, other]) => other.time - one.time)
  if (newest) inherit(page, Number(newest[0]))
}

interface OpenForm {
  page: Page
  name: string
  store: () => void
  fields: () => Fields
  given: Fields
  /** The form without the user: what it was given, what the app has found out, what has been sent. */
  settled: Fields
}
const openForms = new Set<OpenForm>()
const formsOn = (page: Page) => [...openForms].filter((form) => form.page === page)

/** What a submit sends: a popup that was closed keeps its text as long as the page is there. */
const sentTexts = (page: Page) =>
  Object.entries(textsOn(page)).filter(
    ([name]) => !livePages.value.includes(page) || formsOn(page).some((form) => form.name === name),
  )

/** Keys of what has arrived, also after its form was left and opened again. */
const arrived = shallowReactive(new Set<string>())

/** What was sent is no draft any more. */
export function forgetSent(page: Page, key: string) {
  arrived.add(key)
  forgetDraft(page, sentTexts(page))
}
export function forgetDraft(page: Page, gone = Object.entries(textsOn(page))) {
  for (const form of formsOn(page)) form.settled = form.fields()
  if (!all()[page.id]) return
  keepOn(page, (draft) => {
    draft.sending = undefined
    for (const [name] of gone) delete draft.texts[name]
  })
}

/** Pages may wait together to hear of a sending. */
export const forgetSending = ({ key }: Sending) =>
  keep((drafts) => {
    for (const [id, { sending }] of Object.entries(drafts))
      if (sending?.key === key) delete drafts[Number(id)]
  })

/**
 * What is sent is the user's word as it stands, with all that the app has found out. Whoever has to send it again, since
 * the reply or the app was lost, sends the same, by which the backend knows it.
 */
export function holdDraft(page: Page) {
  for (const form of formsOn(page)) {
    form.settled = form.given
    form.store()
  }
}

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
  if (!page.sending) met.add(renewed)
  inherit(renewed, page.id)
}

// A form that is left ends with its draft, also one that was not built again after a reload. What was sent stays until
// somebody has heard of it.
watch(livePages, (pages, before) => {
  const left = before.filter(({ id }) => pages.every((page) => page.id !== id))
  for (const page of left) if (!aside.has(page) && !(hasDraft(page) && sendingOf(page))) forgetDraft(page)
})

/** Pages whose user knows what their forms hold. */
const met = new WeakSet<Page>()
/** Pages that were opened again after something on them was sent and not heard of. */
const unasked = new WeakSet<Page>()

/** A form holds again what was sent and not heard of: its user says whether that is still to be done. */
async function askToGoOn(page: Page) {
  // He is asked about it already.
  if (!unasked.delete(page) || dialogs.modals.length) return
  const isStored = ([name, { typed }]: [string, Text]) => {
    const form = formsOn(page).find((form) => form.name === name)
    return form && Object.entries(typed).every(([name, text]) => isSame(text, form.given[name] ?? ''))
  }
  if (Object.entries(textsOn(page)).every(isStored)) return forgetDraft(page)
  const { key } = sendingOf(page)!
  const goesOn = await modal({
    content: '上次填写的内容没能确认是否已提交，要继续填写吗？',
    confirm: '继续',
    cancel: '不用',
    while: () => isOnTop(page) && !arrived.has(key),
  })
  if (goesOn === false) beginAnew(page)
}
function beginAnew(page: Page) {
  forgetDraft(page)
  renewPage(page)
}

/** What a form still holds just as it was sent may arrive after all: then there is nothing to go on with. */
function endOnceArrived(page: Page) {
  const typed = () => JSON.stringify(Object.values(textsOn(page)).map(({ typed }) => typed))
  const { key } = sendingOf(page)!
  const sent = typed()
  watch(
    () => arrived.has(key),
    async () => (await isBackOn(page)) && !page.sending && typed() === sent && beginAnew(page),
  )
}

const LONG = 20
const HAN = /\p{Script=Han}/u
/** What somebody would not like to write once more, also without its commas. An id has no Chinese letters. */
export const longTexts = (page: Page) =>
  sentTexts(page)
    .flatMap(([, { typed }]) => Object.values(typed).map(valueOf))
    .filter((value): value is string => typeof value === 'string' && value.length >= LONG && HAN.test(value))

const nameKey: InjectionKey<string> = Symbol('form')
/** The name of the form that the calling component is part of. */
export const formName = () => inject(nameKey, '')

/**
 * What is typed into a form outlasts a reload, and the phone closing the app for its camera. It belongs to its page, so
 * that a form opened twice holds two texts, and is gone once the form is sent or left.
 * Where somebody else has changed the record meanwhile, the form shows that and offers what was typed.
 * `const form = useDraft(reactive({ title: '' }))`; forms on one page have names, and one in a popup tells when it is
 * seen: only then does its user know what he is asked about.
 */
export function useDraft<Form extends object>(
  form: Form,
  name = '',
  isSeen: (form: Form) => boolean = () => true,
): Form {
  const { page } = usePage()
  provide(nameKey, name)
  const given = fieldsOf(form)
  const open: OpenForm = { page, name, store, fields: () => fieldsOf(form), given, settled: given }
  if (!met.has(page)) {
    met.add(page)
    if (!hasDraft(page)) resumeDraft(page)
    if (hasDraft(page) && sendingOf(page)) {
      unasked.add(page)
      endOnceArrived(page)
    }
  }
  openForms.add(open)
  onScopeDispose(() => openForms.delete(open))

  const kept = textsOn(page)[name]
  const askOnceSeen = (seen: boolean) => void (seen && askToGoOn(page))
  if (kept && unasked.has(page)) onMounted(() => watch(() => isSeen(form), askOnceSeen, { immediate: true }))
  /** The user has not said yet what becomes of his older text. */
  let isOffered = false
  async function offer(written: Text) {
    isOffered = true
    const isWanted = await modal({
      content: '这里的内容已有更新。您填写的内容还没有提交，要补充到最新的内容里吗？',
      confirm: '补充',
      cancel: '不用',
    })
    isOffered = false
    // The record has told what became of an earlier try: the same words are another change of it by now.
    keepSending(page)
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
    const isOld = Object.entries(kept.before).some(([name, text]) =>
      isNews(given[name] ?? '', text, kept.typed[name]),
    )
    if (!isOld) fill(form, kept.typed)
    else void offer(kept)
  }

  function store() {
    if (isOffered) return
    const typed = differing(fieldsOf(form), open.settled)
    const found = differing(open.settled, given)
    const before = Object.fromEntries(Object.keys(typed).map((name) => [name, given[name] ?? '']))
    const isEmpty = !Object.keys(typed).length
    if (isEmpty && !textsOn(page)[name]) return
    keepOn(page, ({ texts }) => {
      if (isEmpty) delete texts[name]
      else texts[name] = { typed, before, found }
    })
  }
  watch(form, store, { deep: true })
  return form
}
