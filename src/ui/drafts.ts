import { onMounted, onScopeDispose, watch } from 'vue'
import { DAY, keepSending, sendingFrom } from '@/backend/sendings'
import { dialogs, modal } from '@/kit/dialogs'
import { formatAddress, livePages, renewPage, usePage, type Page } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { isNews, isSame } from './isNews'

/** The fields of a form, each as a text, so that they can be compared and copied. */
type Fields = Record<string, string>

interface Draft {
  time: number
  /** Of the page that it is written on. */
  address: string
  /** What the user has changed, and what stood there before. */
  typed: Fields
  before: Fields
  /** What the app has found out by itself, such as the phone's place. */
  found: Fields
}

declare module '@/kit/storage' {
  interface StorageKeys {
    /** What was typed into forms that are still open, by their pages' ids and their names there. */
    drafts: Record<string, Draft>
  }
}

export const fieldsOf = (form: object): Fields =>
  Object.fromEntries(Object.entries(form).map(([name, value]) => [name, JSON.stringify(value) ?? '']))
const valueOf = (text: string): unknown => (text ? JSON.parse(text) : undefined)
const fill = (form: object, fields: Fields) =>
  Object.assign(form, Object.fromEntries(Object.entries(fields).map(([name, text]) => [name, valueOf(text)])))
const differing = (fields: Fields, from: Fields): Fields =>
  Object.fromEntries(Object.entries(fields).filter(([name, text]) => text !== from[name]))

/** Changes the drafts, without those that nobody has come back to. */
function keep(change: (drafts: Record<string, Draft>) => unknown) {
  const drafts = Object.fromEntries(
    Object.entries(storage.get('drafts') ?? {}).filter(([, { time }]) => Date.now() - time < DAY),
  )
  change(drafts)
  storage.set('drafts', drafts)
}

const keyOf = (page: Page, name: string) => `${page.id} ${name}`
const ownerOf = (key: string) => Number(key.split(' ')[0])
const draftsOf = (id: number) =>
  Object.entries(storage.get('drafts') ?? {}).filter(([key]) => ownerOf(key) === id)
export const hasDraft = (page: Page) => draftsOf(page.id).length > 0
/** Whether some text waits for its user, who has left it before anybody had heard of it. */
export const hasUnheard = () =>
  Object.keys(storage.get('drafts') ?? {}).some((key) => sendingFrom(ownerOf(key)))
/** Whether a text is gone once the user leaves. */
export const losesDraft = (page: Page) => hasDraft(page) && !sendingFrom(page.id)
/** Whether some form still holds a text, such as the id of a file. */
export const isInDraft = (text: string) => JSON.stringify(storage.get('drafts') ?? {}).includes(text)

/** A page goes on with the drafts of one that is gone. What the app had found out by itself it looks for again. */
function inherit(page: Page, from: number) {
  keep((drafts) => {
    for (const [key, draft] of draftsOf(from)) {
      delete drafts[key]
      drafts[key.replace(`${from}`, `${page.id}`)] = { ...draft, found: {} }
    }
  })
  keepSending(page.id, sendingFrom(from))
  keepSending(from)
}

/** A form that is opened goes on with what was last laid aside at its address, or closed with the app. */
function resumeDrafts(page: Page) {
  const open = new Set(livePages.value.map(({ id }) => id))
  const [newest] = Object.entries(storage.get('drafts') ?? {})
    .filter(([key, { address }]) => address === formatAddress(page) && !open.has(ownerOf(key)))
    .sort(([, one], [, other]) => other.time - one.time)
  if (newest) inherit(page, ownerOf(newest[0]))
}

interface OpenForm {
  page: Page
  key: string
  store: () => void
  fields: () => Fields
  /** The user has not said yet what becomes of his older text. */
  isOffered: boolean
  given: Fields
  /** The form without the user: what it was given, what the app has found out, what has been sent. */
  settled: Fields
}
const openForms = new Set<OpenForm>()
const formsOn = ({ id }: Pick<Page, 'id'>) => [...openForms].filter(({ page }) => page.id === id)

/** What a submit sends: a popup that was closed keeps its text as long as the page is there. */
function openDrafts(page: Page) {
  const isLeft = livePages.value.every(({ id }) => id !== page.id)
  return draftsOf(page.id).filter(([key]) => isLeft || formsOn(page).some((form) => form.key === key))
}

/** What was sent is no draft any more. */
export const forgetSent = (page: Page) => forgetDraft(page, openDrafts(page))
export function forgetDraft(page: Pick<Page, 'id'>, sent = draftsOf(page.id)) {
  for (const form of formsOn(page)) form.settled = form.fields()
  if (sent.length) keep((drafts) => sent.forEach(([key]) => delete drafts[key]))
  keepSending(page.id)
}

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

/** The user acts in another post by now: his forms ask for it anew, and keep what he wrote. */
export function renewForms(page: Page) {
  formsOn(page).forEach(({ store }) => store())
  const renewed = renewPage(page)
  met.add(renewed)
  inherit(renewed, page.id)
}

