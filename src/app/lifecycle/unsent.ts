import { currentPost } from '@/backend/session'
import { notice } from '@/kit/dialogs'
import { idle } from '@/kit/idle'
import { defineLifecycle } from '@/kit/lifecycle'
import { stack } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { until } from '@/kit/until'
import type { Draft } from '@/ui/keptDrafts'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** The `sentAt` of the newest draft of which its user was told that nobody has heard of it. */
    unsentTold: number
  }
}

/**
 * Whoever puts his phone away right after his tap takes his form for sent, also where the phone has closed the app before
 * that. It would tell him only when he opens it for the next one.
 */
async function tellUnsent() {
  if (!storage.get('written')?.some(({ sending }) => sending)) return
  await idle()
  const { closedUnheard, stateOf } = await import('@/ui/keptDrafts')
  const told = storage.get('unsentTold') ?? 0
  // In another post he would send it once more, as somebody else.
  const isNews = ({ sentAt = 0, sentAs, title }: Draft) => title && sentAt > told && sentAs === currentPost()
  const closed = closedUnheard().filter(isNews)
  if (!closed.length) return
  // It would cover a call or another form, and whoever has no session can't open his own.
  await until(() => stack.pages.length === 1 && !stack.pages[0]!.route?.endsSession)
  // A form that he has opened meanwhile has asked him itself.
  const news = closedUnheard()
    .filter(isNews)
    .filter(({ page }) => closed.some((draft) => draft.page === page))
  if (!news.length) return
  storage.set('unsentTold', Math.max(...news.map(({ sentAt }) => sentAt!)))
  const names = [...new Set(news.map(({ title }) => `“${title}”`))].join('、')
  await notice(`上次填写的${names}${stateOf(news)}，请打开该页面继续`)
}

export default defineLifecycle({ launch: [tellUnsent] })
