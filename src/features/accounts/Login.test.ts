import { fireEvent, screen, waitFor } from '@testing-library/vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { openApp, reloadApp, sentTo, signIn, startApp, startWorld, trouble } from '@test/app'
import { write } from '@test/hands'
import type { OperationRow } from '@sandbox/machinery/play'
import { desk } from '@sandbox/accounts/desk'
import { residents } from '@sandbox/prefecture/residents'
import { DEMO_PASSWORD, userByAccount } from '@sandbox/prefecture/users'
import type { Trouble, World } from '@sandbox/machinery/world'
import { loginDecrypt } from '@/backend/ciphers'
import { loseSession } from '@/backend/session'
import { signOutMessaging } from '@/features/messaging/session'
import { modal } from '@/kit/dialogs'
import { openDatabase } from '@/kit/messaging/database'
import { goBack, openPage, relaunch, topPage } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { borderAuthApi, loginApi } from './api'
import { interrupt, takeInterrupted } from './interruption'
import { recallLogin } from './loginInformation'
import { signOut } from './signOut'

const LOGIN = '/pages/login/index'
const DIRECTOR = '13800030006'

const tap = async (name: string) => fireEvent.click((await screen.findAllByRole('button', { name }))[0]!)

async function signInByCode(world: World, account: string, typed?: string) {
  await write('请输入手机号', account)
  await tap('获取验证码')
  await waitFor(() => expect(desk(world).codes.get(account)).toBeDefined())
  await write('请输入验证码', typed ?? desk(world).codes.get(account)!.value)
  await tap('登录')
}

async function signInByPassword(account: string, password = DEMO_PASSWORD) {
  await tap('密码登录')
  await write('请输入手机号', account)
  await write('请输入密码', password)
  await tap('密码登录')
}

/** The phone has an id already, so that nobody has to be asked for it. */
beforeEach(() => storage.set('deviceId', 'phone-1'))
/** A sign-in to messaging that a test has left would keep the next one waiting. */
afterEach(signOutMessaging)

const stored = (...keys: Parameters<typeof storage.get>[0][]) =>
  Object.fromEntries(keys.map((key) => [key, storage.get(key)]))

test.each<[string, string, 'code' | 'password', string, object]>([
  ['a director', DIRECTOR, 'code', '/pages/home/index2', { account: DIRECTOR, userid: 'user-16' }],
  ['a director', DIRECTOR, 'password', '/pages/home/index2', { organizationId: 'org-990821100000' }],
  ['a lawyer', '13800070009', 'password', '/pages/home/index2', { roles: [{ id: 'legal-advice' }] }],
  [
    'a user of two organisations, into the first',
    '13800070005',
    'code',
    '/pages/home/index2',
    { organizationId: 'org-990821100000', organizationName: '云溪乡综治中心' },
  ],
  [
    'a border-defence account',
    '13800080001',
    'password',
    '/strongBoderProtection/index',
    { qbgfUserMobile: '13800080001', account: '13800080001', token: undefined },
  ],
])('%s (%s) signs in by %s', async (_, account, way, page, expected) => {
  const world = startWorld()
  startApp(LOGIN)
  if (way === 'code') await signInByCode(world, account)
  else await signInByPassword(account)
  await waitFor(() => expect(topPage()?.path).toBe(page))
  expect(stored(...(Object.keys(expected) as never[]))).toEqual(expected)
  // Trusted until a minute before the two hours are over.
  expect(Math.round((storage.get('tokenexp')! - Date.now()) / 1000)).toBeOneOf([7139, 7140])
})

test('whoever changes the number while he waits is not in as somebody else', async () => {
  const world = startWorld()
  startApp(LOGIN)
  userByAccount(world, '13800080002')!.isSignedIn = true
  trouble(world, loginApi.accountlogin, { delay: 500 })
  await signInByPassword('13800080001')
  await screen.findByText('登录中...')
  await write('请输入手机号', '13800080002')
  await waitFor(() => expect(topPage()?.path).toBe('/strongBoderProtection/index'))
  expect(storage.get('qbgfUserMobile')).toBe('13800080001')
})

test('a code that was put right while its sign-in got lost is not taken for a used one', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const world = startWorld()
  startApp(LOGIN)
  trouble(world, loginApi.verificationLogin, { delay: 300, lost: true })
  await signInByCode(world, DIRECTOR)
  await screen.findByText('登录中...')
  await write('请输入验证码', '000000')
  await waitFor(() => expect(screen.queryByText('登录中...')).toBeNull())
  world.troubles.clear()
  await tap('登录')
  await screen.findByText(/^登录失败./)
  expect(document.body.textContent).not.toContain('刚才的登录没有完成')
})

