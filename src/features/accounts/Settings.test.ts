import { fireEvent, screen, waitFor } from '@testing-library/vue'
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { openApp, sentTo, signIn, startApp, startWorld, trouble } from '@test/app'
import { connectMessaging } from '@test/chats'
import { write } from '@test/hands'
import { userByAccount } from '@sandbox/prefecture/users'
import { systemUserApi } from '@/backend/userApi'
import { systemInfo, uuid } from '@/kit/device'
import { localFiles } from '@/kit/localFiles'
import { openPage, pressBack, topPage } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { DAY, newSending } from '@/backend/sendings'
import { uniTodoApi } from '@/features/home/api'
import { fetchToDoReminder } from '@/features/home/toDoCounters'
import { tryLogin } from '@/features/messaging/session'
import { workReportApi } from '@/features/news/api'
import { loginApi } from './api'
import { recallLogin, rememberLogin } from './loginInformation'
import { bindDevice } from './loginTypes'

const SETTINGS = '/pages/my/index2'
const tap = async (text: string) => fireEvent.click(await screen.findByText(text))

/** Somebody with two organisations and two roles in each. */
function openAsBoth(page: Parameters<typeof openApp>[0]) {
  const world = startWorld()
  return openApp(page, userByAccount(world, '13800070005'), world)
}

test('shows who is signed in, and offers another organisation only to those who have one', async () => {
  const { user, unmount } = openApp(SETTINGS)
  await screen.findByText(user.name)
  screen.getByText('综治中心主任')
  await waitFor(() => expect(storage.get('orgJCZLSet')).toHaveLength(1))
  expect(screen.queryByText('切换单位')).toBeNull()
  unmount()

  const { world } = openAsBoth(SETTINGS)
  await screen.findByText('切换单位')
  // They are known without a signal, too.
  trouble(world, systemUserApi.getUserInfo, { lost: true })
  await tap('切换单位')
  await screen.findByText('王家湾村')
})

test('a form that is left on its way waits for its user, also when he acts for another organisation', async () => {
  const { world } = openAsBoth('/pages/workInformation/addReport')
  await write('请填写工作动态标题', '走访')
  await write('请填写工作内容', '走访三户。')
  trouble(world, workReportApi.addWorkReport, { unheard: true })
  await tap('提交')
  pressBack()
  await tap('离开')
  openPage('/pages/my/changeOrg')
  await tap('选择该单位')
  await screen.findByText('单位切换成功')
  openPage('/pages/workInformation/addReport')
  await tap('继续')
  await screen.findByDisplayValue('走访三户。')
})

test('long names are cut, missing ones named', async () => {
  const { user } = openApp(SETTINGS)
  storage.set('JCUserInfo', { ...storage.get('JCUserInfo')!, name: '欧阳司马诸葛' })
  storage.set('JCZLBusinessRoleName', '一二三四五六七八九十一')
  await screen.findByText('欧阳司马..')
  await screen.findByText('一二三四五六七八九十..')
  storage.remove('JCUserInfo', 'JCZLBusinessRoleName')
  await screen.findByText('用户名')
  await screen.findByText('未设置')
  expect(user.name).not.toBe('用户名')
})

test('the chosen way to sign in is told to the server and kept on the phone even when that fails', async () => {
  const { world } = openApp(SETTINGS)
  storage.set('deviceId', 'phone-1')
  await tap('更改登录方式')
  await tap('本机免密登录')
  await tap('确定')
  await screen.findByText('设置成功')
  expect(sentTo(world, loginApi.updateLoginType)).toMatchObject([{ type: 'NEVER', deviceId: 'phone-1' }])

  trouble(world, loginApi.updateLoginType, { lost: true })
  await tap('更改登录方式')
  await tap('定期认证登录')
  await tap('确定')
  await screen.findByText('设置失败')
  expect(storage.get('loginType')).toBe('FORCE')
})

