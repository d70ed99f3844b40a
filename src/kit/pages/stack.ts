import { computed, ref, shallowReactive, watch } from 'vue'
import { keepFocus } from '../focus'
import { foreground } from '../foreground'
import {
  formatAddress,
  parseAddress,
  publicPlace,
  type PageAddress,
  type PagePath,
  type QueryArguments,
  type Place,
  type Query,
  type QueryValues,
} from './address'
import { currentUser, findRoute, isTab, routeOf, tabPaths, type PageRoute, type TitleButton } from './route'

type Handler = () => unknown

/** One live page: its address, what its title bar shows, and what it listens to. */
export interface Page {
  readonly id: number
  readonly path: string
  query: Query
  /** An address has led here, which anybody may have written. */
  readonly isLinked: boolean
  /** Missing as long as its row has not come. */
  route: PageRoute | undefined
  title: string
  titleButton: TitleButton | undefined
  /** The page's component exists from its first show on. */
  made: boolean
  /** The page is on top and the app in the foreground. */
  shown: boolean
  /** Texts of the masks that lie over the page. */
  masks: { text: string }[]
  /** A form of the page is on its way. */
  sending: boolean
  /** Keeps the user on the page meanwhile: nothing on it can be tapped, and this answers a back press. */
  hold: (() => unknown) | undefined
  readonly hooks: Record<'reachBottom' | 'titleButton' | 'pullDown', Set<Handler>>
  readonly backHandlers: Set<() => boolean>
  /** Sees a back press that nothing else has taken; answering true keeps the page open. */
  leaving: (() => boolean) | undefined
  /** Uploads under way; a submit waits for them. */
  readonly uploads: Set<Promise<unknown>>
  /** Tell whether something could not be stored; a submit is refused until the user has seen to it. */
  readonly failures: Set<() => boolean>
  /** Try again what a backend in trouble has not taken; a submit does so before it goes out. */
  readonly retries: Set<() => void>
  /** The page below waits for what is chosen here. */
  isPicker: boolean
  /** What pickers have answered while the page was not there, as texts by who asked. */
  answers: Record<string, string>
  /** How its lists and tabs stood, as texts by their names, and those that tell how they stand now: see `outlast`. */
  left: Record<string, string>
  readonly standing: Map<string, Set<() => unknown>>
}

const described = (route: PageRoute | undefined) => ({
  route,
  title: route?.title ?? '澄川政法服务平台',
  titleButton: route?.titleButton,
})

/** The component of a page, which learns from its row how it looks. */
export async function componentOf(page: Page) {
  if (!page.route) Object.assign(page, described(await findRoute(page.path)))
  return (await page.route!.page()).default
}

let lastId = Date.now()

/** A page as the browser's history keeps it. */
export type Entry = Place &
  Pick<Page, 'id'> &
  Partial<Pick<Page, 'isLinked' | 'isPicker' | 'answers' | 'left'>>

function createPage({
  path,
  query,
  id = ++lastId,
  isLinked = false,
  isPicker = false,
  answers = {},
  left = {},
}: Place & Partial<Entry>): Page {
  return shallowReactive({
    id,
    path,
    query,
    isLinked,
    ...described(routeOf(path)),
    made: false,
    shown: false,
    masks: [],
    sending: false,
    hold: undefined,
    hooks: {
      reachBottom: new Set(),
      titleButton: new Set(),
      pullDown: shallowReactive(new Set<Handler>()),
    },
    backHandlers: new Set(),
    leaving: undefined,
    uploads: new Set(),
    failures: new Set(),
    retries: new Set(),
    isPicker,
    answers,
    left,
    standing: new Map(),
  } satisfies Page)
}

/** The open pages, the visible one last, and the tab pages, which live on beside them. */
export const stack = shallowReactive<Record<'pages' | 'tabs', Page[]>>({ pages: [], tabs: [] })
export const topPage = () => stack.pages.at(-1)
export const livePages = computed(() => [...stack.tabs, ...stack.pages.filter((page) => !isTab(page.path))])

/** Counts what appears under the user's finger: another page, a popup, a question, or the page behind them. */
export const scene = ref(0)

function show(pages: Page[]) {
  const left = topPage()
  stack.pages = pages
  const top = topPage()
  if (left !== top) scene.value++
  if (left && left !== top) left.shown = false
  if (top) top.made = true
  for (const page of livePages.value) page.shown = page === top && foreground.value
}
watch(
  foreground,
  () => {
    show(stack.pages)
    if (topPage()) record()
  },
  { flush: 'sync' },
)