test('a sign-in that no server answers does not read like a wrong password', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  trouble(startWorld(), loginApi.accountlogin, { status: 502 })
  startApp(LOGIN)
  await signInByPassword(DIRECTOR)
  await screen.findByText('服务器繁忙，请稍后重试')
})

test('the governance session follows the sign-in, and the phone is bound to its user', async () => {
  const world = startWorld()
  startApp(LOGIN)
  await signInByPassword(DIRECTOR)
  await waitFor(() =>
    expect(stored('tencent_im_id', 'IMUserID', 'JCZLBusinessRoleId')).toEqual({
      tencent_im_id: 'im-user-16',
      IMUserID: 'im-user-16',
      JCZLBusinessRoleId: 'xiangjizongzhizhongxin_06',
    }),
  )
  expect(desk(world).devices.get('phone-1')).toBe('user-16')
  expect(JSON.stringify({ ...localStorage })).not.toContain(DEMO_PASSWORD)
})

const { getLoginStatus } = loginApi
test.each<[string, string, { row: OperationRow } | undefined, Trouble]>([
  ['登录失败账号或密码错误', 'nobody', undefined, {}],
  ['账号已停用，无法登录，请联系单位管理员处理', '13800090001', undefined, {}],
  ['登录失败', DIRECTOR, loginApi.accountlogin, { lost: true }],
  ['登录失败', DIRECTOR, getLoginStatus, { status: 500 }],
  ['登录失效，请联系系统管理员处理', DIRECTOR, getLoginStatus, { refuse: '无' }],
  ['登录失败系统维护', '13800080001', borderAuthApi.getOtpToolCode, { refuse: '系统维护' }],
  ['登录失败,无账户信息', '13800080001', borderAuthApi.borderOtplogin, { refuse: '无' }],
])('"%s": %s stays on the page without a session', async (text, account, operation, next) => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const world = startWorld()
  if (operation) trouble(world, operation, next)
  startApp(LOGIN)
  await signInByPassword(account)
  await screen.findByText(text)
  await waitFor(() => expect(stored('token', 'tokenexp', 'tokenJCZL')).toEqual({}))
  expect(topPage()?.path).toBe(LOGIN)
  expect(screen.queryByText('登录中...')).toBeNull()
})

test('whoever signs in by code sends the password that the form holds only to choose an organisation', async () => {
  const world = startWorld()
  startApp(LOGIN)
  await tap('密码登录')
  await write('请输入手机号', '13800070005')
  await write('请输入密码', DEMO_PASSWORD)
  await tap('验证码登录')
  await write('请输入手机号', '13800070005')
  await tap('获取验证码')
  await waitFor(() => expect(desk(world).codes.get('13800070005')).toBeDefined())
  await write('请输入验证码', desk(world).codes.get('13800070005')!.value)
  await tap('登录')
  await waitFor(() => expect(topPage()?.path).toBe('/pages/home/index2'))
  expect(sentTo(world, loginApi.verificationLogin)).toMatchObject([{ password: '' }])
  const [choice] = sentTo(world, loginApi.accountlogin) as [{ password: string; encipher: string }]
  expect([choice.encipher, loginDecrypt(atob(choice.password))]).toEqual(['YES', DEMO_PASSWORD])
})

test.each([
  ['sent', '密码登录'],
  ['only typed', '验证码登录'],
])('a password that was %s goes with no other number, and is not kept for it', async (_, next) => {
  const world = startWorld()
  startApp(LOGIN)
  await tap('密码登录')
  await write('请输入手机号', DIRECTOR)
  await write('请输入密码', 'wrong-1')
  await tap(next)
  if (next === '密码登录') await screen.findByText('登录失败账号或密码错误')
  await tap('验证码登录')
  await signInByCode(world, '13800070005')
  await waitFor(() => expect(sentTo(world, loginApi.verificationLogin)).toHaveLength(1))
  await waitFor(() => expect(screen.queryByText('登录中...')).toBeNull())
  const { password } = sentTo(world, loginApi.accountlogin).at(-1) as { password: string }
  expect(loginDecrypt(atob(password))).toBe('')
  expect((await recallLogin('phone-1')).password).toBe('')
})

