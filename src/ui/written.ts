import { shallowReactive, watch } from 'vue'
import { DAY, type Sending } from '@/backend/sendings'
import { foreground } from '@/kit/foreground'
import {
  formatAddress,
  livePages,
  pageBelow,
  parseAddress,
  renewPage,
  topPage,
  unpacked,
  type Page,
  type PagePath,
} from '@/kit/pages'
import { storage } from '@/kit/storage'
import { differing, isSame, picked, type Fields } from './changes'

/** What was written into a form. */
export interface Text {
  /** What the user has changed, or all that stands there once it was sent; and what stood there before. */
  typed: Fields
  before: Fields
  /** What the app has found out by itself, such as the phone's place: it may still put something else there. */
  found: Fields
}

/** What goes out together: what was written on a page, or into one of its popups. */
export interface Draft {
  /** Its id; the page may be gone. */
  page: number
  /** The page of the form that this one goes on with: see `continueForm`. */
  form?: number | undefined
  /** It goes on with a record, and nobody is asked about so little. */
  isLittle?: boolean
  /** Empty for the page itself. */
  popup: string
  /** When it was last written into. */
  time: number
  address: string
  /** By the names of its forms. */
  texts: Record<string, Text>
  /** It was sent, and nobody has heard of it again: it may be stored, or not. */
  sending?: Sending | undefined
}

declare module '@/kit/storage' {
  interface StorageKeys {
    written: Draft[]
  }
}

const all = () => storage.get('written') ?? []
const hasText = ({ texts }: Draft) => Object.keys(texts).length > 0
const isRecent = ({ time }: Draft) => Date.now() - time < DAY
const isOpen = ({ page }: Pick<Draft, 'page'>) => livePages.value.some(({ id }) => id === page)
/** Its user waits for the answer, and gets his words back where somebody else was faster. */
const isOnItsWay = (draft: Draft) => livePages.value.some(({ id, sending }) => id === draft.page && sending)
/** It waits for its user, who has left it before anybody had heard of it. */
export const isUnheard = (draft: Draft) => Boolean(draft.sending) && hasText(draft)

export const draftsOn = ({ id }: Page) => all().filter(({ page }) => page === id)
export const draftOf = (page: Page, popup = '') => draftsOn(page).find((draft) => draft.popup === popup)
/** What its user has changed, form by form. */
export const changedIn = ({ typed, before }: Text) => differing(typed, before)
export const typedIn = (draft?: Draft) => Object.values(draft?.texts ?? {}).map(changedIn)

export const hasDraft = (page: Page) => draftsOn(page).some(hasText)
/** What is gone once the user leaves the page. */
export const lostWith = ({ id }: Page) =>
  all().filter((draft) => hasText(draft) && !draft.sending && id === (draft.form ?? draft.page))
export const losesDraft = (page: Page) => lostWith(page).length > 0
/** Whoever has not come back to his form for a day has seen in its record what became of it. */
export const hasUnheard = () => all().some((draft) => isUnheard(draft) && isRecent(draft))
/** Whether some form still holds a text, such as the id of a file. */
export const isInDraft = (text: string) => JSON.stringify(all()).includes(text)
/** Whether a record says what its user himself has sent, without having heard of it. */
export const isOwn = (page: Page, field: string, stored: string) =>
  draftsOn(page)
    .flatMap(({ sending }) => sending?.tries ?? [])
    .some((typed) => field in typed && isSame(typed[field]!, stored))

/** Keeps the drafts, without those that are empty or that nobody has come back to. */
function keep(drafts: Draft[]) {
  const isAwaited = ({ form, page }: Draft) => isOpen({ page: form ?? page })
  const isWanted = (draft: Draft) =>
    isRecent(draft) || isAwaited(draft) ? hasText(draft) || draft.sending : isUnheard(draft)
  storage.set('written', drafts.filter(isWanted))
}

/** A form may be called otherwise where it is opened from elsewhere. */
const addressOf = ({ path, query: { pageTitle: _, ...query } }: Page) => formatAddress({ path, query })

/** A record that its page was given whole may have moved on since: its id tells which one it is, and that of its step. */
function idOf(text: string) {
  const { id, nodeId = '' } = unpacked<{ id?: string; nodeId?: string }>(text) ?? {}
  return id ? id + nodeId : text
}
function placeOf(address: string) {
  const { path, query } = parseAddress(address)
  return { path, query: Object.fromEntries(Object.entries(query).map(([name, text]) => [name, idOf(text)])) }
}
const isSamePlace = (one: string, other: string) =>
  formatAddress(placeOf(one)) === formatAddress(placeOf(other))

