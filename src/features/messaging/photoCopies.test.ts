/*
 * Checks that photo copies which could not be uploaded are kept and sent later, by replacing fetch
 * with one that fails. The first test drives the shared retry timer, the second a change of users
 * and new runs of fileCopies.
 */
import { expect, test, vi } from 'vitest'
import { downloadwmFile } from '@/backend/files'
import { signIn, startWorld } from '@test/app'
import { fileCopies, fileCopy } from './photoCopies'

const copyOf = (id: string) => downloadwmFile(id).then((copy) => copy.text())

test('photos that a slow line or a broken server holds up wait together', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  signIn(startWorld(), 'wg_02')
  let tried = 0
  // Answers alternate between 408 and 500; neither counts as a refusal, so the copies are kept for
  // another try.
  const tries = vi.fn(async () => new Response('{}', { status: ++tried % 2 ? 408 : 500 }))
  vi.stubGlobal('fetch', tries)
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  for (let number = 0; number < 18; number++)
    await fileCopy(`b${number}`, new File(['photo'], 'photo.jpg', { type: 'image/jpeg' }))
  await vi.waitFor(() => expect(tries).toHaveBeenCalledTimes(18))
  // One timer of 60 seconds serves all 18 copies: nothing more goes out at 59 seconds, then 18
  // further tries make 36.
  await vi.advanceTimersByTimeAsync(59_000)
  expect(tries).toHaveBeenCalledTimes(18)
  await vi.advanceTimersByTimeAsync(1000)
  await vi.waitFor(() => expect(tries).toHaveBeenCalledTimes(36))
})

test('the copy of a photo that broke off arrives with the next connection, from whoever took it', async () => {
  const warned = vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  const world = startWorld()
  const online = globalThis.fetch
  signIn(world, 'wg_02')
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('no signal')))
  await fileCopy('p1', new File(['photo'], 'p1.jpg', { type: 'image/jpeg' }))
  await vi.waitFor(() => expect(warned).toHaveBeenCalled())

  vi.stubGlobal('fetch', online)
  signIn(world, 'wg_01')
  await fileCopies()
  await fileCopy('p2', new File(['other'], 'p2.jpg', { type: 'image/jpeg' }))
  // Uploads run in turn, so the arrival of p2 shows that the run for wg_01 is over and has passed
  // by p1, which belongs to wg_02.
  await vi.waitFor(async () => expect(await copyOf('p2')).toBe('other'))
  await expect(copyOf('p1')).rejects.toThrow()

  signIn(world, 'wg_02')
  await fileCopies()
  await vi.waitFor(async () => expect(await copyOf('p1')).toBe('photo'))
})
