import { cleanup, fireEvent, render } from '@testing-library/vue'
import { afterAll, afterEach, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import App from '@/app/App.vue'
import '@/app/routes'
import { frame } from '@/app/tabs'
import { renewTokensBy } from '@/backend/session'
import { renewals } from '@/features/accounts'
import { dialogs } from '@/kit/dialogs'
import { parseAddress, resumePages, startPages, topPage, type PageAddress } from '@/kit/pages'
import { providePage } from '@/kit/pages/page'
import { historySettled } from '@/kit/pages/stack'
import { closeSplash } from '@/kit/splash'
import { storage, type StorageKey } from '@/kit/storage'
import { keyOf, type OperationRow } from '@sandbox/machinery/play'
import { createSandbox } from '@sandbox/machinery/sandbox'
import { sessionOf } from '@sandbox/machinery/session'
import { userByRole, type User } from '@sandbox/prefecture/users'
import type { Trouble, World } from '@sandbox/machinery/world'

renewTokensBy(renewals)

/** As much of an upload as the app needs, over whatever answers `fetch`. */
class Upload {
  status = 0
  responseText = ''
  upload: { onprogress?: (event: { loaded: number; total: number }) => void } = {}
  onload = () => {}
  onerror = () => {}
  onabort = () => {}
  onloadend = () => {}
  private url = ''
  private headers: Record<string, string> = {}
  open(_method: string, url: string) {
    this.url = url
  }
  setRequestHeader(name: string, value: string) {
    this.headers[name] = value
  }
  abort() {
    this.onabort()
  }
  send(body: FormData) {
    fetch(this.url, { method: 'POST', headers: this.headers, body })
      .then(async (reply) => {
        this.upload.onprogress?.({ loaded: 1, total: 1 })
        this.status = reply.status
        this.responseText = await reply.text()
        this.onload()
      })
      .catch(() => this.onerror())
      .finally(() => this.onloadend())
  }
}

/** Puts a world behind every request of the test, by default one of its own. */
export function startWorld(given?: World) {
  const { world, answer } = createSandbox(given)
  vi.stubGlobal('fetch', (url: string, options?: RequestInit) =>
    answer(new Request(new URL(url, 'http://sandbox'), options)),
  )
  vi.stubGlobal('XMLHttpRequest', Upload)
  // Every file but a broken one is a picture that cannot be made smaller.
  vi.stubGlobal('createImageBitmap', async ({ name }: File) => {
    if (name.startsWith('broken')) throw new Error('no picture')
    return { width: 1, height: 1, close() {} }
  })
  // Messaging that no test asks for waits for a line that never opens, and so never tries again.
  vi.stubGlobal(
    'WebSocket',
    class {
      close() {}
    },
  )
  return world
}

/** Signs a user in, by the role he acts in. */
export function signIn(world: World, who: User | string) {
  const user = typeof who === 'string' ? userByRole(world, who) : who
  for (const [key, value] of Object.entries(sessionOf(world, user)))
    storage.set(key as StorageKey, value as never)
  return user
}

/** Opens the whole app on a page with what the phone holds; what the page is given comes as from another one. */
export function startApp(at: PageAddress) {
  history.replaceState(null, '', '#')
  startPages()
  const [home] = frame.tabs
  const place = parseAddress(at)
  resumePages(frame.tabs.some((tab) => tab === place.path) ? [place] : [{ path: home!, query: {} }, place])
  closeSplash()
  return render(App)
}

/** The phone closes the app and opens it again: only what it has stored is left. */
export async function reloadApp() {
  await historySettled()
  cleanup()
  startPages()
  return render(App)
}

/** Opens the whole app on a page, as a user or the first of the given role, over a fresh world. */
export function openApp(
  at: PageAddress,
  who: User | string = 'xiangjizongzhizhongxin_06',
  world = startWorld(),
) {
  const user = signIn(world, who)
  return { world, user, ...startApp(at) }
}

/**
 * Hands a record from person to person in one test: `await as(world, 'wg_02').open('/path')`.
 * Whoever had the app open before has left it.
 */
export const as = (world: World, who: User | string) => ({
  open(at: PageAddress) {
    closeApp()
    storage.clear(() => false)
    return openApp(at, who, startWorld(world))
  },
})

/** Runs a composable on the page on top and hands out what it returns. */
export function onPage<Result>(setup: () => Result) {
  let result!: Result
  const inner = defineComponent({ setup: () => ((result = setup()), () => null) })
  const { unmount } = render(defineComponent({ setup: () => (providePage(topPage()!), () => h(inner)) }))
  return { result, unmount }
}

/** What the sandbox does with the next call of an operation. */
export function trouble(world: World, { row }: { row: OperationRow }, next: Trouble) {
  const key = keyOf(row)
  world.troubles.set(key, [...(world.troubles.get(key) ?? []), next])
}

/** What was sent to an operation, call by call. */
export const sentTo = (world: World, { row }: { row: OperationRow }) =>
  world.calls.filter(({ key }) => key === keyOf(row)).map(({ args }) => args)

/** Scrolls the visible page to its end. */
export function reachBottom() {
  const pages = [...document.querySelectorAll<HTMLElement>('.page')]
  return fireEvent.scroll(pages.find((page) => page.style.display !== 'none')!.querySelector('.page-body')!)
}

function closeApp() {
  cleanup()
  vi.unstubAllGlobals()
  history.replaceState(null, '', '#')
  Object.assign(dialogs, { toast: '', modals: [], sheet: undefined, banner: '' })
}
afterEach(closeApp)
// A way back that is still under way would miss the browser that ends with the file.
afterAll(historySettled)