test('a password that was refused is not remembered by a sign-in with a code', async () => {
  const world = startWorld()
  startApp(LOGIN)
  await signInByPassword(DIRECTOR, 'wrong-1')
  await screen.findByText('登录失败账号或密码错误')
  await tap('验证码登录')
  await signInByCode(world, DIRECTOR)
  await waitFor(() => expect(topPage()?.path).toBe('/pages/home/index2'))
  expect((await recallLogin('phone-1')).password).toBe('')
})

test('the phone closes the app while its user copies the code: number and countdown are there again', async () => {
  const world = startWorld()
  startApp(LOGIN)
  await write('请输入手机号', DIRECTOR)
  await tap('获取验证码')
  await screen.findByText(/秒后重新获取/)
  await reloadApp()
  await screen.findByDisplayValue(DIRECTOR)
  await screen.findByText(/秒后重新获取/)
  await write('请输入验证码', desk(world).codes.get(DIRECTOR)!.value.replace(/...$/, ' $& '))
  await tap('登录')
  await waitFor(() => expect(topPage()?.path).toBe('/pages/home/index2'))
})

test('whoever puts his number right after a refusal need not type his password again', async () => {
  startWorld()
  startApp(LOGIN)
  await signInByPassword('13800030009')
  await screen.findByText('登录失败账号或密码错误')
  await write('请输入手机号', DIRECTOR)
  await tap('密码登录')
  await waitFor(() => expect(topPage()?.path).toBe('/pages/home/index2'))
})

test('a phone that belongs to somebody else now signs nobody in for the user before', async () => {
  const world = startWorld()
  signIn(world, 'wg_01')
  desk(world).devices.set('phone-1', userByAccount(world, DIRECTOR)!.id)
  storage.set('loginType', 'NEVER')
  startApp(LOGIN)
  await tap('免密登录')
  await screen.findByText('登录失败本机已绑定其他账号')
  expect(storage.get('token')).toBeUndefined()
})

test('whoever has gone on with another phone gets in again by a code where he needed none', async () => {
  const world = startWorld()
  const { account } = signIn(world, 'wg_01')
  storage.set('loginType', 'NEVER')
  startApp(LOGIN)
  trouble(world, loginApi.deviceIdLogin, { refuse: '系统繁忙', code: 500 })
  await tap('免密登录')
  await screen.findByText('登录失败系统繁忙')
  await tap('免密登录')
  await screen.findByText('登录失败本机未绑定账号')
  await tap('获取验证码')
  await screen.findByText('获取验证码成功')
  await write('请输入验证码', desk(world).codes.get(account)!.value)
  await tap('登录')
  await waitFor(() => expect(topPage()?.path).toBe('/pages/home/index2'))
  expect(storage.get('account')).toBe(account)
})

test('who used the phone before leaves neither messages nor number and password to an account of the border defence alone', async () => {
  startWorld()
  startApp(LOGIN)
  await signInByPassword(DIRECTOR)
  await waitFor(() => expect(topPage()?.path).toBe('/pages/home/index2'))
  ;(await openDatabase('user/im-director')).close()
  relaunch(LOGIN)
  // What is not gone as the app loads anew stays.
  const reload = vi.spyOn(location, 'reload')
  const left = new Promise((tell) => {
    reload.mockImplementation(() => tell(Promise.all([indexedDB.databases(), recallLogin('phone-1')])))
  })
  await signInByPassword('13800080001')
  expect(await left).toEqual([
    expect.not.arrayContaining([expect.objectContaining({ name: 'user/im-director' })]),
    { account: '13800080001', password: '' },
  ])
  reload.mockRestore()
})

test('an account of the border defence alone can sign out', async () => {
  startWorld()
  startApp(LOGIN)
  await signInByPassword('13800080001')
  await tap('退出登录')
  await tap('确认')
  await screen.findByText('欢迎来到')
  expect(stored('tokenQBGF', 'tokenexp')).toEqual({})
})

test('a code works once, only as sent and for five minutes', async () => {
  const world = startWorld()
  startApp(LOGIN)
  await signInByCode(world, DIRECTOR, '000')
  await screen.findByText('登录失败验证码错误')
  await fireEvent.click(await screen.findByText(/秒后重新获取/))
  await screen.findByText('请稍后重试')
  const code = desk(world).codes.get(DIRECTOR)!
  code.end = world.now() - 1
  await write('请输入验证码', code.value)
  await tap('登录')
  await screen.findByText('登录失败验证码已过期')
  expect(sentTo(world, loginApi.getYzm)).toHaveLength(1)
})