const forms = new WeakMap<Page, number>()
/**
 * The page goes on with the form below it: what is written there is kept as long as that form is open, so that its user
 * can go back and correct it.
 */
export const continueForm = (page: Page) => void forms.set(page, pageBelow(page)!.id)

/** What goes on with a form goes on with the page that has taken its place. */
export const handDown = (form: Page, { id }: Page) =>
  keep(all().map((draft) => (draft.form === form.id ? { ...draft, form: id } : draft)))

export function keepDraft(
  page: Page,
  change: Partial<Pick<Draft, 'texts' | 'sending' | 'isLittle'>>,
  popup = '',
) {
  const known = draftOf(page, popup)
  const place = {
    page: page.id,
    form: forms.get(page),
    popup,
    time: Date.now(),
    address: addressOf(page),
  }
  const draft = { texts: {}, ...known, ...place, ...change }
  keep([...all().filter((other) => other !== known), draft])
}

function forget(isOver: (draft: Draft) => boolean | undefined) {
  if (all().some(isOver)) keep(all().filter((draft) => !isOver(draft)))
}

/** A page that is opened goes on with what was last laid aside at its address, or closed with the app. */
export function resume(page: Page) {
  if (draftsOn(page).length) return
  const form = forms.get(page)
  const isOfForm = (draft: Draft) => draft.form === form && parseAddress(draft.address).path === page.path
  const [newest] = all()
    .filter((draft) => hasText(draft) && !isOpen(draft))
    .filter((draft) => isSamePlace(draft.address, addressOf(page)) || (form && isOfForm(draft)))
    .sort((one, other) => other.time - one.time)
  if (!newest) return
  const { id } = page
  // What goes on with it comes along.
  const passed = (draft: Draft) =>
    draft.page === newest.page
      ? { ...draft, page: id, form }
      : { ...draft, form: draft.form === newest.page ? id : draft.form }
  keep(all().map(passed))
}

const aside = new WeakSet<Page>()
/** The form gives way to a page that opens in its place; whoever comes back to it goes on with what he wrote. */
export const layAside = (page: Page) => void aside.add(page)

// A form that is left ends with its draft, also one that was not built again after a reload. What was sent stays until
// somebody has heard of it.
watch(livePages, (_, before) => {
  const left = before.filter((page) => !aside.has(page) && !isOpen({ page: page.id })).map(({ id }) => id)
  forget((draft) => left.includes(draft.form ?? draft.page) && !isOpen(draft) && !isUnheard(draft))
})

/** A form on an open page. */
export interface OpenForm {
  page: Page
  /** The popup that it is part of; empty on the page itself. */
  popup: string
  name: string
  /** Of a popup's own form. */
  isSeen?: (() => boolean) | undefined
  store: () => void
  fields: () => Fields
  fill: (fields: Fields) => void
  given: Fields
  /** The form without the user: what it was given, and what the app has found out. */
  settled: Fields
  /** What the app has found out since it was sent. */
  late?: Fields | undefined
}
export const openForms = shallowReactive(new Set<OpenForm>())
export const formsOn = (page: Page) => [...openForms].filter((form) => form.page === page)
/** The user is at a form, also one that he has not written into yet, or waits for its answer. */
export const isWriting = (page: Page) =>
  Boolean(page.hold) || formsOn(page).some(({ isSeen }) => !isSeen || isSeen())
const formsIn = (page: Page, popup: string) => formsOn(page).filter((form) => form.popup === popup)

export const isAlike = (one: Fields, other: Fields) =>
  !Object.keys({ ...differing(one, other), ...differing(other, one) }).length

/** Whether a form was sent, and says just that: it is to be said again then, and not to be found out anew. */
function isFormAsSent({ page, popup, name, fields }: OpenForm) {
  const said = draftOf(page, popup)?.sending?.said?.[name]
  return said !== undefined && isAlike(fields(), said)
}
export const isAsSent = (page: Page, popup = '') => {
  const forms = formsIn(page, popup)
  return forms.length > 0 && forms.every(isFormAsSent)
}

