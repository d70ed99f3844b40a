import { reactive } from 'vue'
import { needed, type ReplyEnvelope } from '@/backend/envelope'
import { showToast } from '@/kit/dialogs'
import { usePage, type Page } from '@/kit/pages'
import { fieldsOf, isNews } from './changes'
import { useDraft } from './drafts'
import type { Sending } from './sending'
import { isOwn, renewForms } from './written'

const corrections = new WeakMap<Page, (sending: Sending) => Promise<boolean>>()

/** Whether somebody else has changed the record that the page's form began with. */
export const isOutdated = async (page: Page, sending: Sending) =>
  Boolean(await corrections.get(page)?.(sending))

/** The form is there again, with the newest record and all that was typed. */
export function showNewest(page: Page) {
  showToast('您填写期间，这条信息已被其他人更新，请核对后再提交')
  renewForms(page)
}

/**
 * A form that `begin` fills with a stored record, or with nothing where there is none yet. The record is read once more
 * when the form is sent: where somebody else has changed it meanwhile, nothing goes out, and the form is there again
 * with the newest record and all that was typed. Nothing goes out either where it can't be read. `kept` is what else of
 * the record goes along as it was.
 */
export function useCorrection<Stored, Form extends object>(
  stored: Stored,
  begin: (stored: Stored) => Form,
  read: () => Promise<ReplyEnvelope<NonNullable<Stored>>>,
  kept: (stored: NonNullable<Stored>) => object = () => ({}),
): Form {
  const form = useDraft(reactive(begin(stored)) as Form, '', undefined, Boolean(stored))
  const sentOf = (record: NonNullable<Stored>) => fieldsOf({ ...kept(record), ...begin(record) })
  const begun = stored && sentOf(stored)
  const { page } = usePage()
  async function hasChanged(sending: Sending) {
    const newest = sentOf(await needed(read()))
    const written = fieldsOf(form)
    const news = Object.entries(newest).filter(([name, text]) => isNews(text, begun![name]!, written[name]))
    if (news.some(([name, text]) => !isOwn(page, name, text))) return true
    if (news.length) sending.renew()
    return false
  }
  if (begun) corrections.set(page, hasChanged)
  return form
}