/** Tab pages live on: a tab that was open before is the same page. */
function tabPage(path: string, left?: Page['left']) {
  const open = stack.tabs.find((tab) => tab.path === path)
  if (open) return open
  const page = createPage({ path, query: {}, left })
  stack.tabs = [...stack.tabs, page]
  return page
}

const pageAt = (place: Place & Partial<Entry>) =>
  isTab(place.path) ? tabPage(place.path, place.left) : createPage(place)

// The browser's history holds one entry for each open page, with the addresses of all below it,
// so that the browser's back key, a reload and our own navigation agree.

interface Snapshot {
  pages: Entry[]
  depth: number
  user: string
}

let steps = Promise.resolve()
let depth = 1
/** A back press is being answered; what it changes is recorded afterwards. */
let pressed = false
/** The app is loaded anew: its pages, which go into the background for that, are none of the next one's. */
let isEnding = false

/** One step of the browser's history after the other. Once the app loads anew, a step more would call that off. */
function follow(step: () => unknown) {
  steps = steps.then(async () => {
    if (!isEnding) await step()
  })
}

/** Another page has come over this one, as a call does at any time. */
export const isCovered = (page: Page | undefined) => page !== topPage() && stack.pages.includes(page!)

/** What lies over the pages. On the first page a back press would leave the app, so an entry more takes it. */
const covers = new Set<{ page: Page | undefined; close: (() => void) | undefined }>()
const wantedDepth = () => Math.max(stack.pages.length, covers.size ? 2 : 1)
/** The depth up to which entries exist: after a way back some lie ahead. */
let furthest = 1
globalThis.addEventListener?.('pagehide', () => (furthest = depth))
/**
 * Nobody has touched the app since the last back press. The next one would skip the page that adds an entry by itself then,
 * as for a call, and leave the app: the entry that still lies ahead serves in its place.
 */
let isUntouched = false
for (const touch of ['pointerup', 'keydown'])
  globalThis.addEventListener?.(touch, () => (isUntouched = false), { capture: true })
/** How many entries there were when the pages have added their last one; links within a frame add some as well. */
let known = 0
let arrived: (() => void) | undefined

function travel(by: number) {
  return new Promise<void>((resolve) => {
    const done = () => {
      clearTimeout(patience)
      arrived = undefined
      resolve()
    }
    const patience = setTimeout(done, 400)
    arrived = done
    history.go(by)
  })
}

const depthHere = () => (history.state as Snapshot | null)?.depth ?? 0

/** Goes back to the entry of a depth, also past those of a frame. */
async function travelBack(by: number, wanted: number) {
  const others = history.length - known
  await travel(by)
  for (let more = others; more > 0 && depthHere() > wanted; more--) await travel(-1)
}

/** What stands twice on a page, such as two lists side by side, can't be told apart later. */
const leftOn = ({ left, standing }: Page) => {
  const now = [...standing].flatMap(([name, readers]) =>
    readers.size === 1 ? [...readers].map((read) => [name, JSON.stringify(read())]) : [],
  )
  return { ...left, ...Object.fromEntries(now) } as Page['left']
}

export const openPages = (): Entry[] =>
  stack.pages.map((page) => ({
    id: page.id,
    path: page.path,
    query: { ...page.query },
    isLinked: page.isLinked,
    isPicker: page.isPicker,
    answers: page.answers,
    left: leftOn(page),
  }))

/** Lets the browser's history follow what has changed in the pages. */
export function record() {
  if (pressed || isEnding) return
  const by = wantedDepth() - depth
  depth = wantedDepth()
  const isAhead = by > 0 && depth <= furthest && isUntouched
  if (by > 0 && !isAhead) furthest = depth
  const pages = openPages()
  // Phones close the app in the background. Until then, what the user goes on to change on the last one would be taken back.
  if (foreground.value) pages.at(-1)!.left = {}
  const state: Snapshot = { pages, depth, user: currentUser() }
  const url = `#${formatTop()}`
  follow(async () => {
    if (by < 0) await travelBack(by, state.depth)
    if (isAhead) await travel(by)
    if (by <= 0 || (isAhead && depthHere() === state.depth)) return history.replaceState(state, '', url)
    history.pushState(state, '', url)
    known = history.length
  })
}

