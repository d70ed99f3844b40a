import { expect, test, vi } from 'vitest'
import { dialogs } from './dialogs'
import { startPages, usePageTable } from './pages'
import { latePart } from './release'

test('a part that fails twice is offered with a new start of the app, as soon as its server answers', async () => {
  usePageTable({ route: () => undefined, tabs: ['/home'] })
  startPages()
  const script = document.createElement('script')
  script.setAttribute('src', '/assets/running.js')
  vi.spyOn(document, 'querySelector').mockReturnValue(script)
  const reload = vi.spyOn(location, 'reload').mockReturnValue()
  let shell = () => Promise.reject<Response>(new TypeError())
  vi.stubGlobal('fetch', () => shell())
  const load = latePart(() => Promise.reject(new TypeError('lost')))

  await expect(load()).rejects.toThrow('lost')
  await expect(load()).rejects.toThrow('lost')
  expect(dialogs.modals).toEqual([])
  shell = async () => new Response('<script type="module" src="/assets/running.js">')
  for (const answer of [false, true]) {
    const again = load()
    await vi.waitFor(() => expect(dialogs.modals).toHaveLength(1))
    dialogs.modals[0]!.answer(answer)
    await expect(again).rejects.toThrow('lost')
    expect(reload).toHaveBeenCalledTimes(Number(answer))
  }
  vi.restoreAllMocks()
})
