/*
 * Plays the life of a session through against a sandbox of the backends: how long it lasts under
 * each login type, how a request that meets a spent or refused token gets a new one, and when the
 * sign-in page opens instead. A typical test signs somebody in, spoils a token, a reply or the
 * date, and then sends an ordinary request. What happened is read from the storage, which the
 * session code and the tests share, and from the list of requests that the sandbox has received.
 */
import { screen } from '@testing-library/vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { handleLoginJCZL, renewals } from '.'
import { reloadApp, sentTo, signIn, startApp, startWorld, trouble } from '@test/app'
import { desk, grant } from '@sandbox/accounts/desk'
import { userByAccount } from '@sandbox/prefecture/users'
import type { Trouble } from '@sandbox/machinery/world'
import { imAccountApi } from '@/backend/imAccountApi'
import { clearStorage, isBorderUser, isLoginExpired, renewTokensBy, type LoginType } from '@/backend/session'
import { mallIntegralApi, pointsApi } from '@/features/personal/api'
import { topPage } from '@/kit/pages'
import { historySettled } from '@/kit/pages/stack'
import { storage } from '@/kit/storage'
import { borderAuthApi, loginApi } from './api'
import lifecycle from './lifecycle'
import { startSession } from './workerSession'

const DAY = 86_400_000

beforeEach(() => {
  // Date alone is faked: setTimeout stays real, while the time of day does not run on by itself.
  // That is why new expiry times can be compared to the millisecond below.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-01T08:00:00') })
  // The session module gets its renewals handed in, because the modules that carry them out import
  // it themselves.
  renewTokensBy(renewals)
})
/**
 * Counts from the faked present, so that several calls add up.
 */
const pass = (days: number) => vi.setSystemTime(Date.now() + days * DAY)

// The token and signInTime start together, and `days` counts from both. Without a choice the token
// decides: it lasts 7,140,000 ms, and 0.2 days are already 17,280,000. 'SMS' and 'FORCE' still
// hold after 29 days, 'PASSWORD' and 'FORCE' no longer after 31.
test.each<[LoginType | undefined, number, boolean]>([
  [undefined, 0, false],
  [undefined, 0.2, true],
  ['SMS', 29, false],
  ['PASSWORD', 31, true],
  ['FORCE', 29, false],
  ['FORCE', 31, true],
  ['NEVER', 400, false],
])('with the choice %s, %d days after the last use the session has ended: %s', (type, days, ended) => {
  storage.set('deviceId', 'phone-1')
  storage.set('token', 'x')
  storage.set('IMToken', 'x')
  storage.set('IMUserID', 'x')
  storage.set('signInTime', Date.now())
  storage.set('tokenexp', Date.now() + 7_140_000)
  if (type) storage.set('loginType', type)
  pass(days)
  expect(isLoginExpired()).toBe(ended)
  expect([storage.get('token'), storage.get('IMToken'), storage.get('IMUserID')]).toEqual(
    Array(3).fill(ended ? undefined : 'x'),
  )
  // The first call has removed the tokens of an ended session, and the answer must not change with
  // them.
  expect(isLoginExpired()).toBe(ended)
})

// Fixes the edge: a token that expires at this very millisecond is still good.
test('without a choice the session ends a millisecond after its token', () => {
  storage.set('tokenexp', Date.now())
  expect(isLoginExpired()).toBe(false)
  storage.set('tokenexp', Date.now() - 1)
  expect(isLoginExpired()).toBe(true)
})

// The keys of localStorage show the whole remainder. IMUserID outlives a sign-out, though it goes
// when a session is found to have expired, as the table above shows.
test('a sign-out removes the session and leaves names behind', async () => {
  storage.set('IMUserID', 'x')
  storage.set('username', '王军')
  for (const key of ['token', 'tokenJCZL', 'tencent_im_id', 'IMToken'] as const) storage.set(key, 'x')
  await clearStorage()
  expect(Object.keys(localStorage).sort()).toEqual(['IMUserID', 'username'])
})

/**
 * Three days on, the token has long run out, but the choice 'SMS' keeps the session alive, so the
 * first request has to fetch new tokens by the device id. With `bound` false the server does not
 * know the phone and that renewal is refused.
 */
function openInTheMorning(bound = true) {
  const world = startWorld()
  const user = signIn(world, 'wg_01')
  storage.set('deviceId', 'phone-1')
  storage.set('loginType', 'SMS')
  if (bound) desk(world).devices.set('phone-1', user.id)
  pass(3)
  return { world, user }
}

/**
 * One request for each of two backends: this one depends on `token`, the next on `tokenJCZL`.
 */
