/*
 * Takes one late part through losses and a recovery, and checks when a new start is offered and
 * that only a yes reloads the app. `part` and `shell` are swapped along the way to change what the
 * loader and the server answer. The loader remembers its last failure throughout, so each step
 * builds on the one before.
 */
import { expect, test, vi } from 'vitest'
import { dialogs } from './dialogs'
import { startPages, usePageTable } from './pages'
import { historySettled } from './pages/stack'
import { latePart } from './release'

test('a part that fails twice is offered with a new start of the app, as soon as its server answers', async () => {
  usePageTable({ route: () => undefined, tabs: ['/home'] })
  startPages()
  const script = document.createElement('script')
  script.setAttribute('src', '/assets/running.js')
  vi.spyOn(document, 'querySelector').mockReturnValue(script)
  const reload = vi.spyOn(location, 'reload').mockReturnValue()
  let shell = () => Promise.reject<Response>(new TypeError())
  const fetched = vi.fn(() => shell())
  vi.stubGlobal('fetch', fetched)
  let part = () => Promise.reject<string>(new TypeError('lost'))
  const load = latePart(() => part())

  // The first failure only marks the part as lost; the second asks the server, which is out of
  // reach, so no question comes.
  await expect(load()).rejects.toThrow('lost')
  await expect(load()).rejects.toThrow('lost')
  expect(dialogs.modals).toEqual([])
  // A gateway's sign-in page is no answer of the server.
  shell = async () => new Response('<script type="module" src="/assets/gateway.js">')
  await expect(load()).rejects.toThrow('lost')
  // Two requests for three failures, since the first one asked nothing.
  await vi.waitFor(() => expect(fetched).toHaveBeenCalledTimes(2))
  expect(dialogs.modals).toEqual([])
  shell = async () => new Response('<meta name="pages"><script type="module" src="/assets/running.js">')
  await expect(load()).rejects.toThrow('lost')
  await vi.waitFor(() => expect(dialogs.modals).toHaveLength(1))
  const lost = part
  // A part that arrives is no longer lost, which ends the `while` condition of the open question
  // and closes it unanswered.
  part = async () => 'found'
  expect(await load()).toBe('found')
  await vi.waitFor(() => expect(dialogs.modals).toEqual([]))
  part = lost

  for (const answer of [false, true]) {
    // Whatever waits for the part closes before the question comes, and two taps bring one question.
    await expect(load()).rejects.toThrow('lost')
    await expect(load()).rejects.toThrow('lost')
    await vi.waitFor(() => expect(dialogs.modals).toHaveLength(1))
    expect(reload).not.toHaveBeenCalled()
    dialogs.modals[0]!.answer(answer)
    // Closing a question may take a step back in the history, which has to be over before the next
    // round.
    await historySettled()
  }
  await vi.waitFor(() => expect(reload).toHaveBeenCalled())
  expect(dialogs.modals).toEqual([])
  vi.restoreAllMocks()
})
