import { DAY, type Sending } from '@/backend/sendings'
import { formatAddress, livePages, type Page } from '@/kit/pages'
import { storage } from '@/kit/storage'

/** The fields of a form, each as a text, so that they can be compared and copied. */
export type Fields = Record<string, string>

/** What was written into a form. */
export interface Text {
  /** What the user has changed, and what stood there before. */
  typed: Fields
  before: Fields
  /** What the app has found out by itself, such as the phone's place. */
  found: Fields
}

/** What goes out together: what was written on a page, or into one of its popups. */
export interface Draft {
  /** Its id; the page may be gone. */
  page: number
  /** Empty for the page itself. */
  popup: string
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
/** It waits for its user, who has left it before anybody had heard of it. */
export const isUnheard = (draft: Draft) => Boolean(draft.sending) && hasText(draft)

export const draftsOn = ({ id }: Page) => all().filter(({ page }) => page === id)
export const draftOf = (page: Page, popup = '') => draftsOn(page).find((draft) => draft.popup === popup)
export const sendingOf = (page: Page, popup?: string) => draftOf(page, popup)?.sending

/** Whether the page has sent what it holds, and not heard of it. */
export const isOut = (page: Page) => draftsOn(page).some(({ sending }) => sending?.tries)

export const hasDraft = (page: Page) => draftsOn(page).some(hasText)
/** Whether a text is gone once the user leaves. */
export const losesDraft = (page: Page) => draftsOn(page).some((draft) => hasText(draft) && !draft.sending)
export const hasUnheard = () => all().some(isUnheard)
/** Whether some form still holds a text, such as the id of a file. */
export const isInDraft = (text: string) => JSON.stringify(all()).includes(text)

/** Changes the drafts, without those that nobody has come back to. */
function keep(change: (drafts: Draft[]) => unknown) {
  const drafts = JSON.parse(JSON.stringify(all())) as Draft[]
  change(drafts)
  const isWanted = (draft: Draft) =>
    Date.now() - draft.time < DAY ? hasText(draft) || draft.sending : isUnheard(draft)
  storage.set('written', drafts.filter(isWanted))
}

/** A form may be called otherwise where it is opened from elsewhere. */
const addressOf = ({ path, query: { pageTitle: _, ...query } }: Page) => formatAddress({ path, query })

export const keepDraft = (page: Page, popup: string, change: (draft: Draft) => unknown) =>
  keep((drafts) => {
    const known = drafts.find((draft) => draft.page === page.id && draft.popup === popup)
    const draft = known ?? { page: page.id, popup, time: 0, address: '', texts: {} }
    if (!known) drafts.push(draft)
    Object.assign(draft, { time: Date.now(), address: addressOf(page) })
    change(draft)
  })
export const keepSending = (page: Page, sending?: Sending, popup = '') =>
  keepDraft(page, popup, (draft) => (draft.sending = sending))

/** Pages may wait together to hear of a sending; those that are `open` may still have to. */
export const forgetSending = ({ key }: Pick<Sending, 'key'>, open: Page[] = []) =>
  keep((drafts) => {
    for (const draft of drafts)
      if (draft.sending?.key === key && open.every(({ id }) => id !== draft.page))
        Object.assign(draft, { texts: {}, sending: undefined })
  })

/** A page goes on with what was written on one that is gone. What the app had found out by itself it looks for again. */
export const inherit = (page: Page, from: number) =>
  keep((drafts) => {
    for (const draft of drafts.filter(({ page }) => page === from)) {
      draft.page = page.id
      for (const text of Object.values(draft.texts)) text.found = {}
    }
  })

/** A page that is opened goes on with what was last laid aside at its address, or closed with the app. */
export function resume(page: Page) {
  const isOpen = (draft: Draft) => livePages.value.some(({ id }) => id === draft.page)
  const [newest] = all()
    .filter((draft) => hasText(draft) && draft.address === addressOf(page) && !isOpen(draft))
    .sort((one, other) => other.time - one.time)
  if (newest) inherit(page, newest.page)
}
