import { onScopeDispose, watch } from 'vue'
import { formatAddress, usePage, type Page } from '@/kit/pages'
import { storage } from '@/kit/storage'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** What was typed into forms that are still open, by their addresses. */
    drafts: Record<string, { time: number; form: object }>
  }
}

const DAY = 86_400_000

const keep = (address: string, form: object | undefined) =>
  storage.set('drafts', {
    ...Object.fromEntries(
      Object.entries(storage.get('drafts') ?? {}).filter(
        ([other, { time }]) => other !== address && Date.now() - time < DAY,
      ),
    ),
    ...(form && { [address]: { time: Date.now(), form } }),
  })

export const draftOf = (page: Page) => storage.get('drafts')?.[formatAddress(page)]?.form
/** What was sent is no draft any more. */
export const forgetDraft = (page: Page) => void (draftOf(page) && keep(formatAddress(page), undefined))

const aside = new WeakSet<Page>()
/** The form gives way to a page that opens in its place; whoever comes back to it goes on with what he wrote. */
export const layAside = (page: Page) => void aside.add(page)

/**
 * What is typed into a form outlasts a reload, and the phone closing the app for its camera.
 * It is gone once the form is sent or left; one that is refused after that opens again with it.
 * `const form = useDraft(reactive({ title: '' }))`
 */
export function useDraft<Form extends object>(form: Form): Form {
  const { page } = usePage()
  const address = formatAddress(page)
  Object.assign(form, draftOf(page))
  watch(form, () => keep(address, form), { deep: true })
  onScopeDispose(() => page.sending || aside.has(page) || forgetDraft(page))
  return form
}