// A form that is left ends with its draft, also one that was not built again after a reload. What was sent stays until
// somebody has heard of it.
watch(livePages, (pages, before) => {
  const left = before.filter(({ id }) => pages.every((page) => page.id !== id))
  for (const page of left) if (!sendingFrom(page.id) && !aside.has(page)) forgetDraft(page)
})

/** Pages whose user knows what their forms hold. */
const met = new WeakSet<Page>()

/** A form holds again what was sent and not heard of: its user says whether that is still to be done. */
async function askToGoOn(page: Page) {
  if (formsOn(page).some(({ isOffered }) => isOffered)) return
  const isStored = ([key, { typed }]: [string, Draft]) => {
    const form = formsOn(page).find((form) => form.key === key)
    return form && Object.entries(typed).every(([name, text]) => isSame(text, form.given[name] ?? ''))
  }
  if (draftsOf(page.id).every(isStored)) return forgetDraft(page)
  // The question says it too.
  dialogs.toast = ''
  const goesOn = await modal({
    content: '上次填写的内容没能确认是否已提交，要继续填写吗？',
    confirm: '继续',
    cancel: '不用',
    while: () => Boolean(sendingFrom(page.id)),
  })
  if (goesOn !== false) return
  forgetDraft(page)
  renewPage(page)
}

/** A text as somebody writes it, and no name, code or day. */
const isProse = (value: unknown) => typeof value === 'string' && /[，。；！？\n]/.test(value)
const LONG = 20
const HAN = /\p{Script=Han}/u
/** What somebody would not like to write once more, also without its commas. An id has no Chinese letters. */
export const longTexts = (page: Page) =>
  openDrafts(page)
    .flatMap(([, { typed }]) => Object.values(typed).map(valueOf))
    .filter((value): value is string => typeof value === 'string' && value.length >= LONG && HAN.test(value))

const idOf = (item: unknown) => (item as { id?: unknown } | null)?.id ?? JSON.stringify(item)

/** Two have changed the same field: lists and texts take in both. */
function united(name: string, { typed, before }: Draft, stored: Fields) {
  const [mine, earlier, theirs] = [typed, before, stored].map((fields) => valueOf(fields[name] ?? ''))
  if (isProse(mine) && isProse(theirs) && mine !== theirs) return `${theirs as string}\n${mine as string}`
  if (!Array.isArray(mine) || !Array.isArray(theirs)) return mine
  const [had, has] = [earlier, mine].map((list) => new Set((list as unknown[] | undefined)?.map(idOf)))
  const known = new Set(theirs.map(idOf))
  return [
    ...theirs.filter((item) => has!.has(idOf(item)) || !had!.has(idOf(item))),
    ...mine.filter((item) => !known.has(idOf(item)) && !had!.has(idOf(item))),
  ] as unknown[]
}

/**
 * What is typed into a form outlasts a reload, and the phone closing the app for its camera. It belongs to its page, so
 * that a form opened twice holds two texts, and is gone once the form is sent or left.
 * Where somebody else has changed the record meanwhile, the form shows that and offers what was typed.
 * `const form = useDraft(reactive({ title: '' }))`; forms on one page have names.
 */
export function useDraft<Form extends object>(form: Form, name = ''): Form {
  const { page } = usePage()
  const key = keyOf(page, name)
  const given = fieldsOf(form)
  const open: OpenForm = {
    page,
    key,
    store,
    fields: () => fieldsOf(form),
    isOffered: false,
    given,
    settled: given,
  }
  if (!met.has(page)) {
    met.add(page)
    if (!hasDraft(page)) resumeDrafts(page)
    if (sendingFrom(page.id)) onMounted(() => askToGoOn(page))
  }
  openForms.add(open)
  onScopeDispose(() => openForms.delete(open))

  const draft = storage.get('drafts')?.[key]
  async function offer(draft: Draft) {
    open.isOffered = true
    // The question says it too.
    dialogs.toast = ''
    const isWanted = await modal({
      content: '这里的内容已有更新。您填写的内容还没有提交，要补充到最新的内容里吗？',
      confirm: '补充',
      cancel: '不用',
    })
    open.isOffered = false
    if (isWanted)
      for (const name of Object.keys(draft.typed)) Object.assign(form, { [name]: united(name, draft, given) })
    store()
  }
  if (draft) {
    fill(form, draft.found)
    open.settled = fieldsOf(form)
    const isOld = Object.entries(draft.before).some(([name, text]) =>
      isNews(given[name] ?? '', text, draft.typed[name]),
    )
    if (!isOld) fill(form, draft.typed)
    else void offer(draft)
  }

  function store() {
    if (open.isOffered) return
    const typed = differing(fieldsOf(form), open.settled)
    const found = differing(open.settled, given)
    const before = Object.fromEntries(Object.keys(typed).map((name) => [name, given[name] ?? '']))
    const isEmpty = !Object.keys(typed).length
    if (isEmpty && !storage.get('drafts')?.[key]) return
    keep((drafts) => {
      if (isEmpty) delete drafts[key]
      else drafts[key] = { time: Date.now(), address: formatAddress(page), typed, before, found }
    })
  }
  watch(form, store, { deep: true })
  return form
}
