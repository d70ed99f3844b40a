/*
 * Runs the update checks through the lifecycle's launch and show hooks, and the version comparison
 * and downloads directly. A test picks its phone by user agent, opens the app on a sandbox world
 * and publishes a release there before it calls a hook, because the hook reads these when it runs.
 * The outcome is read from the install mock, the dialogs, the tab marks and the shared appRate.
 */
import { fireEvent, screen, waitFor } from '@testing-library/vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { openApp } from '@test/app'
import { releases } from '@sandbox/updates/answers'
import type { World } from '@sandbox/machinery/world'
import { tabMarks } from '@/kit/badges'
import { dialogs } from '@/kit/dialogs'
import lifecycle from './lifecycle'
import { appRate, appShowVersion, downloadFile, isNewer, newestVersion } from './updates'

/** Newer than the app, whose own number goes up with its releases. */
const NEXT = '999.0.0'

const ANDROID = 'Mozilla/5.0 (Linux; Android 14; Phone Build/1) Mobile'
const IPHONE = 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X)'
const useSystem = (agent: string) => vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(agent)

const install = vi.fn(async (_file: Blob, _name: string) => {})
// Call counts start at zero for each test, and the installer is stubbed again because two tests
// replace it with undefined.
beforeEach(() => {
  install.mockClear()
  vi.stubGlobal('packageInstaller', { install })
})

/**
 * Progress is measured against fileSize: 8000 bytes received of 8000 give an appRate of 100.
 */
const publish = (world: World, versionCode: string, updateFlag: number) =>
  releases(world).versions.push({ id: 'new', versionCode, updateFlag, updateContent: '', fileSize: 8000 })

// Parts are compared as numbers: 2.10.0 and 2.9.0 first differ at 10 against 9, where a comparison
// of text would put 9 higher. Equal versions have no differing part and are not newer.
test.each([
  ['2.4.4', '2.4.3', true],
  ['2.4.3', '2.4.3', false],
  ['2.10.0', '2.9.0', true],
  ['2.4.2', '2.4.3', false],
])('%s is newer than %s: %s', (one, other, newer) => expect(isNewer(one, other)).toBe(newer))

test.each([
  [11, 'velmara.apk'],
  [2, 'velmara.wgt'],
])('an app at the limit has to be updated; flag %d installs %s', async (flag, name) => {
  useSystem(ANDROID)
  const { world } = openApp('/pages/my/changePassword')
  // The limit itself still counts as too old: isNewer is false for equal versions, so the check
  // goes on.
  releases(world).limitVersion = appShowVersion
  publish(world, NEXT, flag)
  // Not awaited, because the hook stays in its notice until the button below is pressed.
  void lifecycle.launch![0]!()
  await screen.findByText(/^您的版本过低/)
  expect(screen.queryByText('取消')).toBeNull()
  await fireEvent.click(screen.getByText('确定'))
  await waitFor(() => expect(install).toHaveBeenCalledOnce())
  expect(install.mock.calls[0]![1]).toBe(name)
  expect(install.mock.calls[0]![0].size).toBe(8000)
  expect(appRate.value).toBe(100)
  // The banner is emptied after the installation has returned, so it may still be up when install
  // has been called.
  await waitFor(() => expect(dialogs.banner).toBe(''))
})

// Each case leaves checkVersion at another early return, although a newer release is published.
test.each([
  ['above the limit', ANDROID, '2.4.2'],
  ['on an iPhone', IPHONE, appShowVersion],
  ['without a limit', ANDROID, null],
])('%s nothing has to be updated', async (_, agent, limit) => {
  useSystem(agent)
  const { world } = openApp('/pages/my/changePassword')
  releases(world).limitVersion = limit as string
  publish(world, NEXT, 2)
  await lifecycle.launch![0]!()
  expect(dialogs.modals).toEqual([])
})

test('what comes with the page blocks nobody while the page has nothing newer', async () => {
  useSystem(ANDROID)
  vi.stubGlobal('packageInstaller', undefined)
  const { world } = openApp('/pages/my/changePassword')
  releases(world).limitVersion = appShowVersion
  await lifecycle.launch![0]!()
  publish(world, NEXT, 2)
  // Now 999.0.0 is newer than the app, so what keeps findUpdate empty is that the served page is
  // no newer release.
  await lifecycle.launch![0]!()
  expect(dialogs.modals).toEqual([])
})

test('an iPhone needs no package: a newer release takes a new start, and gives the old one up only then', async () => {
  useSystem(IPHONE)
  vi.stubGlobal('packageInstaller', undefined)
  const { world } = openApp('/pages/my/changePassword')
  publish(world, NEXT, 1)
  const running = document.createElement('script')
  running.setAttribute('src', '/assets/running.js')
  vi.spyOn(document, 'querySelector').mockReturnValue(running)
  const backends = fetch
  const served = '<meta name="pages"><script type="module" src="/assets/newer.js">'
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) =>
    request[0] === '/' ? new Response(served) : backends(...request),
  )
  // Storing the new page fails here, and the restart has to come all the same.
  const files = { put: vi.fn().mockRejectedValue(new Error('no room left')), delete: vi.fn() }
  vi.stubGlobal('caches', { open: async () => files })
  const restart = vi.spyOn(location, 'reload').mockImplementation(() => undefined)

  await lifecycle.show![0]!()
  expect(tabMarks.get(4)).toBe(true)
  // Without the files that it starts with, a phone without a signal could not open it.
  expect(files.put).not.toHaveBeenCalled()
  void downloadFile((await newestVersion())!)
  await waitFor(() => expect(restart).toHaveBeenCalled())
  expect(files.put).toHaveBeenCalledOnce()
  // Kept, it would start again.
  expect(files.delete).toHaveBeenCalledWith('/')
  // The querySelector spy answers any selector with the same script, so it must not outlive this
  // test.
  vi.restoreAllMocks()
})

test('a newer version marks the settings tab and is offered there', async () => {
  const { world } = openApp('/pages/login/index')
  await lifecycle.show![0]!()
  expect(tabMarks.has(4)).toBe(false)
  publish(world, NEXT, 1)
  await lifecycle.show![0]!()
  expect(tabMarks.get(4)).toBe(true)
})

test('a package that is not there and one that fails to install are told', async () => {
  useSystem(ANDROID)
  const { world } = openApp('/pages/my/changePassword')
  publish(world, NEXT, 1)
  const { findUpdate, forceDownloadFile } = await import('.')
  const update = (await findUpdate())!
  // The rejection holds for one call, and its object appears as JSON in the message.
  install.mockRejectedValueOnce({ code: -1229 })
  await forceDownloadFile(update)
  await screen.findByText('安装升级包失败:{"code":-1229}')
  const page = { headers: { 'content-type': 'text/html' } }
  // A web page answered with status 200 is no package either, so the status alone doesn't decide.
  for (const status of [404, 200]) {
    vi.stubGlobal('fetch', async () => new Response('', { status, ...page }))
    await forceDownloadFile(update)
    await screen.findByText(`下载升级包失败，请手动去站点下载安装，错误码: ${status}`)
  }
  // The one call is the failed installation; neither failed download got as far as the installer.
  expect(install).toHaveBeenCalledOnce()
  expect(dialogs.banner).toBe('')
})
