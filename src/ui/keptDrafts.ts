import { watch } from 'vue'
import { DAY, type Sending } from '@/backend/sendings'
import {
  formatAddress,
  livePages,
  pageBelow,
  parseAddress,
  unpacked,
  type Page,
  type PagePath,
} from '@/kit/pages'
import { openInOtherWindows } from '@/kit/pages/windows'
import { storage } from '@/kit/storage'
import { differing, isSame, type Fields } from './changes'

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
  /** The page of the form that this one goes on with: see `keepForForm`. */
  form?: number | undefined
  /** It goes on with a record, and nobody is asked about so little. */
  isLittle?: boolean
  /** Empty for the page itself. */
  popup: string
  /** When it was last written into. */
  time: number
  address: string
  /** What its user knows the page by; an earlier release kept none. */
  title?: string
  /** By the names of its forms. */
  texts: Record<string, Text>
  /** It was sent, and nobody has heard of it again: it may be stored, or not. */
  sending?: Sending | undefined
  /** The last tap on its button; an earlier release kept none. */
  sentAt?: number
  /** The post in which its user acted then. */
  sentAs?: string | undefined
}

declare module '@/kit/storage' {
  interface StorageKeys {
    written: Draft[]
  }
}

const all = () => storage.get('written') ?? []
/** What the app has found out is no text by itself: it is kept as long as one stands beside it. */
export const hasText = ({ texts }: Draft) =>
  Object.values(texts).some(({ typed }) => Object.keys(typed).length > 0)
const isRecent = ({ time }: Draft) => Date.now() - time < DAY
const isOpen = ({ page }: Pick<Draft, 'page'>) =>
  openInOtherWindows.has(page) || livePages.value.some(({ id }) => id === page)
/** Its user waits for the answer, and gets his words back where somebody else was faster. */
const isOnItsWay = (draft: Draft) => livePages.value.some(({ id, sending }) => id === draft.page && sending)
/** It waits for its user, who has left it before anybody had heard of it. */
export const isUnheard = (draft: Draft) => Boolean(draft.sending) && hasText(draft)
/** What its user reads then: where nothing had gone out yet, he needn't look for a record. */
export const stateOf = (unheard: Draft[]) =>
  unheard.some(({ sending }) => sending?.tries) ? '没能确认是否已提交' : '还没有提交'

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
/** What was closed before anybody had heard of it; what goes on with a form waits there. */
export const closedUnheard = () => all().filter((draft) => isUnheard(draft) && !isOpen(draft) && !draft.form)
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
export const keepForForm = (page: Page) => void forms.set(page, pageBelow(page)!.id)

/** What goes on with a form goes on with the page that has taken its place. */
export const handDown = (form: Page, { id }: Page) =>
  keep(all().map((draft) => (draft.form === form.id ? { ...draft, form: id } : draft)))

export function keepDraft(
  page: Page,
  change: Partial<Pick<Draft, 'texts' | 'sending' | 'sentAt' | 'sentAs' | 'isLittle'>>,
  popup = '',
) {
  const known = draftOf(page, popup)
  const place = {
    page: page.id,
    form: forms.get(page),
    popup,
    time: Date.now(),
    address: addressOf(page),
    title: page.title,
  }
  const draft = { texts: {}, ...known, ...place, ...change }
  keep([...all().filter((other) => other !== known), draft])
}

function forget(isOver: (draft: Draft) => boolean | undefined) {
  if (all().some(isOver)) keep(all().filter((draft) => !isOver(draft)))
}

/** What was laid aside at a page's address, or closed with the app, the newest first. */
export function waitingFor(page: Page) {
  const form = forms.get(page)
  const isOfForm = (draft: Draft) => draft.form === form && parseAddress(draft.address).path === page.path
  return all()
    .filter((draft) => hasText(draft) && !isOpen(draft))
    .filter((draft) => isSamePlace(draft.address, addressOf(page)) || (form && isOfForm(draft)))
    .sort((one, other) => other.time - one.time)
}

/** What was written on one page becomes that of another, with what goes on with it. */
const pass = (from: number, id: number, form?: number) =>
  keep(
    all().map((draft) =>
      draft.page === from
        ? { ...draft, page: id, form }
        : { ...draft, form: draft.form === from ? id : draft.form },
    ),
  )

const renewed = new WeakSet<Page>()
/** A page that is built anew goes on with what was written there, and with nothing else that waits for it. */
export function renewDrafts(page: Page, anew: Page) {
  pass(page.id, anew.id, forms.get(page))
  renewed.add(anew)
}

/** A page that is opened takes over what was written last of all that waits for it. */
export function adoptDraft(page: Page) {
  const [newest] = renewed.has(page) || draftsOn(page).length ? [] : waitingFor(page)
  if (newest) pass(newest.page, page.id, forms.get(page))
}

/** What was written on a page waits for another one, by an id that no page ever has. */
export const setAside = (page: Page) => pass(page.id, -page.id)

/**
 * Whether a page goes on with the form below it, or is about a record whose id its address names; `grid=true` is none. What a
 * picker stores, such as one party after the other, is a record of its own.
 */
export const belongsElsewhere = (page: Page) =>
  forms.has(page) ||
  Object.entries(page.query).some(([name, text]) => (/^id$|I[dD]$/.test(name) ? text : idOf(text) !== text))

const aside = new WeakSet<Page>()
/** The form gives way to a page that opens in its place; whoever comes back to it goes on with what he wrote. */
export const layAside = (page: Page) => void aside.add(page)

// A form that is left ends with its draft, also one that was not built again after a reload. What was sent stays until
// somebody has heard of it.
watch(livePages, (_, before) => {
  const left = before.filter((page) => !aside.has(page) && !isOpen({ page: page.id })).map(({ id }) => id)
  forget((draft) => left.includes(draft.form ?? draft.page) && !isOpen(draft) && !isUnheard(draft))
})

/** A draft ends, with all that goes on with it or waits for the same sending on pages that are closed. */
export function dropDraft(page: Page, popup = '', key = draftOf(page, popup)?.sending?.key) {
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