test('signs out after a question, which tells what goes with the user', async () => {
  openApp(SETTINGS)
  const photo = uuid()
  await localFiles.keep(photo, 'river.png', new Blob(['river']))
  const typed = { files: JSON.stringify([{ id: photo, type: 'image/png' }]) }
  const texts = { 'files 0': { typed, before: {}, found: {} } }
  const draft = { page: 1, popup: '', time: Date.now(), address: '/', texts, sending: newSending() }
  storage.set('written', [{ ...draft, time: Date.now() - DAY }])
  await tap('退出登录')
  await screen.findByText('是否确认退出登录？')
  const shield = document.querySelector('.shield')
  await tap('取消')
  // A second tap reaches nothing behind the question.
  expect(document.querySelector('.shield')).not.toBe(shield)
  expect(storage.get('token')).toBeDefined()
  storage.set('written', [draft])
  await tap('退出登录')
  await screen.findByText('有填写的内容还没能确认是否已提交，退出后将不再保留。是否确认退出登录？')
  await tap('确认')
  await screen.findByText('欢迎来到')
  expect([storage.get('token'), storage.get('written')]).toEqual([undefined, undefined])
  await expect.poll(async () => (await localFiles.sizes()).size).toBe(0)
})

test('whoever signs out can no longer be signed in by the id that the phone keeps', async () => {
  const { world } = openApp(SETTINGS)
  await loginApi.updateDeviceId({ deviceId: 'phone-1', userId: '' })
  expect((await loginApi.deviceIdLogin({ deviceId: 'phone-1' })).code).toBe(0)
  trouble(world, loginApi.updateDeviceId, { delay: 500 })
  await tap('退出登录')
  await tap('确认')
  await screen.findByText('正在退出...')
  await screen.findByText('欢迎来到')
  expect((await loginApi.deviceIdLogin({ deviceId: 'phone-1' })).desc).toBe('本机未绑定账号')
  const { deviceId } = sentTo(world, loginApi.updateDeviceId).at(-1) as { deviceId: string }
  expect(JSON.stringify(localStorage)).not.toContain(deviceId)
})

test('whoever signs out without a signal leaves no id on the phone that would sign him in', async () => {
  const { world } = openApp(SETTINGS)
  storage.set('deviceId', 'phone-1')
  storage.set('installationId', 'phone-1')
  storage.set('deviceInfo', { ...systemInfo(), statusBarHeight: 0 })
  await rememberLogin('phone-1', '13800050001', 'password', '')
  trouble(world, loginApi.updateDeviceId, { lost: true })
  await tap('退出登录')
  await tap('确认')
  await screen.findByText('欢迎来到')
  expect(JSON.stringify(localStorage)).not.toContain('phone-1')
  expect((await recallLogin('phone-1')).account).toBe('')
})

test('an old phone that is started again does not take its user from the one to which he has moved', async () => {
  const world = startWorld()
  storage.set('deviceId', 'phone-1')
  signIn(world, 'wg_01')
  const { unmount } = startApp('/pages/home/index2')
  await expect.poll(() => storage.get('deviceBound')).toBe('phone-1')
  unmount()
  await loginApi.updateDeviceId({ deviceId: 'phone-2', userId: '' })
  startApp('/pages/home/index2')
  await expect.poll(() => sentTo(world, loginApi.getLoginStatus).length).toBeGreaterThan(1)
  expect((await loginApi.deviceIdLogin({ deviceId: 'phone-2' })).code).toBe(0)
})

test('whoever comes back to a phone while its binding gets lost has it with the next start', async () => {
  const world = startWorld()
  storage.set('deviceId', 'phone-1')
  signIn(world, 'wg_01')
  await bindDevice('phone-1')
  await loginApi.updateDeviceId({ deviceId: 'phone-2', userId: '' })
  trouble(world, loginApi.updateDeviceId, { lost: true })
  await bindDevice('phone-1')
  startApp('/pages/home/index2')
  await expect.poll(async () => (await loginApi.deviceIdLogin({ deviceId: 'phone-1' })).code).toBe(0)
})

test('a session that has ended leads to the sign-in page', async () => {
  signIn(startWorld(), 'wg_01')
  storage.set('tokenexp', 1)
  startApp(SETTINGS)
  await waitFor(() => expect(topPage()?.path).toBe('/pages/login/index'))
})