test.each<[string, string, { row: OperationRow }, Trouble, string?]>([
  ['the reply', DIRECTOR, loginApi.verificationLogin, { unheard: true }],
  ['what follows it', DIRECTOR, getLoginStatus, { lost: true }],
  ['the choice of an organisation', '13800070005', loginApi.accountlogin, { unheard: true }, '请重新获取'],
])('a code whose sign-in has lost %s is no wrong one', async (_, account, operation, next, advice) => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const world = startWorld()
  trouble(world, operation, next)
  startApp(LOGIN)
  await signInByCode(world, account)
  await screen.findByText('登录失败')
  await waitFor(() => expect(screen.queryByText('登录中...')).toBeNull())
  await tap('登录')
  if (advice) await screen.findByText(new RegExp(advice))
  else await waitFor(() => expect(topPage()?.path).toBe('/pages/home/index2'))
})

test('incomplete forms are told and not sent', async () => {
  const world = startWorld()
  startApp(LOGIN)
  await tap('获取验证码')
  await screen.findByText('请输入手机号', { selector: '[role=status] *' })
  await write('请输入手机号', '1380003')
  await tap('获取验证码')
  await screen.findByText('请正确输入手机号')
  await tap('登录')
  await screen.findByText('数据校验失败')
  expect(world.calls.filter(({ name }) => name !== 'getUpdateinfo')).toEqual([])
})

test('a phone with an id of its own asks before it tells it', async () => {
  const world = startWorld()
  storage.remove('deviceId')
  startApp(LOGIN)
  await signInByPassword(DIRECTOR)
  await screen.findByText(/^登录时会记录本机标识/)
  await tap('暂不登录')
  expect(sentTo(world, loginApi.accountlogin)).toEqual([])
  await tap('密码登录')
  await tap('确定')
  await waitFor(() => expect(storage.get('deviceId')).toBe(storage.get('installationId')))
  await waitFor(() => expect(topPage()?.path).toBe('/pages/home/index2'))
})

test.each([
  ['SMS', '登录', '请输入验证码'],
  ['PASSWORD', '密码登录', '请输入密码'],
  ['NEVER', '免密登录', undefined],
] as const)('the choice "%s" greets the user and offers "%s"', async (type, button, field) => {
  const world = startWorld()
  const user = signIn(world, 'wg_01')
  desk(world).devices.set('phone-1', user.id)
  storage.set('loginType', type)
  startApp(LOGIN)
  await screen.findByText(`${user.account} ，用户您好`)
  expect(screen.queryByPlaceholderText('请输入手机号')).toBeNull()
  if (field) await screen.findByPlaceholderText(field)
  else {
    await tap(button)
    await waitFor(() => expect(topPage()?.path).toBe('/pages/home/index2'))
    // Whoever gets the phone after him has to say who he is.
    await signOut()
    await screen.findByPlaceholderText('请输入手机号')
    return
  }
  await tap('切换其他账户')
  expect((await screen.findByPlaceholderText<HTMLInputElement>('请输入手机号')).value).toBe('')
})

test.each([
  [
    'what he sends',
    '登录已过期，请重新登录',
    () => {
      storage.set('tokenJCZL', 'refused')
      storage.set('token', 'refused')
      void tap('添加')
    },
  ],
  ['another phone', '账号在其他设备登录', () => loseSession('账号在其他设备登录')],
])('whoever is signed out by %s while he writes goes on once he has signed in again', async (_, why, end) => {
  const { world } = openApp('/disputesResolvePlatform/spearAdjustableCenter/addPeople/addApplicant')
  const [resident] = residents(world).values()
  await write('请输入证件号码', resident!.idCard)
  await screen.findByDisplayValue(resident!.name)
  end()
  await screen.findByText(why, { selector: 'p:not([role])' })
  await signInByPassword(DIRECTOR)
  await screen.findByDisplayValue(resident!.idCard)
  await tap('添加')
  await screen.findByText('添加当事人信息成功！')
})