/** A list or a place can take in more beside what the user has said. */
const isSingle = (text = '') => !/^[[{]/.test(text)

/**
 * Fills in what the app finds out by itself. A text that the user has written, and whatever he has emptied, stays; so
 * does all that was sent, until somebody has heard of it. What he has asked for himself, such as the address of the place
 * that he has chosen, replaces what stands there, and is his word where that was. What a number has told replaces it too,
 * and is the app's from then on.
 */
export function fillIn(page: Page, run: () => void, { isAsked = false, isTold = false } = {}) {
  const before = formsOn(page).map((form) => ({ form, fields: form.fields(), isSent: isFormAsSent(form) }))
  run()
  for (const { form, fields, isSent } of before) {
    const found = differing(form.fields(), fields)
    const names = Object.keys(found)
    const isTyped = (name: string) => fields[name] !== form.settled[name]
    const stays = names.filter(
      (name) => isSent || (!isAsked && !isTold && isTyped(name) && isSingle(fields[name])),
    )
    if (stays.length) form.fill(picked(fields, stays))
    if (isSent) form.late = { ...form.late, ...found }
    const news = names.filter((name) => !stays.includes(name) && (isTold || !isTyped(name)))
    form.settled = { ...form.settled, ...picked(found, news) }
  }
}

/** Milliseconds after which the place and the day that the app has found out for a form may be others. */
const BREAK = 600_000
let left = Date.now()
// Nobody has written into it yet: it begins anew. A chooser may still bring its picture, and without a signal it may not
// come back.
watch(foreground, (isSeen) => {
  const page = topPage()
  if (!isSeen) left = Date.now()
  else if (
    page &&
    Date.now() - left > BREAK &&
    formsOn(page).some(({ settled, given }) => !isAlike(settled, given)) &&
    !hasDraft(page) &&
    !page.hold &&
    !page.uploads.size &&
    !document.querySelector('body > [type=file]') &&
    navigator.onLine
  )
    renewForms(page)
})

/**
 * What is sent is the user's word as it stands, with all that the app has found out. Whoever has to send it again, since
 * the reply or the app was lost, sends the same, by which the backend knows it.
 */
export function freezeDraft(page: Page, popup = '', action?: string) {
  const forms = formsIn(page, popup)
  const { sending } = draftOf(page, popup) ?? {}
  if (sending) {
    const isAgain = isAsSent(page, popup) && sending.action === action
    const { tries = [], requests = [] } = sending
    const said = Object.fromEntries(forms.map((form) => [form.name, form.fields()]))
    const written = Object.assign(
      {},
      ...forms.map(({ fields, given }) => differing(fields(), given)),
    ) as Fields
    const next = {
      ...sending,
      mayBeStored: sending.mayBeStored || navigator.onLine !== false,
      action,
      said,
      tries: [...tries, written],
      requests: isAgain ? requests : [],
    }
    keepDraft(page, { sending: next }, popup)
  }
  forms.forEach(({ store }) => store())
}

/**
 * A form was heard of: what the app has found out meanwhile comes into what its user has not changed since. An `earlier`
 * try that nobody has heard of goes on waiting.
 */
export function endSending(page: Page, popup = '', earlier?: Sending) {
  const said = draftOf(page, popup)?.sending?.said ?? {}
  keepDraft(page, { sending: earlier }, popup)
  for (const form of formsIn(page, popup)) {
    const [fields, sent, { late = {} }] = [form.fields(), said[form.name] ?? {}, form]
    const untouched = Object.entries(late).filter(([name]) => fields[name] === sent[name])
    form.late = undefined
    fillIn(page, () => form.fill(Object.fromEntries(untouched)))
    form.store()
  }
}

/** A draft ends, with all that goes on with it or waits for the same sending on pages that are closed. */
export function forgetDraft(page: Page, popup = '', key = draftOf(page, popup)?.sending?.key) {
  for (const form of formsIn(page, popup)) form.settled = form.fields()
  const own = draftOf(page, popup)
  const isPart = ({ form, sending }: Draft) => form === page.id || (sending && sending.key === key)
  forget((draft) => draft === own || (isPart(draft) && !isOpen(draft)))
}

/**
 * What was sent on such a page is done, as its record shows: nobody waits to hear of it any more. `about` is the record's
 * id, and whatever else tells what was sent from others of that page.
 */
export const endDrafts = (path: PagePath, ...about: string[]) =>
  forget((draft) => {
    const { path: own, query } = placeOf(draft.address)
    const isMeant = own === path && about.every((text) => Object.values(query).includes(idOf(text)))
    return isMeant && isUnheard(draft) && !isOnItsWay(draft)
  })

/** Builds the forms of a page anew, with what the user has written there. */
export function renewForms(page: Page) {
  formsOn(page).forEach(({ store }) => store())
  layAside(page)
  handDown(page, renewPage(page))
}
