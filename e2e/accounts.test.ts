/*
 * Walks through the account pages as a user would: signing in by SMS code or by password, signing
 * out, changing user and role on one phone, and storing a new picture. Each test starts from a
 * page that takePhone hands over and finds its way by visible text, roles and placeholders. The
 * SMS code is read back from the server's sandbox page, so no real message has to arrive. A
 * sign-in on the form is followed by chooseLoginType before the tabs are used, because that
 * question stands in the way.
 */
import type { Page } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { seen, takePhone } from './phone'

/** Nobody else's phone: messaging ends the session on the one that a user had before. */
const DIRECTOR = '13800070001'
const BOTH = '13800070005'

/** The sandbox shows what its text messages say. */
async function codeFor(phone: Page, account: string) {
  // Asked over HTTP beside the page, so the phone stays on its sign-in form while the code is
  // looked up.
  const page = await (await phone.request.get(`${inject('origin')}/sandbox/accounts`)).text()
  // The account is found as the whole text of an element, and the first bold six digits behind it
  // are its code. An account that is not listed leaves no second part after the split, so the test
  // stops here with an error instead of filling in a wrong code.
  return page.split(`>${account}<`)[1]!.match(/<b>(\d{6})<\/b>/)![1]!
}

/** The home tab asks for it after the first sign-in on a phone. */
async function chooseLoginType(phone: Page) {
  await phone.getByText('定期认证登录').tap()
  await phone.getByRole('button', { name: '确定' }).tap()
}

test('signs in by SMS code on a new phone, stays signed in, and signs out', async () => {
  // With null in place of an account, the test meets the sign-in form first.
  const phone = await takePhone('/grassrootsGovernance/gridManagement/grid/index', null)
  await phone.getByPlaceholder('请输入手机号').fill(DIRECTOR)
  await phone.getByText('获取验证码').tap()
  await phone.getByRole('button', { name: '确定' }).tap()
  // The countdown shows that a code was asked for; read before that, the sandbox might not list it
  // yet.
  await phone.getByText('秒后重新获取').waitFor()
  await phone.getByPlaceholder('请输入验证码').fill(await codeFor(phone, DIRECTOR))
  // Without exact, the name would also match 密码登录, which contains it.
  await phone.getByRole('button', { name: '登录', exact: true }).tap()
  // The link that was opened waits below the sign-in.
  await phone.getByRole('article').first().waitFor()
  expect(phone.url()).toContain('/gridManagement/grid/index')
  await phone.getByRole('button', { name: '返回' }).tap()
  await chooseLoginType(phone)

  const settings = phone.getByRole('navigation').getByText('设置')
  await settings.tap()
  await seen(phone, '云溪乡综治中心').waitFor()
  // A reload drops all that the page holds in memory, so the name can come back only if the
  // sign-in outlives the page.
  await phone.reload()
  await seen(phone, '云溪乡综治中心').waitFor()

  // Visited and left again, so that a page of the signed-in user lies ahead in the history when
  // the test goes forward after signing out.
  await phone.getByText('修改密码').tap()
  await phone.getByText('旧密码').waitFor()
  await phone.goBack()
  await phone.getByText('退出登录').tap()
  await phone.getByRole('button', { name: '确认' }).tap()
  await phone.getByText('欢迎来到').waitFor()
  await phone.goForward()
  expect(phone.url()).toContain('/pages/login/index')
  // A new hash changes the route without loading the document again, so the running app itself has
  // to turn the visitor away. The address is polled first because count() below does not wait.
  await phone.evaluate(() => (location.hash = '/pages/my/changePassword'))
  await expect.poll(() => phone.url()).toContain('/pages/login/index')
  expect(await phone.getByText('旧密码').count()).toBe(0)
})

