import { fireEvent, screen } from '@testing-library/vue'
import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { openApp, sentTo, signIn, startApp, startWorld, trouble } from '@test/app'
import { keyOf } from '@sandbox/machinery/play'
import { userByAccount, userByRole } from '@sandbox/prefecture/users'
import { loginApi, tobaccoAuthApi } from '@/features/accounts/api'
import { mallIntegralApi } from '@/features/personal/api'
import { openAddress, topPage } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { uniTodoApi } from './api'

const HOME = '/pages/home/index2'

test.each([
  ['ended', { tokenexp: 1 }, '/pages/login/index'],
  ['of the border defence alone', { token: '', qbgfUesrId: 'u1' }, '/strongBoderProtection/index'],
  ['missing', { token: '' }, '/pages/login/index'],
])('a session that is %s leads elsewhere, and nothing is asked', async (_, changes, path) => {
  const world = startWorld()
  signIn(world, 'wg_01')
  for (const [key, value] of Object.entries(changes)) storage.set(key as 'token', value as string)
  startApp(HOME)
  await expect.poll(() => topPage()!.path).toBe(path)
  // Where he is led, the newest version may be asked for.
  expect(world.calls.filter(({ key }) => !key.includes('/app-version/'))).toEqual([])
})

test('a link to the home of the border defence leads a worker to his own, and he stays signed in', async () => {
  openApp('/pages/home/search')
  openAddress('/strongBoderProtection/index', false)
  await expect.poll(() => topPage()!.path).toBe(HOME)
  await screen.findByText('总积分')
  expect(storage.get('token')).toBeTruthy()
})

/** What the header says beside the search. */
async function header() {
  const points = await screen.findByText('总积分')
  return points.closest('header')!.textContent!.replace(/\s+/g, ' ')
}

test.each([
  ['13800050002', /网格员.*网格编码 WG\d+/],
  ['13800070006', /松岭县烟草专卖局(?!.*经办人)/],
  ['13800070005', /云溪乡综治中心 ?班子成员/],
])('%s is told who he is', async (account, text) => {
  const world = startWorld()
  openApp(HOME, userByAccount(world, account)!, world)
  await expect.poll(header).toMatch(text)
})

test('long names are cut, and only who has a choice may change his post', async () => {
  const world = startWorld()
  const user = userByRole(world, 'cun_role1')
  user.name = '阿卜杜拉江'
  openApp(HOME, user, world)
  await expect.poll(header).toContain('阿卜杜拉.')
  expect(screen.queryByLabelText(/切换/)).toBeNull()
})

test('another role, given on another phone, changes the home tab when it is shown again', async () => {
  const world = startWorld()
  const user = userByAccount(world, '13800070005')!
  openApp(HOME, user, world)
  await screen.findByText('矛盾纠纷转办督办反馈')
  user.current = { orgId: 'org-990821100001', roleId: 'cun_role1' }
  topPage()!.shown = false
  await nextTick()
  topPage()!.shown = true
  await screen.findByText('案事件信息、处置上报')
  expect(await header()).toContain('党组织书记')
  expect(sentTo(world, uniTodoApi.QueryUniTodoIconNumCount).at(-1)).toEqual({
    currentRoleId: 'cun_role1',
  })
})

test('the counts are fresh for three minutes after each show', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  const { world } = openApp(HOME)
  await header()
  const counted = () => sentTo(world, uniTodoApi.QueryUniTodoIconNumCount).length
  await vi.advanceTimersByTimeAsync(300_000)
  expect(counted()).toBe(18)
  topPage()!.shown = false
  await nextTick()
  topPage()!.shown = true
  await vi.advanceTimersByTimeAsync(15_000)
  expect(counted()).toBe(20)
})

test('after a sign-in the home tab waits for the identity, and offers another try when it does not come', async () => {
  const world = startWorld()
  signIn(world, 'cun_role1')
  storage.remove('tokenJCZL', 'JCUserInfo', 'orgJCZL')
  trouble(world, loginApi.getLoginStatus, { lost: true })
  startApp(HOME)
  await fireEvent.click(await screen.findByText('重新加载'))
  await screen.findByText('案事件信息、处置上报')
})

test('the home of a tobacco bureau does not wait for its backend, and is no other one meanwhile', async () => {
  const world = startWorld()
  signIn(world, userByAccount(world, '13800070006')!)
  storage.remove('tokenSYZL', 'userIdSYZL', 'orgIdSYZL')
  trouble(world, tobaccoAuthApi.tobaccoSSOlogin, { delay: 1000 })
  startApp(HOME)
  await screen.findByText('涉烟治理专项')
  expect(storage.get('userIdSYZL')).toBeUndefined()
  await expect.poll(header).not.toMatch(/经办人/)
})

test('who has not chosen how he signs in is asked and has to answer', async () => {
  const world = startWorld()
  signIn(world, 'cun_role1')
  storage.remove('loginType')
  startApp(HOME)
  await fireEvent.click(await screen.findByText('本机免密登录'))
  await fireEvent.click(await screen.findByRole('button', { name: '确定' }))
  expect(storage.get('loginType')).toBe('NEVER')
})

test('the points mall gets to know a user once, and a failure keeps the figures', async () => {
  const world = startWorld()
  trouble(world, mallIntegralApi.integralInit, { delay: 500 })
  openApp(HOME, undefined, world)
  const spendable = await screen.findByText(/^可用积分 0 分 · 目前仅支持电信用户/)
  await expect.poll(() => spendable.textContent).not.toMatch(/积分 0 分/)
  const text = spendable.textContent
  trouble(world, mallIntegralApi.getMallUserInfo, { refuse: '系统维护' })
  topPage()!.shown = false
  await nextTick()
  topPage()!.shown = true
  await expect.poll(() => world.troubles.get(keyOf(mallIntegralApi.getMallUserInfo.row))).toEqual([])
  expect(spendable.textContent).toBe(text)
  expect(sentTo(world, mallIntegralApi.integralInit)).toHaveLength(1)
})

test('the search opens with what was typed, also with nothing', async () => {
  openApp(HOME)
  const field = await screen.findByPlaceholderText('请输入搜索内容')
  await fireEvent.update(field, '王军')
  await fireEvent.submit(field.closest('form')!)
  expect(topPage()).toMatchObject({ path: '/pages/home/search', query: { keyWord: '王军' } })
})
