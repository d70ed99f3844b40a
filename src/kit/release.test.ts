import { expect, test, vi } from 'vitest'
import { latePart } from './release'

test('a part that fails twice brings a new start of the app, as soon as its server answers', async () => {
  const script = document.createElement('script')
  script.setAttribute('src', '/assets/running.js')
  vi.spyOn(document, 'querySelector').mockReturnValue(script)
  const reload = vi.spyOn(location, 'reload').mockReturnValue()
  let shell = () => Promise.reject<Response>(new TypeError())
  vi.stubGlobal('fetch', () => shell())
  const load = latePart(() => Promise.reject(new TypeError('lost')))

  await expect(load()).rejects.toThrow('lost')
  await expect(load()).rejects.toThrow('lost')
  expect(reload).not.toHaveBeenCalled()
  shell = async () => new Response('<script type="module" src="/assets/running.js">')
  await expect(load()).rejects.toThrow('lost')
  expect(reload).toHaveBeenCalledOnce()
  vi.restoreAllMocks()
})