const askWorker = () => loginApi.getLoginStatus({ systemSign: 'CENTERMATERIALIZATION' })
const askGovernance = () => pointsApi.queryMyselfContent()

test('days later the app opens as if nothing had happened, with new tokens', async () => {
  const { world, user } = openInTheMorning()
  const old = storage.get('token')
  const [points, again] = await Promise.all([pointsApi.queryMyselfContent(), pointsApi.queryMyselfContent()])
  expect([points.code, again.code]).toEqual([0, 0])
  // Both requests find the token spent at the same moment and have to share one renewal.
  expect(sentTo(world, loginApi.deviceIdLogin)).toHaveLength(1)
  expect(storage.get('token')).not.toBe(old)
  expect(storage.get('tokenexp')).toBe(Date.now() + 7_140_000)
  expect(storage.get('account')).toBe(user.account)
})

test('who signs out while he gets new tokens stays signed out', async () => {
  const { world } = openInTheMorning()
  trouble(world, loginApi.deviceIdLogin, { delay: 100 })
  // The expectation is attached before the storage is cleared, so that the rejection finds a
  // handler whenever it comes.
  const asked = expect(pointsApi.queryMyselfContent()).rejects.toMatchObject({ statusCode: 401 })
  await clearStorage()
  await asked
  // The renewal is answered after the sign-out, and its tokens must not be written back.
  expect([storage.get('token'), storage.get('tokenexp')]).toEqual([undefined, undefined])
})

test.each<Trouble>([{ delay: 100 }, { delay: 100, lost: true }])(
  'who signs in after somebody else waits for none of his renewals, and does nothing for him (%o)',
  async (slow) => {
    const { world } = openInTheMorning()
    trouble(world, loginApi.deviceIdLogin, slow)
    const asked = expect(pointsApi.queryMyselfContent()).rejects.toThrow()
    await clearStorage()
    startSession(grant(world, userByAccount(world, '13800070005')!))
    // Answered while the renewal of the user before is still held up, so the new session must not
    // queue behind it.
    expect((await askWorker()).code).toBe(0)
    await asked
    // The request of the first user was waiting for a token. Sent now, it would go out in the name
    // of the second.
    expect(sentTo(world, pointsApi.queryMyselfContent)).toEqual([])
  },
)

test('who signs in while the sign-on of somebody else is under way does not become him', async () => {
  const world = startWorld()
  signIn(world, 'wg_01')
  trouble(world, loginApi.loginJCZLSSOAndRefresh, { delay: 100 })
  const late = handleLoginJCZL()
  // Waits until the ticket has been asked for in the first user's name. Only then do the users
  // change, in the middle of the sign-on.
  await vi.waitFor(() => expect(sentTo(world, loginApi.getLoginStatus)).toHaveLength(1))
  await clearStorage()
  startSession(grant(world, userByAccount(world, '13800070005')!))
  expect(await late).toBeUndefined()
  expect([storage.get('tokenJCZL'), storage.get('JCUserInfo')]).toEqual([undefined, undefined])
})

test('a phone that the server no longer trusts leads to the sign-in page, which says why', async () => {
  openInTheMorning(false)
  startApp('/pages/my/changePassword')
  await expect(pointsApi.queryMyselfContent()).rejects.toMatchObject({ statusCode: 401 })
  await screen.findByText('登录已过期，请重新登录')
  expect(topPage()?.path).toBe('/pages/login/index')
})

test('an address that was kept at the sign-in, or that somebody sends, ends no session', async () => {
  const token = signIn(startWorld(), 'wg_01') && storage.get('token')
  // replaceState fires neither popstate nor hashchange, so the address takes effect only with the
  // reload. The route is marked `endsSession`, yet arriving there this way must lead home with the
  // same token.
  history.replaceState(null, '', '#/pages/login/index')
  await reloadApp()
  expect(topPage()?.path).toBe('/pages/home/index2')
  expect(storage.get('token')).toBe(token)
})

test('an account of the border defence alone goes on when its token has run out, but not for ever', async () => {
  const world = startWorld()
  signIn(world, userByAccount(world, '13800080001')!)
  // The days add up: the second round is 32 days after the sign-in but 29 after the last renewal,
  // and the session still holds. So use prolongs it, and only the 31 idle days that follow end it.
  for (const days of [3, 29]) {
    pass(days)
    expect(isLoginExpired()).toBe(false)
    expect((await borderAuthApi.getCurrentUserInfo()).code).toBe(0)
    expect(storage.get('tokenexp')).toBe(Date.now() + 7_140_000)
  }
  pass(31)
  expect(isLoginExpired()).toBe(true)
})

