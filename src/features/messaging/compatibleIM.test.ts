/*
 * Tests the layer between the app and the messaging plugin: calls that become promises, events
 * that reach their subscribers, and the push alias that follows sign-in and sign-out. Each test
 * gets a fresh world and the same user; those that need a session start it with `startMessaging`.
 * Some results come as events and not as answers, so these tests subscribe first, then act and
 * poll.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { storage } from '@/kit/storage'
import { startWorld, trouble } from '@test/app'
import { imIdOf, imTokenOf, startMessaging } from '@test/messaging'
import { userByRole, type User } from '@sandbox/prefecture/users'
import type { World } from '@sandbox/machinery/world'
import {
  compatibleAPI,
  hear,
  IMApi,
  IMEvents,
  IMMethods,
  offlinePushInfo,
  subscribe,
  unsubscribe,
  uuidv4,
} from './compatibleIM'

/**
 * Takes the place of the global push plugin, so that its calls can be counted.
 */
const push = { bindAlias: vi.fn(), unbindAlias: vi.fn(), turnOnPush: vi.fn(), turnOffPush: vi.fn() }
const log = vi.spyOn(console, 'info').mockImplementation(() => undefined)
let world: World
let user: User

beforeEach(() => {
  // Clears the recorded calls but keeps the implementations, so `console.info` stays silent in
  // every test.
  vi.clearAllMocks()
  vi.stubGlobal('pushService', push)
  world = startWorld()
  user = userByRole(world, 'wg_01')
})

test('a sign-in binds the push alias once it has succeeded, and its token stays out of the log', async () => {
  await startMessaging(world, user)
  expect(push.bindAlias.mock.calls).toEqual([[imIdOf(user)]])
  const token = imTokenOf(world, user, world.now() - 1)
  // Forgets the lines of the successful sign-in: only the refused one may be found below.
  log.mockClear()
  const operationID = uuidv4()
  await expect(compatibleAPI(IMMethods.Login, operationID, imIdOf(user), token)).rejects.toMatchObject({
    errCode: 50001,
    errMsg: '登录已过期',
  })
  // Still the one call from before, since a refused sign-in binds nothing.
  expect(push.bindAlias).toHaveBeenCalledTimes(1)
  const [[line]] = log.mock.calls as [[string]]
  expect(line).toMatch(`SDK => [OperationID:${operationID}] (invoked by app) run login with args`)
  expect(log).toHaveBeenCalledTimes(1)
  expect(line).not.toContain(token)
})

test('a sign-out ends the session at once, whatever becomes of it', async () => {
  // This logout never calls back, so the promise stays pending. The call is therefore not awaited,
  // and the checks right after it prove that the alias and the token go without waiting for an
  // answer.
  const logout = vi.spyOn(IMApi, 'logout').mockImplementation(() => undefined)
  storage.set('IMToken', 'token')
  void compatibleAPI(IMMethods.Logout, 'operation', 'im-1')
  expect(logout.mock.calls).toEqual([['operation', expect.any(Function)]])
  expect(push.unbindAlias.mock.calls).toEqual([['im-1']])
  expect(storage.get('IMToken')).toBeUndefined()
  // `clearAllMocks` doesn't restore the real method, so the test has to do so itself.
  logout.mockRestore()
})

test.each([
  ['', ''],
  ['plain text', 'plain text'],
  ['{"a":1}', { a: 1 }],
])('an answer %j is read as %j', async (data, read) => {
  // The plugin answers with strings: JSON is parsed, and a text that isn't JSON comes through
  // unchanged.
  const method = vi.spyOn(IMApi, 'getSelfUserInfo').mockImplementation((_, callback) => {
    callback({ errCode: 0, errMsg: '', data })
  })
  expect(await compatibleAPI(IMMethods.GetSelfUserInfo, uuidv4())).toEqual({
    errCode: 0,
    errMsg: '',
    data: read,
  })
  method.mockRestore()
})

test('a method that the plugin lacks fails with its name', async () => {
  // The cast gets an unknown name past the type check, as only the running plugin can show that a
  // method is missing.
  await expect(compatibleAPI('getLoginUser' as 'getFriendList', uuidv4())).rejects.toThrow(
    'no method "getLoginUser"',
  )
  // This method exists but needs a session, so the failure comes from the plugin's answer.
  await expect(compatibleAPI(IMMethods.GetFriendList, uuidv4())).rejects.toMatchObject({
    errMsg: 'nobody is signed in to messaging',
  })
})

test('events reach every handler until it is taken off', async () => {
  await startMessaging(world, user)
  const [one, other] = [vi.fn(), vi.fn()]
  subscribe(IMEvents.OnSelfInfoUpdated, one)
  subscribe(IMEvents.OnSelfInfoUpdated, other)
  await compatibleAPI(IMMethods.SetSelfInfo, uuidv4(), { nickname: '一' })
  unsubscribe(IMEvents.OnSelfInfoUpdated, one)
  await compatibleAPI(IMMethods.SetSelfInfo, uuidv4(), { nickname: '二' })
  unsubscribe(IMEvents.OnSelfInfoUpdated, other)
  // The event carries the user as JSON text, so the nickname has to be parsed out of it.
  const heard = (handler: typeof one) =>
    handler.mock.calls.map(
      ([{ userInfo }]) => (JSON.parse(userInfo as string) as { nickname: string }).nickname,
    )
  // `one` was taken off before the second change and heard only the first; `other` went on hearing
  // both.
  expect([heard(one), heard(other)]).toEqual([['一'], ['一', '二']])
})

test('a message that is not sent comes back with the reason', async () => {
  await startMessaging(world, user)
  const failed = vi.fn()
  const stop = hear('sendMessageFailed', failed)
  const message = IMApi.createTextMessage(uuidv4(), '你好')
  // Called on the plugin directly; the refusal arrives as an event, with the message marked as
  // status 3.
  IMApi.sendMessage(uuidv4(), message, 'im-nobody', '', offlinePushInfo)
  await expect.poll(() => failed.mock.calls).toHaveLength(1)
  stop()
  expect(failed.mock.calls[0]).toMatchObject([
    { content: '你好', status: 3 },
    { errCode: 302, errMsg: '用户不存在' },
  ])
})

test('a file is stored and answers with its address; without one it has failed', async () => {
  await startMessaging(world, user)
  const stored = vi.fn()
  subscribe(IMEvents.UploadFileSuccess, stored)
  // Keeps the sandbox's `fetch`: only `blob:` addresses are answered here, and the upload itself
  // still reaches the sandbox.
  const sandbox = fetch
  vi.stubGlobal('fetch', (url: string, options?: RequestInit) =>
    url.startsWith('blob:') ? Promise.resolve(new Response('picture')) : sandbox(url, options),
  )
  IMApi.uploadFile(uuidv4(), 'blob:picture')
  await expect.poll(() => stored.mock.calls).toHaveLength(1)
  unsubscribe(IMEvents.UploadFileSuccess, stored)
  const [[{ data }]] = stored.mock.calls as [[{ data: string }]]
  // Fetching the address proves that the content was stored, and not merely that an address came
  // back.
  expect(await (await fetch(data)).text()).toBe('picture')

  const failed = vi.fn()
  const stop = hear('uploadFileFailed', failed)
  // The upload is answered, but with data that names no address, which has to count as a failure.
  trouble(world, { row: { name: 'messagingUpload' } }, { data: {} })
  IMApi.uploadFile(uuidv4(), 'blob:picture')
  await expect.poll(() => failed.mock.calls).toHaveLength(1)
  stop()
})
