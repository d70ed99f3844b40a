import { reactive, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { needed, type ReplyEnvelope } from '@/backend/envelope'
import { showOutcome } from '@/kit/dialogs'
import { usePage, type Page } from '@/kit/pages'
import { fieldsOf, isNews, type Fields } from './changes'
import { useDraft } from './drafts'
import type { Submission } from './submission'
import { isOwn } from './keptDrafts'
import { formsOn, renewForms } from './openForms'

const corrections = new WeakMap<Page, (submission: Submission) => Promise<boolean>>()

/** Whether the page's form corrects a stored record: sent twice, it makes no second one. */
export const isCorrecting = (page: Page) => corrections.has(page)

/** Whether somebody else has changed the record that the page's form began with. */
export const isOutdated = async (page: Page, submission: Submission) =>
  Boolean(await corrections.get(page)?.(submission))

/** The form is there again, with the newest record and all that was typed. */
export function showNewest(page: Page) {
  showOutcome('您填写期间，这条信息已被其他人更新，请核对后再提交')
  renewForms(page)
}

/**
 * A form that `begin` fills with a stored record, or with nothing where there is none yet. The record is read once more
 * when the form is sent: where somebody else has changed it meanwhile, nothing goes out, and the form is there again
 * with the newest record and all that was typed. Nothing goes out either where it can't be read. `kept` is what else of
 * the record goes along as it was. A record that may come late, in whole or in part, is given as a ref or a getter.
 */
export function useCorrection<Stored, Form extends object>(
  stored: MaybeRefOrGetter<Stored>,
  begin: (stored: Stored) => Form,
  read: () => Promise<ReplyEnvelope<NonNullable<Stored>>>,
  kept: (stored: NonNullable<Stored>) => object = () => ({}),
): Form {
  const first = toValue(stored)
  const form = useDraft(reactive(begin(first)) as Form, '', undefined, Boolean(first))
  const sentOf = (record: NonNullable<Stored>) => fieldsOf({ ...kept(record), ...begin(record) })
  let begun: Fields
  const { page } = usePage()
  /** What the draft takes for the record. */
  const { given } = formsOn(page).at(-1)!
  async function hasChanged(submission: Submission) {
    const newest = sentOf(await needed(read()))
    const written = fieldsOf(form)
    const news = Object.entries(newest).filter(([name, text]) => isNews(text, begun[name]!, written[name]))
    if (news.some(([name, text]) => !isOwn(page, name, text))) return true
    if (news.length) submission.renew()
    return false
  }
  function start(record: Stored) {
    if (!record) return
    begun = sentOf(record)
    // What comes late has stood there before the user's own words.
    for (const name of Object.keys(given)) given[name] ||= begun[name]!
    corrections.set(page, hasChanged)
  }
  watch(() => toValue(stored), start, { immediate: true })
  return form
}