/** Resolves once the browser's history has followed the pages. */
export const historySettled = () => steps

const formatTop = () => {
  const top = topPage()
  return top ? formatAddress(publicPlace(top)) : ''
}

function restore(state: Snapshot) {
  show(state.pages.map((entry) => livePages.value.find(({ id }) => id === entry.id) ?? pageAt(entry)))
  depth = state.depth
  furthest = Math.max(furthest, depth)
}

/** The pages that an entry of the history holds for the user; those of another one are gone, with their address. */
function ownSnapshot(state: Snapshot | null) {
  if (!state?.pages?.length) return undefined
  if (state.user === currentUser()) return state
  history.replaceState(null, '', '#')
  return undefined
}

const home = () => tabPaths()[0] ?? '/'

/** Where an address leads that anybody may have written, or kept when he had the sign-in before him. */
function placeOf(address: string, isTrusted = false) {
  // Work platforms write the app's address with a "#/".
  const place = publicPlace(parseAddress(address.length > 1 ? address : home()), isTrusted)
  return routeOf(place.path)?.endsSession ? { path: home(), query: {} } : { ...place, isLinked: !isTrusted }
}

function openFromLocation() {
  const place = placeOf(location.hash.slice(1))
  showAll(isTab(place.path) ? [pageAt(place)] : [tabPage(home()), createPage(place)])
}

/**
 * A link that another app opens in the window of the running one comes over what is open there, where its user may be
 * writing. Answers false where there is nothing to keep, as on the sign-in page.
 */
function openOverPages() {
  const place = placeOf(location.hash.slice(1))
  if (isTab(place.path) || routeOf(stack.pages[0]!.path)?.endsSession) return false
  // Its user may have written into the page that the same link has opened before.
  const isOpen = formatAddress(place) === formatTop()
  // The browser has added the page's entry itself, or put it in the place of one with the same address.
  if (!isOpen || history.length > known) depth = furthest = depth + 1
  known = history.length
  if (!isOpen) show([...stack.pages, createPage(place)])
  record()
  return true
}

/** One entry of the history for each page, yet only the last one is made. */
function showAll(pages: Page[]) {
  for (const [index] of pages.entries()) {
    stack.pages = pages.slice(0, index + 1)
    record()
  }
  show(pages)
}

/** The newest of what lies over the pages takes a back press before the page does, where a form on its way comes first. */
function backTaken() {
  const close = [...covers].reverse().find(({ page, close }) => close && !isCovered(page))?.close
  const page = topPage()
  const take = close ?? page?.hold
  take?.()
  if (take || [...(page?.backHandlers ?? [])].reverse().some((handles) => handles())) return true
  return stack.pages.length > 1 && Boolean(page?.leaving?.())
}

/**
 * Tells that a popup or a dialog lies over the pages, until the returned function is called.
 * `close` answers a back press; a popup of a page leaves that to the page.
 */
export function coverPages(close?: () => void) {
  const cover = { page: topPage(), close }
  const giveFocusBack = keepFocus()
  const changed = () => void (stack.pages.length === 1 && record())
  covers.add(cover)
  scene.value++
  changed()
  return () => {
    if (!covers.delete(cover)) return
    scene.value++
    changed()
    giveFocusBack()
  }
}

/** Starts on the page that the address names, with the pages that were open before a reload. */
export function startPages() {
  Object.assign(stack, { pages: [], tabs: [] })
  covers.clear()
  depth = furthest = 1
  isEnding = false
  known = history.length
  const state = ownSnapshot(history.state as Snapshot | null)
  if (!state) return openFromLocation()
  restore(state)
  state.pages.at(-1)!.left = {}
  history.replaceState(state, '', `#${formatTop()}`)
}

/**
 * Swiping forward leads to no picker that was answered: its answer would take the place of the first one. Only the last one
 * can lie ahead, also after a reload.
 */
export const noteAnswered = ({ id }: Page) => sessionStorage.setItem('answered', String(id))
const wasAnswered = ({ id }: Entry) => String(id) === sessionStorage.getItem('answered')

