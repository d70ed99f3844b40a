import {
  inject,
  nextTick,
  onActivated,
  onDeactivated,
  onMounted,
  onScopeDispose,
  provide,
  watch,
  type InjectionKey,
  type Ref,
} from 'vue'
import { showToast } from '../dialogs'
import { until } from '../until'
import { coverPages, isCovered, stack, topPage, type Page } from './stack'

const pageKey: InjectionKey<Page> = Symbol('page')
export const providePage = (page: Page) => provide(pageKey, page)

/** Lays a mask over a page until the returned function is called; without a text nobody sees it. */
export function maskPage(page: Page, text = '加载中...') {
  const mask = { text }
  page.masks = [...page.masks, mask]
  return () => {
    page.masks = page.masks.filter((open) => open !== mask)
  }
}

/** Where the popups of a page are drawn: whatever covers the page covers them. */
export const popupsOf = (page: Page) => `#popups-${page.id}`

/** The page that the calling component stands on. */
export function usePage() {
  const page = inject(pageKey, undefined)
  if (!page) throw new Error('usePage() belongs into the setup of a page or of a component on a page')

  return {
    /** The text of the title bar. */
    setTitle(text: string | undefined) {
      if (text) page.title = text
    },
    setTitleButton(button: Page['titleButton']) {
      page.titleButton = button
    },
    isShown: () => page.shown,

    /** Lays a mask over the page until the returned function is called. */
    loading: (text?: string) => maskPage(page, text),

    /** Shows a toast; it ends the masks of this page and of no other, unless a form is on its way there. */
    toast(text: string, duration?: number) {
      if (!page.hold) page.masks = []
      showToast(text, duration)
    },

    /** Makes an upload known, so that a submit waits for it. */
    track<Result>(upload: Promise<Result>) {
      page.uploads.add(upload)
      const done = () => void page.uploads.delete(upload)
      upload.then(done, done)
      return upload
    },
    /** Waits for the uploads; false as soon as one of them fails. */
    async uploadsSettled() {
      try {
        while (page.uploads.size) await Promise.all(page.uploads)
        return true
      } catch {
        return false
      }
    },
    hasUploads: () => page.uploads.size > 0,
    hasFailures: () => [...page.failures].some((hasFailed) => hasFailed()),
    retryUploads: () => page.retries.forEach((retry) => retry()),

    page,
    popups: popupsOf(page),
  }
}

/** Runs on every show of the page, the first one included. */
export function onShow(run: () => unknown) {
  const { page } = usePage()
  let mounted = false
  onMounted(() => {
    mounted = true
    if (page.shown) run()
  })
  watch(
    () => page.shown,
    (shown) => void (shown && mounted && run()),
  )
}

/** Runs when the phone finds a signal again while its user sees the page: after a pause he is often back before it. */
export function onSignal(run: () => unknown) {
  const { page } = usePage()
  const hear = () => void (page.shown && run())
  addEventListener('online', hear)
  onScopeDispose(() => removeEventListener('online', hear))
}

/** Runs whenever the page is covered or left, or the app goes to the background. */
export function onHide(run: () => unknown) {
  const { page } = usePage()
  watch(
    () => page.shown,
    (shown) => void (shown || run()),
    { flush: 'sync' },
  )
}

/** A handler counts while its component is there, in a tab that is kept alive only while that is shown. */
function listen<Handler>(handlers: Set<Handler>, handler: Handler) {
  const leave = () => void handlers.delete(handler)
  handlers.add(handler)
  onActivated(() => void handlers.add(handler))
  onDeactivated(leave)
  onScopeDispose(leave)
}

const onHook = (name: keyof Page['hooks'], run: () => unknown) => listen(usePage().page.hooks[name], run)

export const onReachBottom = (run: () => unknown) => onHook('reachBottom', run)
export const onTitleButton = (run: () => unknown) => onHook('titleButton', run)
/** Turns the pull-down gesture on; it ends when the returned promise does. */
export const onPullDown = (run: () => Promise<unknown>) => onHook('pullDown', run)

/** Sees a back press first; answering true keeps the page open. */
export const onBackPress = (handles: () => boolean) => listen(usePage().page.backHandlers, handles)

/** A back press closes an open popup instead of leaving the page. */
export function closeOnBack(open: Ref<boolean>) {
  const { backHandlers } = usePage().page
  function close() {
    const wasOpen = open.value
    open.value = false
    return wasOpen
  }
  onBackPress(close)
  watch(
    open,
    (isOpen, _, closed) => {
      if (!isOpen) return
      // It lies over whatever has begun to listen since the page was built.
      if (backHandlers.delete(close)) backHandlers.add(close)
      closed(coverPages())
    },
    { immediate: true, flush: 'sync' },
  )
}

/**
 * How a list or its tabs stand, for whoever comes back to them after the phone has closed the app in the background, or
 * his session has ended: `read` tells it as the page is left, and the answer is what it told then.
 */
export function outlast<Value>(page: Page, name: string, read: () => Value) {
  const readers = page.standing.get(name) ?? new Set()
  page.standing.set(name, readers)
  listen(readers, read)
  const left = page.left[name]
  // A tab that is there again may put the list that this belongs to in the place of the one that asks first.
  void nextTick(() => delete page.left[name])
  return left === undefined ? undefined : (JSON.parse(left) as Value)
}

/** Repeats while the page is shown; `covered: true` goes on below other pages and in the background. */
export function useInterval(run: () => unknown, period: number, { covered = false } = {}) {
  const { page } = usePage()
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(timer)
  watch(
    () => covered || page.shown,
    (running) => {
      stop()
      if (running) timer = setInterval(run, period)
    },
    { immediate: true },
  )
  onScopeDispose(stop)
}

export const isOnTop = (page: Page) => topPage() === page

/** The page that the given one was opened from. */
export const pageBelow = (page: Page) => stack.pages[stack.pages.indexOf(page) - 1]

/** Waits until the user is on the page again: true at once where he is, false as soon as he has left it. */
export async function isBackOn(page: Page) {
  await until(() => !isCovered(page))
  return isOnTop(page)
}
