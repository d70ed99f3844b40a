import { watch } from 'vue'
import { modal } from '@/kit/dialogs'
import {
  goBack,
  livePages,
  openPage,
  pageBelow,
  refuseLink,
  stack,
  type Page,
  type PagePath,
} from '@/kit/pages'
import { isLong, valueOf } from './changes'
import { isIdCard } from './checks'
import { changedIn, keepForForm, draftsOn, keepDraft, losesDraft, lostWith, type Text } from './keptDrafts'
import { isWriting } from './openForms'

/** The ids of the attachments and signatures in the fields of a page, also of those on their way. */
const attachments = new WeakMap<Page, Set<() => string[]>>()

/** Makes the attachments or the signature of a field known, until the returned function is called. */
export function holdAttachments(page: Page, ids: () => string[]) {
  const fields = attachments.get(page) ?? new Set()
  attachments.set(page, fields.add(ids))
  return () => fields.delete(ids)
}

/** A text, or those in the items of a list. */
const textsIn = (value: unknown): unknown[] =>
  Array.isArray(value) ? value.flatMap((item: object | null) => Object.values(item ?? {})) : [value]

/** An identity number takes as long as a sentence, and has to be asked for again. */
const isWork = (value: unknown) => isLong(value) || (typeof value === 'string' && isIdCard(value))

/** Whether somebody has put several people or rows into a list. */
function hasRows(typed: string, { before, found }: Text, name: string) {
  const value = valueOf(typed)
  const isNew = (item: unknown) =>
    typeof item === 'object' &&
    ![before[name], found[name]].some((text) => text?.includes(JSON.stringify(item)))
  return Array.isArray(value) && value.filter(isNew).length > 1
}

/** Whether somebody has filled in most of a form, be it with short words, counts and choices alone. */
const MANY = 6
function hasMany(text: Text) {
  const own = Object.entries(changedIn(text)).filter(([name, typed]) => typed !== text.found[name])
  // What is chosen with one tap brings its id, its name and its code.
  return new Set(own.map(([name]) => name.replace(/(Id|Name|Code|Desc)$/, ''))).size >= MANY
}

/** What goes on with a form or a record, and is asked about as its page is left. */
const goingOnWith = (page: Page) => lostWith(page).filter(({ form, isLittle }) => form && !isLittle)

/**
 * Whether something would be gone that nobody would like to make once more: a long text, an identity number, several people
 * or rows, many fields, a photo, a film, a voice note, a signature, or what goes on with the form.
 */
function losesWork(page: Page) {
  const files = [...(attachments.get(page) ?? [])].flatMap((ids) => ids())
  if (goingOnWith(page).length) return true
  return lostWith(page)
    .flatMap(({ texts }) => Object.values(texts))
    .some(
      (text) =>
        hasMany(text) ||
        Object.entries(changedIn(text)).some(
          ([name, typed]) =>
            textsIn(valueOf(typed)).some(
              (one) => isWork(one) && !text.before[name]?.includes(JSON.stringify(one)),
            ) ||
            hasRows(typed, text, name) ||
            files.some((id) => typed.includes(id) && !text.before[name]?.includes(id)),
        ),
    )
}

const steps = new WeakSet<Page>()
/**
 * The page takes a step of the record below it. Whoever goes back there to read once more finds his words again when he
 * returns, and is asked about them as he leaves the record.
 */
export function keepForRecord(page: Page) {
  // Below a link lies whatever was open, such as a form with a question of its own.
  if (!page.isLinked) steps.add(page)
  refuseLink(page)
}

/**
 * Whether what was written about a record is kept with it; a file on its way ends with its form. A tab below is no record, and
 * stays open for ever.
 */
function keepsForRecord(page: Page, asks: boolean) {
  const record = pageBelow(page)
  if (!record || stack.tabs.includes(record) || !steps.has(page) || page.uploads.size) return false
  keepForForm(page)
  for (const { popup } of draftsOn(page)) keepDraft(page, { isLittle: !asks }, popup)
  askBeforeLeaving(record)
  return true
}

const UNSENT = { content: '您填写的内容还没有提交，返回后将不再保留', confirm: '继续填写' }
/**
 * Whoever goes back from a form says first that he can do without his work. People leave forms all day: for less nobody is
 * asked, unless the form itself tells what it `loses`.
 */
export function askBeforeLeaving(page: Page, loses = losesWork, question = UNSENT) {
  async function leave() {
    // As below a form, 返回 stands on the left: whoever taps the right-hand button unread loses nothing.
    const goesOn = await modal({ ...question, cancel: '返回' })
    if (goesOn === false) return goBack()
    // A record has nothing to fill in: his words stand a page further on.
    const kept = goingOnWith(page).at(-1)
    if (goesOn && kept && !isWriting(page)) openPage(kept.address as PagePath)
  }
  page.leaving = () => {
    const asks = loses(page)
    if (keepsForRecord(page, asks)) return false
    if (asks) void leave()
    return asks
  }
}

// Phones close the app, and sessions end, while somebody reads a record once more.
watch(
  livePages,
  (pages, before = []) => {
    for (const page of pages) if (!before.includes(page) && losesDraft(page)) askBeforeLeaving(page)
  },
  { immediate: true },
)
