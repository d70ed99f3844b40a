/*
 * Checks in which order stored pictures are fetched, and when they are fetched again. The mocked
 * `downloadFile` puts each transfer into `transfers`, where a test ends it with `arrive` or
 * `fail`, and `begun` lists the ids as they started. The list is shared, so later tests empty it
 * first. They also use new ids, because a picture that was fetched before can be answered without
 * a transfer.
 */
import { expect, test, vi } from 'vitest'
import { RequestFailed } from '@/backend/envelope'
import { foreground } from '@/kit/foreground'
import { openPage, startPages, topPage, usePageTable, type PagePath } from '@/kit/pages'
import { pictureUrl, previewStored } from './storedPictures'

// Node reads no styles.
vi.mock('vant/es/image-preview/style', () => ({}))

interface Transfer {
  id: string
  arrive: (picture: Blob) => void
  fail: (error: unknown) => void
}
/**
 * Vitest moves `vi.mock` above the imports, so the list its factory uses has to be hoisted as
 * well.
 */
const transfers = vi.hoisted(() => [] as Transfer[])
vi.mock('@/backend/files', async (load) => ({
  ...(await load<object>()),
  downloadFile: (id: string, _store: string, _name: string, { cancel }: { cancel: AbortSignal }) =>
    new Promise<Blob>((arrive, fail) => {
      const giveUp = () => fail(new RequestFailed(undefined, undefined))
      // A request given up beforehand rejects without entering `transfers`, so `begun` shows only
      // what really started.
      if (cancel.aborted) return giveUp()
      cancel.addEventListener('abort', giveUp)
      transfers.push({ id, arrive, fail })
    }),
}))
const begun = () => transfers.map(({ id }) => id)

test('pictures come one after another, seen ones first, and those that nobody waits for not at all', async () => {
  const below = { isShown: () => false }
  const passed = { isInSight: () => false }
  const [gone, left] = [new AbortController(), new AbortController()]
  const ask = (id: string, viewer = {}) =>
    pictureUrl(id, 'governance', { isShown: () => true, ...viewer }).catch(() => 'none')
  const first = ask('first', { left: gone.signal })
  // Asked for in this order, they start as last, passed, below: what is shown and in sight goes
  // first, what isn't shown at the end.
  const others = [ask('below', below), ask('passed', passed), ask('left', { left: left.signal }), ask('last')]
  await expect.poll(begun).toEqual(['first'])
  // One is left while it still waits and never starts; the other is left during its transfer,
  // which makes room for the next.
  left.abort()
  gone.abort()
  expect(await first).toBe('none')
  await expect.poll(begun).toContain('last')
  for (const next of ['passed', 'below']) {
    transfers.at(-1)!.arrive(new Blob())
    await expect.poll(() => begun().at(-1)).toBe(next)
  }
  transfers.at(-1)!.arrive(new Blob())
  const any = expect.any(String) as string
  expect(await Promise.all(others)).toEqual([any, any, 'none', any])
})

test('a picture that is still on its way when others are looked at comes into its place among them', async () => {
  usePageTable({ route: () => undefined, tabs: ['/home'] })
  startPages()
  openPage('/album' as PagePath)
  // The id of this container carries that of the top page, so the page has to be opened first.
  document.body.innerHTML = `<div id="popups-${topPage()!.id}"></div>`
  transfers.length = 0
  const arriving = pictureUrl('tapped', 'governance')
  await vi.waitFor(() => expect(begun()).toEqual(['tapped']))
  transfers[0]!.arrive(new Blob())
  const tapped = await arriving
  const shown = () =>
    [...document.querySelectorAll('.van-image-preview img')].map((image) => image.getAttribute('src'))
  // The tapped picture is there already and is shown alone; the late one then takes its place
  // before it, as in this list.
  await previewStored(['late', 'tapped'], 'tapped', 'governance')
  await expect.poll(shown).toEqual([tapped])
  await vi.waitFor(() => expect(begun()).toEqual(['tapped', 'late']))
  transfers[1]!.arrive(new Blob())
  await expect.poll(shown).toEqual([await pictureUrl('late', 'governance'), tapped])
})

test('a picture that a locked iPhone has lost is fetched again', async () => {
  transfers.length = 0
  const seen = pictureUrl('seen', 'governance')
  await vi.waitFor(() => expect(begun()).toEqual(['seen']))
  transfers[0]!.arrive(new Blob())
  await seen
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Load failed')))
  // On the ordinary road it stands there at once.
  expect(await pictureUrl('seen', 'governance')).toBe(await seen)
  // Failing reads alone change nothing while the app stays in front. Only after it was away and
  // came back is the picture fetched again, under a new address.
  foreground.value = false
  foreground.value = true
  const again = pictureUrl('seen', 'governance')
  await vi.waitFor(() => expect(begun()).toEqual(['seen', 'seen']))
  transfers[1]!.arrive(new Blob())
  expect(await again).not.toBe(await seen)
})

test('a picture that a weak signal cuts off comes all the same, before the next one', async () => {
  vi.useFakeTimers()
  transfers.length = 0
  const [cut, next] = ['cut', 'next'].map((id) => pictureUrl(id, 'governance'))
  await vi.waitFor(() => expect(begun()).toEqual(['cut']))
  // The second try comes within three seconds, and the next picture waits until it has arrived.
  transfers[0]!.fail(new RequestFailed(undefined, undefined))
  await vi.advanceTimersByTimeAsync(3000)
  expect(begun()).toEqual(['cut', 'cut'])
  transfers[1]!.arrive(new Blob(['cut']))
  expect(await cut).toMatch(/^blob:/)
  await vi.waitFor(() => expect(begun()).toEqual(['cut', 'cut', 'next']))
  transfers[2]!.arrive(new Blob(['next']))
  await next
})

test('a picture that can’t be had does not hold up the others for long', async () => {
  vi.useFakeTimers()
  transfers.length = 0
  for (const id of ['unreachable', 'other']) pictureUrl(id, 'governance').catch(() => undefined)
  for (let seconds = 0; seconds < 10; seconds++) {
    // Each second every transfer of this picture fails, new tries included; failing a settled one
    // again has no effect. Within ten such rounds the other must start.
    for (const { id, fail } of transfers)
      if (id === 'unreachable') fail(new RequestFailed(undefined, undefined))
    await vi.advanceTimersByTimeAsync(1000)
  }
  expect(begun()).toContain('other')
})