test.each([
  ['token', askWorker, loginApi.deviceIdLogin],
  ['tokenJCZL', askGovernance, loginApi.loginJCZLSSOAndRefresh],
] as const)('a refused %s is replaced once for all who wait', async (key, ask, renewal) => {
  const world = startWorld()
  desk(world).devices.set('phone-1', signIn(world, 'wg_01').id)
  storage.set('deviceId', 'phone-1')
  storage.set('loginType', 'SMS')
  // The date has not moved, so the phone sees nothing wrong with the token. Only the backend's
  // refusal can set off the renewal.
  storage.set(key, 'refused')
  const replies = await Promise.all([ask(), ask()])
  expect(replies.map(({ code }) => code)).toEqual([0, 0])
  expect(sentTo(world, renewal)).toHaveLength(1)
})

test('where the worker backend gives no new tokens, the sign-in page opens', async () => {
  signIn(startWorld(), 'wg_01')
  startApp('/pages/my/changePassword')
  // The governance session is renewed with a ticket of the worker backend. Both tokens have to be
  // bad, and no login type left to renew the worker's, before the sign-in page is the only way on.
  storage.remove('loginType')
  storage.set('tokenJCZL', 'refused')
  storage.set('token', 'refused')
  await expect(askGovernance()).rejects.toMatchObject({ statusCode: 401 })
  await screen.findByText('登录已过期，请重新登录')
})

test('backends that are shown the token of another one end no session', async () => {
  const world = startWorld()
  signIn(world, 'wg_01')
  // Without a login type the session could not be renewed, so a 401 wrongly put down to the worker
  // backend would end it here.
  storage.remove('loginType')
  trouble(world, mallIntegralApi.getMallUserInfo, { status: 401 })
  trouble(world, imAccountApi.getIMUserFaceUrl, { status: 401 })
  await expect(mallIntegralApi.getMallUserInfo({ id: '' })).rejects.toMatchObject({ statusCode: 401 })
  await expect(imAccountApi.getIMUserFaceUrl({ userID: '' })).rejects.toMatchObject({ statusCode: 401 })
  expect(isLoginExpired()).toBe(false)
})

test('without a network the session waits for the next one', async () => {
  const { world } = openInTheMorning()
  trouble(world, loginApi.deviceIdLogin, { lost: true })
  // No status code means that no answer came at all, which says nothing about the phone or the
  // user. The trouble is over after one request, so the next call renews as usual.
  await expect(pointsApi.queryMyselfContent()).rejects.toMatchObject({ statusCode: undefined })
  expect(isLoginExpired()).toBe(false)
  expect((await pointsApi.queryMyselfContent()).code).toBe(0)
})

/** Trouble that is told in a reply like any other. */
const inTrouble = { refuse: '服务异常', code: 500 }

test('a worker backend in trouble signs nobody out', async () => {
  const { world } = openInTheMorning()
  trouble(world, loginApi.deviceIdLogin, inTrouble)
  // The code inside the reply reaches the caller as the status code. Being 500 and not 401, it
  // leaves the session alone.
  await expect(pointsApi.queryMyselfContent()).rejects.toMatchObject({ statusCode: 500 })
  expect(isLoginExpired()).toBe(false)
  expect((await pointsApi.queryMyselfContent()).code).toBe(0)
})

test('a border defence in trouble signs nobody out', async () => {
  const world = startWorld()
  signIn(world, userByAccount(world, '13800080001')!)
  pass(3)
  trouble(world, borderAuthApi.borderOtplogin, inTrouble)
  // What the caller gets is of no interest here, only that the user is still signed in afterwards.
  await borderAuthApi.getCurrentUserInfo().catch(() => undefined)
  expect([isBorderUser(), isLoginExpired()]).toEqual([true, false])
  expect((await borderAuthApi.getCurrentUserInfo()).code).toBe(0)
})

test('a page that the browser has kept starts anew where somebody else is signed in by now', async () => {
  const reload = vi.spyOn(location, 'reload').mockImplementation(() => undefined)
  signIn(startWorld(), 'wg_01')
  // The first launch entry is the one that listens for pageshow, so this test depends on the order
  // in lifecycle.ts.
  void lifecycle.launch![0]!()
  async function comeBack() {
    dispatchEvent(Object.assign(new Event('pageshow'), { persisted: true }))
    // The handler does not wait for the restart it begins, so the history has to settle before
    // anything is checked.
    await historySettled()
  }
  await comeBack()
  expect(reload).not.toHaveBeenCalled()
  // Another window has signed him in, while this one was asleep.
  localStorage.setItem('account', '"13800070005"')
  // The account was written past `storage`, as another window would do it. The handler notices by
  // comparing who is in before and after storage.refresh().
  await comeBack()
  expect(reload).toHaveBeenCalled()
})
