import { reactive } from 'vue'
import { needed, type ReplyEnvelope } from '@/backend/envelope'
import { usePage, type Page } from '@/kit/pages'
import { fieldsOf, useDraft } from './drafts'
import { isNews } from './changes'

const corrections = new WeakMap<Page, () => Promise<boolean>>()

/** Whether somebody else has changed the record that the page's form began with. */
export const isOutdated = async (page: Page) => Boolean(await corrections.get(page)?.())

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
  const form = useDraft(reactive(begin(stored)) as Form)
  const sentOf = (record: NonNullable<Stored>) => fieldsOf({ ...kept(record), ...begin(record) })
  const begun = stored && sentOf(stored)
  async function hasChanged() {
    const newest = sentOf(await needed(read()))
    const written = fieldsOf(form)
    return Object.entries(newest).some(([name, text]) => isNews(text, begun![name]!, written[name]))
  }
  if (begun) corrections.set(usePage().page, hasChanged)
  return form
}
