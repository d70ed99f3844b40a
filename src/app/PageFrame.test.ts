/*
 * The whole app is mounted on a page table made for each test, with the browser's own functions
 * replaced by spies. One test lets a page fail and counts reloads after a second try; the other
 * follows which media elements are paused as pages cover each other.
 */
import { fireEvent, render, screen } from '@testing-library/vue'
import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import { openPage, startPages, usePageTable, type PagePath } from '@/kit/pages'
import App from './App.vue'

// The last column counts the reloads expected: none where fetch fails or the answer lacks the
// pages tag, one where the shell carries it.
test.each([
  ['the network is still away', () => Promise.reject(new TypeError()), 0],
  ['a portal answers in place of the server', async () => new Response('<html>'), 0],
  [
    'the phone does not ask for it again',
    async () => new Response('<meta name="pages"><script type="module" src="/assets/running.js">'),
    1,
  ],
  [
    'a newer release has no such page any more',
    async () => new Response('<meta name="pages"><script type="module" src="/assets/newer.js">'),
    1,
  ],
])('a page that fails again, as %s', async (_, shell, reloads) => {
  vi.spyOn(console, 'error').mockReturnValue()
  const script = document.createElement('script')
  script.setAttribute('src', '/assets/running.js')
  // Stands for the script the app runs from: the third case answers with the same address, the
  // fourth with another.
  vi.spyOn(document, 'querySelector').mockReturnValue(script)
  const fetched = vi.fn(shell)
  vi.stubGlobal('fetch', fetched)
  const reload = vi.spyOn(location, 'reload').mockReturnValue()
  usePageTable({
    // Rejects at each call, so the tap on the retry button fails as well.
    route: () => ({ title: '网格', page: () => Promise.reject(new TypeError()) }),
    tabs: ['/home'],
  })
  startPages()
  render(App)

  await fireEvent.click(await screen.findByText('重新加载'))
  await vi.waitFor(() => expect(fetched).toHaveBeenCalled())
  // A reload that must not come can be ruled out only after some time has passed.
  await new Promise((resolve) => setTimeout(resolve, 20))
  expect(reload).toHaveBeenCalledTimes(reloads)
  vi.restoreAllMocks()
})

test('a film pauses below another page, also one that begins only there; what a call plays goes on', async () => {
  const pause = vi.spyOn(HTMLMediaElement.prototype, 'pause').mockReturnValue()
  const page = { render: () => [h('video', { title: 'film' }), h('audio', { srcObject: new MediaStream() })] }
  usePageTable({ route: () => ({ title: '网格', page: async () => ({ default: page }) }), tabs: ['/home'] })
  startPages()
  render(App)
  const film = await screen.findByTitle('film')
  await fireEvent.play(film)
  expect(pause).not.toHaveBeenCalled()
  openPage('/call' as PagePath)
  await vi.waitFor(() => expect(pause.mock.contexts).toEqual([film]))
  await fireEvent.play(film)
  // The second play event comes while the page is covered and adds one more pause, of the film
  // again; the audio with a stream never shows up among them.
  expect(pause.mock.contexts).toEqual([film, film])
  pause.mockRestore()
})