test('the password is remembered for its account only, in protected storage, and not shown', async () => {
  startWorld()
  startApp(LOGIN)
  await signInByPassword(DIRECTOR)
  await waitFor(() => expect(topPage()?.path).toBe('/pages/home/index2'))
  relaunch(LOGIN)
  await tap('密码登录')
  const password = await screen.findByPlaceholderText<HTMLInputElement>('请输入密码')
  await waitFor(() => expect(password.value).toBe(DEMO_PASSWORD))
  expect(screen.queryByRole('button', { name: '显示密码' })).toBeNull()
  await write('请输入手机号', '13800030001')
  expect(password.value).toBe('')
  await screen.findByRole('button', { name: '显示密码' })

  await signOut()
  expect(await recallLogin('phone-1')).toEqual({ account: DIRECTOR, password: '' })
})

test('a password that the browser has filled in is not shown, nor what somebody has made of it', async () => {
  startWorld()
  startApp(LOGIN)
  await tap('密码登录')
  const password = await screen.findByPlaceholderText<HTMLInputElement>('请输入密码')
  // Vue takes an event of the millisecond in which the field appears for an older one.
  await new Promise((resolve) => setTimeout(resolve, 2))
  const isFilledIn = vi.spyOn(password, 'matches').mockReturnValue(true)
  await fireEvent.update(password, DEMO_PASSWORD)
  isFilledIn.mockReturnValue(false)
  await fireEvent.update(password, `${DEMO_PASSWORD}1`)
  expect(screen.queryByRole('button', { name: '显示密码' })).toBeNull()
  await tap('验证码登录')
  await tap('密码登录')
  await screen.findByDisplayValue(`${DEMO_PASSWORD}1`)
  expect(screen.queryByRole('button', { name: '显示密码' })).toBeNull()
  await write('请输入密码', '')
  await write('请输入密码', 'typed')
  await tap('显示密码')
  expect((await screen.findByDisplayValue<HTMLInputElement>('typed')).type).toBe('text')
})

test('the next user of a phone finds nothing of the one before', async () => {
  const reload = vi.spyOn(location, 'reload').mockImplementation(() => undefined)
  const user = signIn(startWorld(), 'wg_01')
  storage.set('loginType', 'NEVER')
  storage.set('orgJCZLSet', [user.current.orgId] as never)
  storage.set(`im-${user.id}_DisableNotify` as never, true as never)
  const caches = new Set(['files', 'shared'])
  vi.stubGlobal('caches', {
    open: async () => ({ keys: async () => [] }),
    delete: async (name: string) => caches.delete(name),
  })
  startApp(LOGIN)
  await tap('切换其他账户')
  await signInByPassword(DIRECTOR)
  await waitFor(() => expect(reload).toHaveBeenCalled())
  expect(location.hash).toBe('#/pages/home/index2')
  expect(storage.get('loginType')).toBeUndefined()
  const kept = Object.entries({ ...localStorage }).filter(([key, value]) =>
    [user.id, user.name, user.account, user.current.orgId].some((mark) => (key + value).includes(mark)),
  )
  expect(kept).toEqual([[`im-${user.id}_DisableNotify`, 'true']])
  // Nor the document that another app has handed over meanwhile.
  expect([...caches]).toEqual(['files'])
})

test('the link that led to the first sign-in on a phone is followed after it', async () => {
  startWorld()
  startApp('/grassrootsGovernance/eventReport/eventhandle/view/view?id=event-1')
  interrupt()
  await signInByPassword(DIRECTOR)
  await waitFor(() => expect(topPage()?.path).toContain('/view/view'))
})

test.each([
  ['on a list', '/office/documentFlow/receive/index', false],
  ['above the news', '/pages/newsCenter/index', true],
] as const)('whose session ended %s finds the tab that he was reading', async (_, path, isAbove) => {
  openApp(path)
  const read = (await screen.findAllByRole('tab')).at(-1)!
  await fireEvent.click(read)
  if (isAbove) openPage('/pages/my/changePassword')
  interrupt()
  await waitFor(() => expect(read.isConnected).toBe(false))
  await takeInterrupted()!()
  if (isAbove) goBack()
  await waitFor(() => expect(screen.getByRole('tab', { selected: true }).textContent).toBe(read.textContent))
})

test('what a page asked is gone with it when the session ends', async () => {
  openApp('/pages/workInformation/addReport')
  void modal('是否离开？')
  await screen.findByText('是否离开？')
  loseSession('账号在其他设备登录')
  await waitFor(() => expect(topPage()?.path).toBe(LOGIN))
  await waitFor(() => expect(screen.queryByText('是否离开？')).toBeNull())
})