test.each<[string, () => unknown]>([
  ['another app that keeps nothing for it', () => null],
  [
    'a browser that refuses to',
    () => {
      throw new Error('Access is denied for this document')
    },
  ],
])('signs in within %s', async (_, get) => {
  const phone = await takePhone('', null)
  // The template pastes the source text of the getter into the script, so the getter can use
  // nothing from outside its own body. Init scripts run before the page's own ones, from the next
  // load on; hence the reload, as the document that is already open still has the real storage.
  await phone.addInitScript(
    `Object.defineProperty(window, 'localStorage', { get: ${get}, configurable: true })`,
  )
  await phone.reload()
  await phone.getByText('密码登录').tap()
  await phone.getByPlaceholder('请输入手机号').fill(DIRECTOR)
  await phone.getByPlaceholder('请输入密码').fill('Lanjiang@2026')
  // Several elements may carry this name, and Playwright refuses to act on a locator that matches
  // more than one.
  await phone.getByRole('button', { name: '密码登录' }).first().tap()
  await phone.getByRole('button', { name: '确定' }).tap()
  await chooseLoginType(phone)
  await phone.getByRole('navigation').getByText('设置').tap()
  await seen(phone, '云溪乡综治中心').waitFor()
})

test('another user of the same phone starts afresh, and acts in another role', async () => {
  const phone = await takePhone('/pages/home/index2')
  // A page of the same context shares cookies and storage, as a second tab does. It holds a
  // half-filled form of the user who is about to leave.
  const other = await phone.context().newPage()
  await other.goto(`${inject('origin')}/#/pages/my/changePassword`)
  await other.getByPlaceholder('请输入新密码').fill('half')
  await phone.bringToFront()
  await phone.getByRole('navigation').getByText('设置').tap()
  await phone.getByText('退出登录').tap()
  await phone.getByRole('button', { name: '确认' }).tap()
  await phone.getByRole('button', { name: '密码登录' }).tap()
  await phone.getByPlaceholder('请输入手机号').fill(BOTH)
  await phone.getByPlaceholder('请输入密码').fill('Lanjiang@2026')
  await phone.getByRole('button', { name: '密码登录' }).first().tap()
  await phone.getByRole('button', { name: '确定' }).tap()
  await chooseLoginType(phone)

  // A second window, and the browser's history, know the former user no more.
  await seen(other, '云溪乡综治中心').waitFor()
  expect(await other.getByPlaceholder('请输入新密码').count()).toBe(0)
  await other.goBack()
  // That something does not happen can't be awaited; the pause gives a late return to the old page
  // time to show.
  await other.waitForTimeout(500)
  expect(other.url()).not.toContain('changePassword')
  await other.close()

  const settings = phone.getByRole('navigation').getByText('设置')
  await settings.tap()
  await seen(phone, '班子成员').waitFor()
  await phone.goto(`${inject('origin')}/#/pages/my/changeRole`)
  await phone.getByText('选择该角色').tap()
  await phone.getByText('角色切换成功').waitFor()
  await settings.tap()
  await seen(phone, '乡镇长').waitFor()
  // Counted after the new role is seen, since count() does not wait and the old one may stand
  // there until then.
  expect(await seen(phone, '班子成员').count()).toBe(0)
})

test('a new picture is stored, and everybody sees it', async () => {
  const phone = await takePhone('/pages/my/avatar', '13800070007')
  // Listening begins before the tap and is awaited after it; a chooser that opened before anybody
  // listened would be missed.
  const chooser = phone.waitForEvent('filechooser')
  await phone.getByText('从相册选择').tap()
  await (await chooser).setFiles({ name: 'me.png', mimeType: 'image/png', buffer: await phone.screenshot() })
  await phone.getByText('上传成功').waitFor()
  await phone.getByText('保存头像设置').tap()
  const face = phone.getByAltText('头像').filter({ visible: true })
  await phone.getByText('退出登录').waitFor()
  // The natural height is 0 until an image has loaded, so the poll rides out both the loading and
  // the former picture.
  await expect.poll(() => face.evaluate((image: HTMLImageElement) => image.naturalHeight)).toBe(320)
})

test('the browser keeps no number that was searched for, to offer it to the next user', async () => {
  const phone = await takePhone(
    '/grassrootsGovernance/gridManagement/gridResident/gridResidentList',
    '13800040001',
  )
  const search = phone.getByPlaceholder('请输入姓名')
  await search.tap()
  expect(await search.getAttribute('autocomplete')).toBe('off')
})
