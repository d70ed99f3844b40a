/*
 * Drives page navigation from outside and checks it against both the stack of open pages and the
 * browser's history. The stack changes at once, so most expectations on `topPage()` need no
 * waiting. The history follows through a queue of steps, so `historySettled()` comes before
 * anything that reads the address or the history's state, or that starts the pages again.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import {
  answer,
  goBack,
  openPage,
  packed,
  pick,
  pressBack,
  refuseLink,
  relaunch,
  replacePage,
  restart,
  startPages,
  switchTab,
  topPage,
  unpacked,
  usePageTable,
} from '.'
import { onPage } from '@test/app'
import type { PageAddress, PagePath } from './address'
import { onBackPress } from './page'
import { historySettled, stack } from './stack'

const path = (text: string) => text as PagePath

// The table has to stand before `startPages`, which asks it for the tabs. A null state holds no
// snapshot, so the address decides: `/home` is a tab and becomes the only open page.
beforeEach(() => {
  usePageTable({ route: () => undefined, tabs: ['/home', '/apps'] })
  history.replaceState(null, '', '#/home')
  startPages()
})

test.each<[string, PageAddress, Record<string, string>, string, Record<string, string>]>([
  [
    'a ready-made path with raw Chinese',
    '/list?pageTitle=重点网格&gridType=2' as PageAddress,
    {},
    '/list',
    { pageTitle: '重点网格', gridType: '2' },
  ],
  ['a raw percent sign', '/list?share=100%' as PageAddress, {}, '/list', { share: '100%' }],
  ['plain values', path('/list'), { name: 'a&b=c#d%20?' }, '/list', { name: 'a&b=c#d%20?' }],
  ['a relative path', './detail?id=1', {}, '/forms/detail', { id: '1' }],
  ['a path from the folder above', '../map', {}, '/map', {}],
])('opens %s', (_, address, values, opened, query) => {
  // Gives the relative rows their base: from `/forms/add`, `./detail` leads to `/forms/detail` and
  // `../map` to `/map`.
  openPage(path('/forms/add'))
  openPage(address, values)
  expect(topPage()).toMatchObject({ path: opened, query })
})

// Without its `#` the address is empty or a lone `/`; neither is longer than one character, so the
// first tab is taken.
test.each(['#', '#/'])('the address %s leads to the first page', (address) => {
  openPage(path('/list'))
  history.replaceState(null, '', address)
  startPages()
  expect(stack.pages.map((page) => page.path)).toEqual(['/home'])
})

test('a record arrives whole, whatever its texts hold, also after a reload', async () => {
  const record = { name: '"甲" & 乙 #1 100%', tags: ['a=b', 'c+d'], none: null }
  openPage(path('/detail'), { record: packed(record), missing: undefined, zero: 0, no: false })
  // The entry is written by a queued step; starting before it has run would not find the snapshot
  // with both pages.
  await historySettled()
  startPages()
  expect(unpacked(topPage()!.query.record)).toEqual(record)
  expect(topPage()!.query).toMatchObject({ zero: '0', no: 'false' })
  expect(topPage()!.query).not.toHaveProperty('missing')
  expect(stack.pages.map((page) => page.path)).toEqual(['/home', '/detail'])
})

// The third column is the query that the address keeps, empty where it keeps everything; the last
// tells whether `partly` stays away. A dropped title still counts as whole, a dropped record does
// not.
test.each<[string, Record<string, string>, string, boolean]>([
  ['ids, kinds and small numbers', { personId: 'person-1', gridType: '2', isScan: 'true' }, '', true],
  [
    'a day and what is done with a kind',
    { settleDate: '20270102', type: '强边固防', action: 'view' },
    '',
    true,
  ],
  ['a film', { previewVideoUrl: '/files/1.mp4' }, 'partly=true', false],
  ['a title', { id: '7', pageTitle: '王小明的帮扶' }, 'id=7', true],
  ['what a notice adds', { id: '7', from: 'notice', time: '1767312000000' }, 'id=7', true],
  ['a record', { id: '7', personInfo: packed({ name: '王小明' }) }, 'id=7&partly=true', false],
  ['one id twice', { nodeid: 'step-7', taskId: 'step-7' }, '', true],
  ['a step beside a record', { id: '7', nodeid: 'step-8' }, 'id=7&nodeid=step-8&partly=true', false],
  ['an identity number under any name', { id: '990821198603201925' }, 'partly=true', false],
  ['a passport and a telephone number', { idCard: 'MA123456', userId: '13911110001' }, 'partly=true', false],
])(
  'an address with %s tells nobody whom its page is about, and brings no more',
  async (_, given, left, isWhole) => {
    openPage(path('/detail'), given)
    await historySettled()
    expect(location.hash).toBe(`#/detail?${left || new URLSearchParams(given).toString()}`)
    // Somebody enters the whole of it by hand.
    history.replaceState(null, '', `#/detail?${new URLSearchParams(given).toString()}`)
    // With the state gone, the page is built from the address alone, so the same filter has to
    // work on the way in.
    startPages()
    expect(topPage()!.query).toEqual(Object.fromEntries(new URLSearchParams(left || given)))
    expect(topPage()!.query.partly).toBe(isWhole ? undefined : 'true')
  },
)

test('pages keep their state below others; tabs live on; a replaced page is gone', () => {
  const home = topPage()
  openPage(path('/list'))
  const list = topPage()
  openPage(path('/a'))
  replacePage(path('/b'))
  expect(home!.shown || list!.shown).toBe(false)
  goBack()
  expect(topPage()).toBe(list)
  switchTab(path('/apps'))
  switchTab(path('/home'))
  expect(topPage()).toBe(home)
  expect(stack.pages).toHaveLength(1)
  // Going back is capped at the first page: with one page open, three steps change nothing.
  goBack(3)
  expect(topPage()).toBe(home)
})

test('a link that another app opens in this window comes over the page that is open', async () => {
  openPage(path('/forms/add'))
  const form = topPage()
  await historySettled()
  const entries = history.length
  // `pushState` fires no popstate, hence the event by hand. The entry it adds is then reused for
  // the new page, so the count grows by one and not by two.
  history.pushState(null, '', '#/detail?id=7')
  dispatchEvent(new PopStateEvent('popstate', { state: null }))
  await historySettled()
  expect(topPage()).toMatchObject({ path: '/detail', query: { id: '7' } })
  expect(history.length).toBe(entries + 1)
  // Its user may have written there when he taps the same link again, or read that only its record leads there.
  const opened = topPage()!
  // This changes the page's query but not its public address, so the second tap still matches the
  // open page and builds no new one.
  refuseLink(opened)
  history.replaceState(null, '')
  dispatchEvent(new PopStateEvent('popstate', { state: null }))
  await historySettled()
  expect(topPage()).toBe(opened)
  history.back()
  await vi.waitFor(() => expect(topPage()).toBe(form))
})

test('a picker answers whoever asked, closes with what it has opened, and may be left without an answer', async () => {
  const choose = () => pick(path('/picker') as never) as Promise<unknown>
  openPage(path('/form'))
  const form = topPage()
  // The second picker opens on top of the first, so `goBack` closes only that one and resolves it
  // with undefined.
  const [first, left] = [choose(), choose()]
  goBack()
  expect(await left).toBeUndefined()
  openPage(path('/folder'))
  // The stack is home, form, picker, folder: the picker is found at index 2, and 4 - 2 = 2 pages
  // close. The answer is handed over before they do, or the closing would resolve the promise with
  // undefined.
  answer({ id: 'g1' } as never)
  expect(await first).toEqual({ id: 'g1' })
  expect(topPage()).toBe(form)
})

test('swiping forward leads to a picker that was left, and to none that was answered', async () => {
  openPage(path('/form'))
  const form = topPage()
  for (const isAnswered of [false, true]) {
    void pick(path('/picker') as never)
    await historySettled()
    const { state } = history
    if (isAnswered) answer([] as never)
    else goBack()
    await historySettled()
    expect(topPage()).toBe(form)
    // Plays a swipe forward to the picker's entry, whose depth of 3 lies beyond the current 2.
    // Only the id noted by `answer` makes the second round refuse it.
    dispatchEvent(new PopStateEvent('popstate', { state }))
    expect(topPage()!.path).toBe(isAnswered ? '/form' : '/picker')
    if (!isAnswered) goBack()
  }
})

test('a page may take a back press for itself', () => {
  openPage(path('/form'))
  let unsaved = true
  onPage(() => onBackPress(() => unsaved))
  pressBack()
  expect(topPage()!.path).toBe('/form')
  unsaved = false
  pressBack()
  expect(topPage()!.path).toBe('/home')
})

test('a page that opens while the app loads anew does not call that off', async () => {
  await historySettled()
  vi.spyOn(location, 'reload').mockImplementation(() => undefined)
  const travels = vi.spyOn(history, 'go')
  // Its promise never resolves, so it must not be awaited. `relaunch` still runs before the queued
  // reload; its own steps come after it and are skipped, including the one that would call
  // `history.go`.
  void restart()
  relaunch(path('/detail'))
  await historySettled()
  expect(location.reload).toHaveBeenCalled()
  expect(travels).not.toHaveBeenCalled()
})
