import { watch } from 'vue'
import { livePages, type Page } from '@/kit/pages'
import { isSame } from './changes'
import {
  draftOf,
  draftsOn,
  forgetSending,
  isUnheard,
  keepDraft,
  keepSending,
  sendingOf,
  type Fields,
} from './written'

export const fieldsOf = (form: object): Fields =>
  Object.fromEntries(Object.entries(form).map(([name, value]) => [name, JSON.stringify(value) ?? '']))
export const valueOf = (text: string): unknown => (text ? JSON.parse(text) : undefined)
export const fill = (form: object, fields: Fields) =>
  Object.assign(form, Object.fromEntries(Object.entries(fields).map(([name, text]) => [name, valueOf(text)])))
export const differing = (fields: Fields, from: Fields): Fields =>
  Object.fromEntries(Object.entries(fields).filter(([name, text]) => text !== from[name]))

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
  given: Fields
  /** The form without the user: what it was given, what the app has found out, what has been sent. */
  settled: Fields
}
export const openForms = new Set<OpenForm>()
export const formsOn = (page: Page) => [...openForms].filter((form) => form.page === page)
export const formsIn = (page: Page, popup: string) => formsOn(page).filter((form) => form.popup === popup)
/** The popup that the user writes in. */
export const popupOn = (page: Page) => formsOn(page).find(({ isSeen }) => isSeen?.())?.popup ?? ''

function forget(page: Page, popup: string) {
  for (const form of formsIn(page, popup)) form.settled = form.fields()
  if (draftOf(page, popup))
    keepDraft(page, popup, (draft) => Object.assign(draft, { texts: {}, sending: undefined }))
}
/** A draft ends, with all that waits for the same sending on pages that are closed. */
export function forgetDraft(page: Page, popup: string, key = sendingOf(page, popup)?.key) {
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

const LONG = 20
const HAN = /\p{Script=Han}/u
/** What somebody would not like to write once more, also without its commas. An id has no Chinese letters. */
export const longTexts = (page: Page, popup: string) =>
  Object.values(draftOf(page, popup)?.texts ?? {})
    .flatMap(({ typed }) => Object.values(typed).map(valueOf))
    .filter((value): value is string => typeof value === 'string' && value.length >= LONG && HAN.test(value))

const aside = new WeakSet<Page>()
/** The form gives way to a page that opens in its place; whoever comes back to it goes on with what he wrote. */
export const layAside = (page: Page) => void aside.add(page)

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
