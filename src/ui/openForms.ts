import { shallowReactive, watch } from 'vue'
import type { Sending } from '@/backend/sendings'
import { foreground } from '@/kit/foreground'
import { renewPage, topPage, type Page } from '@/kit/pages'
import { differing, isAlike, picked, type Fields } from './changes'
import { draftOf, dropDraft, hasDraft, keepDraft, renewDrafts } from './keptDrafts'

// The forms on open pages: what stands in them, and who has put it there.

/** A form on an open page. */
export interface OpenForm {
  page: Page
  /** The popup that it is part of; empty on the page itself. */
  popup: string
  name: string
  /** Of a popup's own form. */
  isSeen?: (() => boolean) | undefined
  /** It is filled with a stored record. */
  corrects: boolean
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
/** The popup that the user writes in. */
export const seenPopup = (page: Page) => formsOn(page).find(({ isSeen }) => isSeen?.())?.popup ?? ''
export const formsIn = (page: Page, popup: string) => formsOn(page).filter((form) => form.popup === popup)

/**
 * Whether a form was sent, and says just that: it is to be said again then, and not to be found out anew. What never left
 * the phone takes in all that was found out since.
 */
function isFormAsSent({ page, popup, name, fields }: OpenForm) {
  const { said, mayBeStored } = draftOf(page, popup)?.sending ?? {}
  return Boolean(mayBeStored && said?.[name] && isAlike(fields(), said[name]))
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

/** A form is done: it is kept no longer, nor is what goes on with it. */
export function forgetDraft(page: Page, popup = '', key?: string) {
  for (const form of formsIn(page, popup)) form.settled = form.fields()
  dropDraft(page, popup, key)
}

/** Builds the forms of a page anew, with what the user has written there. */
export function renewForms(page: Page) {
  formsOn(page).forEach(({ store }) => store())
  renewDrafts(page, renewPage(page))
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