test('another organisation brings its own identity', async () => {
  const { world } = openAsBoth('/pages/my/changeOrg')
  await tap('当前单位')
  await screen.findByText('点击了当前单位')
  expect(sentTo(world, systemUserApi.selectOrgAuthid)).toEqual([])

  await fireEvent.update(screen.getByPlaceholderText('请输入搜索内容'), '王家湾')
  expect(screen.queryByText('云溪乡综治中心')).toBeNull()
  storage.set('todoListCount', 7)
  trouble(world, loginApi.loginJCZLSSO, { lost: true })
  await tap('选择该单位')
  await screen.findByText('单位切换未完成，请重试')
  expect(topPage()?.path).toBe('/pages/my/changeOrg')

  // Neither what was counted for the old post stays, nor what is still on its way.
  trouble(world, uniTodoApi.handleGetUniTodoList, { delay: 300 })
  const late = fetchToDoReminder()
  for (let i = 0; i < 5; i++) trouble(world, uniTodoApi.handleGetUniTodoList, { status: 500 })
  await tap('选择该单位')
  await screen.findByText('单位切换成功')
  await late
  expect(storage.get('todoListCount')).toBeUndefined()
  expect(topPage()?.path).toBe('/pages/home/index2')
  expect(storage.get('orgJCZL')).toMatchObject({ name: '王家湾村', properties: 4 })
  expect(storage.get('JCZLBusinessRoleId')).toBe('cun_role1')
  expect(storage.get('orgJCZLRoles')?.map(({ id }) => id)).toEqual(['cun_role1', 'cun_role8'])
})

test('whoever acts for another organisation is not reminded again of what he has agreed to today', async () => {
  const PERSONS = '/grassrootsGovernance/needHelpPersonnel/hookUp/index'
  openAsBoth(PERSONS)
  await fireEvent.click(await screen.findByRole('checkbox'))
  await waitFor(() => expect(screen.queryByRole('checkbox')).toBeNull())
  openPage('/pages/my/changeOrg')
  await tap('选择该单位')
  await screen.findByText('单位切换成功')
  await waitFor(() => expect(topPage()?.path).toBe('/pages/home/index2'))
  openPage(PERSONS)
  await screen.findByText('暂无帮扶对象数据')
  expect(screen.queryByText('知晓并同意')).toBeNull()
})

test('another organisation that comes late waits for the end of what the user has begun meanwhile', async () => {
  const { world } = openAsBoth(SETTINGS)
  openPage('/pages/my/changeOrg')
  trouble(world, systemUserApi.selectOrgAuthid, { delay: 200 })
  await tap('选择该单位')
  pressBack()
  openPage('/pages/workInformation/addReport')
  await screen.findByText('单位切换成功')
  await nextTick()
  expect(topPage()?.path).toBe('/pages/workInformation/addReport')
  pressBack()
  await waitFor(() => expect(topPage()?.path).toBe('/pages/home/index2'))
})

test('whoever has one organisation is taken back', async () => {
  openApp('/pages/my/changeOrg')
  await screen.findByText('单位信息错误')
  await waitFor(() => expect(topPage()?.path).not.toBe('/pages/my/changeOrg'))
})

test('another role holds once the server has accepted it', async () => {
  const { world } = openAsBoth('/pages/my/changeRole')
  await tap('当前使用角色')
  await screen.findByText('点击了当前使用角色')
  trouble(world, systemUserApi.selectRoleChange, { refuse: '角色已停用' })
  await tap('选择该角色')
  await screen.findByText('角色已停用')
  expect(storage.get('JCZLBusinessRoleId')).toBe('xiangjizongzhizhongxin_05')
  await tap('选择该角色')
  await screen.findByText('角色切换成功')
  expect(storage.get('JCUserInfo')?.lastLoginRoles?.roleId).toBe('xiangjizongzhizhongxin_02')
})

test('a new picture shows in the settings at once', async () => {
  const { world, user } = openApp('/pages/my/avatar')
  connectMessaging(world)
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    Object.defineProperty(this, 'files', { value: [new File(['x'], 'me.png', { type: 'image/png' })] })
    this.onchange!(new Event('change'))
  })
  // The app has just started, and messaging signs in only by now.
  await tap('从相册选择')
  await tryLogin()
  await screen.findByText('上传成功')
  pressBack()
  await tap('继续填写')
  await tap('保存头像设置')
  await screen.findByText('保存成功')
  await waitFor(() => expect(topPage()?.path).toBe(SETTINGS))
  expect((await screen.findAllByAltText('头像')).at(-1)!.getAttribute('src')).toBe(user.face)
})