globalThis.addEventListener?.('popstate', (event: PopStateEvent) => {
  if (arrived) return arrived()
  isUntouched = true
  const state = ownSnapshot(event.state as Snapshot | null)
  if (!state) {
    if (!event.state && openOverPages()) return
    depth = furthest = 1
    return openFromLocation()
  }
  const back = depth - state.depth
  if (back < 0 && state.pages.some(wasAnswered)) return follow(() => travel(back))
  pressed = true
  const taken = back > 0 && backTaken()
  pressed = false
  if (!taken && back < 2) return restore(state)
  // iPhones pass over a page that came long after a tap, and over the one below it. A back press closes one page all the same.
  if (!taken) {
    show(stack.pages.slice(0, -1))
    depth--
  }
  const passed = depth - state.depth
  follow(() => travel(passed))
  record()
})

/** Where an address leads from the current page. */
const placeFrom = (address: PageAddress, values: object | undefined) =>
  parseAddress(address, topPage()?.path, values as QueryValues | undefined)

function openPlace(place: Place) {
  if (isTab(place.path)) return switchTab(place.path as PagePath)
  show([...stack.pages, createPage(place)])
  record()
}

/** Opens a page on top of the current one; a tab page is switched to. */
export const openPage = <Address extends PageAddress>(
  address: Address,
  ...[values]: QueryArguments<Address>
) => openPlace(placeFrom(address, values))

/** The same for an address that somebody wrote: only what comes from a server `isTrusted`. */
export const openAddress = (address: string, isTrusted: boolean) => openPlace(placeOf(address, isTrusted))

/**
 * For a page that acts on a record which only the one below it shows: whoever came by a link would sign, approve or give away
 * what its writer has chosen, and not know. `linked` is a word that `publicPlace` leaves out: the address stays that of the
 * link, and a second tap on it finds the page open.
 */
export function refuseLink(page: Page) {
  if (page.isLinked) page.query = { ...page.query, partly: 'linked' }
}

/** Builds a page anew, as if the user had just opened it and its tab. */
export function renewPage(page: Page) {
  const { path, query, isPicker } = page
  const { tab } = leftOn(page)
  const renewed = createPage({ path, query, isPicker, ...(tab && { left: { tab } }) })
  show(stack.pages.map((open) => (open === page ? renewed : open)))
  record()
  return renewed
}

/** Puts a page in the place of the current one. */
export function replacePage<Address extends PageAddress>(
  address: Address,
  ...[values]: QueryArguments<Address>
) {
  const place = placeFrom(address, values)
  const left = topPage()
  if (left) stack.tabs = stack.tabs.filter((tab) => tab !== left)
  show([...stack.pages.slice(0, -1), pageAt(place)])
  record()
}

/** Closes the pages above the tabs and shows a tab. */
export function switchTab(path: PagePath) {
  show([tabPage(path)])
  record()
}

/** Closes every page, the tabs too, and starts afresh on one. */
export function relaunch<Address extends PageAddress>(
  address: Address,
  ...[values]: QueryArguments<Address>
) {
  const place = placeFrom(address, values)
  stack.tabs = []
  show([pageAt(place)])
  record()
  // A new entry takes the place of all that lay ahead, so that nobody swipes forward to a signed-out user's pages.
  furthest = 2
  follow(() => {
    history.pushState(history.state, '')
    return travel(-1)
  })
}

/** Closes every page and opens those that `openPages` told of; without their ids they begin anew. */
export function resumePages(pages: (Place & Partial<Entry>)[]) {
  stack.tabs = []
  showAll(pages.map(pageAt))
}

/** Loads the whole app anew, by default on its first tab: nothing that lived in memory stays. Never resolves. */
export function restart(address?: PageAddress) {
  steps = steps.then(() => {
    isEnding = true
    history.replaceState(null, '', `#${address ?? tabPaths()[0] ?? ''}`)
    location.reload()
  })
  return new Promise<never>(() => undefined)
}

/** Goes back by a number of pages, at most to the first. */
export function goBack(pages = 1) {
  const left = Math.max(1, stack.pages.length - pages)
  if (left === stack.pages.length) return
  show(stack.pages.slice(0, left))
  record()
}

/** Opens a page, or goes back to it where it lies right below: records lead to the form that they were opened from. */
export function returnTo<Address extends PageAddress>(address: Address, ...values: QueryArguments<Address>) {
  if (stack.pages.at(-2)?.path === address) goBack()
  else openPage(address, ...values)
}

/** The back key and the arrow of the title bar: the page may take the press for itself. */
export function pressBack() {
  if (!backTaken()) goBack()
}
