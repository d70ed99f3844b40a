/*
 * Plays messaging through the app's own pages: a message that arrives behind another tab, a login
 * by a code in a picture, an account that turns up on another phone, and a draft that outlives
 * lost databases. Where a partner is needed, signIn and write drive messaging in a second page
 * under another user. Messages and page changes come in their own time, so the tests wait or poll
 * before they go on. loseDatabases goes to the browser as source text and can therefore use
 * nothing else from this module.
 */
import { expect, test } from 'vitest'
import { signIn, write } from './messaging/colleague'
import { seen, takePhone } from './phone'

const COLLEAGUE = 'user-1003'

test('a message arrives while the user is on another tab, and opens from there', async () => {
  const [phone, other] = await Promise.all([takePhone('', '13800070002'), takePhone()])
  // The stored value is JSON and carries the prefix that write puts on again: "im-user-2" gives
  // user-2 here and im-user-2 there.
  const me = await phone.evaluate(() => (JSON.parse(localStorage.IMUserID) as string).replace('im-', ''))
  const tab = phone.getByRole('navigation').getByRole('button', { name: '消息' })
  // innerText waits for the badge to appear, so a count needs one to be shown already. Comparing
  // with an earlier count keeps the test free of what was unread before.
  const count = async () => Number(await tab.locator('.badge').innerText())
  await signIn(other, COLLEAGUE)
  const before = await count()
  await write(other, '材料到了[微笑]', me)
  await expect.poll(count).toBe(before + 1)

  await tab.tap()
  const row = phone.locator('.van-swipe-cell').first()
  await row.getByText('材料到了').waitFor()
  const emoji = row.getByAltText('[微笑]')
  // naturalWidth stays 0 until the image has loaded, and also when it can't be loaded.
  await expect.poll(() => emoji.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeTruthy()
  await row.getByText('材料到了').tap()
  await expect.poll(() => phone.url()).toContain('/pages/conversation/chating/index')
  await phone.goBack()
  await expect.poll(count).toBe(before)
})

test('a code in a picture signs in on another screen', async () => {
  const phone = await takePhone('/pages/conversation/conversationList/index')
  const desk = await phone.context().newPage()
  await desk.goto(new URL('/sandbox/screens', phone.url()).href)
  const picture = await desk.getByRole('figure', { name: '登录基层治理平台' }).screenshot()
  await phone.getByRole('button', { name: '更多' }).tap()
  await phone.getByText('扫一扫').tap()
  // Waiting starts before the tap, or the event could pass unheard.
  const [chooser] = await Promise.all([
    phone.waitForEvent('filechooser'),
    phone.getByText('相册', { exact: true }).tap(),
  ])
  await chooser.setFiles({ name: 'code.png', mimeType: 'image/png', buffer: picture })
  await phone.getByText('确认在另一台设备上登录基层治理？').waitFor()
  await phone.getByRole('button', { name: '确定' }).tap()
  await phone.getByText('登录基层治理成功！').waitFor()
})

test('whoever signs in on another phone ends the session on this one', async () => {
  const phone = await takePhone('', '13800070003')
  await phone.getByRole('navigation').getByText('消息').tap()
  await phone.locator('.van-swipe-cell').first().waitFor()
  const other = await takePhone('', '13800070003')
  // The inner quotes make the stored value a JSON string. The app has already started here, so the
  // reload lets it begin with the new value.
  await other.evaluate(() => localStorage.setItem('installationId', '"another phone"'))
  await other.reload()
  await phone.getByText('您的账号在其他设备登录，请重新登陆！').waitFor()
  await phone.getByText('欢迎来到').waitFor()
})

/** Plays what WebKit does to the databases of a page while an iPhone is locked. */
function loseDatabases() {
  const { open } = IDBFactory.prototype
  const opened: IDBDatabase[] = []
  let isLost = false
  IDBFactory.prototype.open = function (...of) {
    const lost = 'Connection to Indexed Database server lost. Refresh the page to try again'
    const refused = { error: new DOMException(lost, 'UnknownError') } as IDBOpenDBRequest
    // The caller gets the request first and sets onerror afterwards, so the error has to come in a
    // later task.
    if (isLost) setTimeout(() => refused.onerror?.(new Event('error')))
    if (isLost) return refused
    const request = open.apply(this, of)
    request.addEventListener('success', () => opened.push(request.result))
    return request
  }
  addEventListener('lock', () => {
    // This comes first, so that whoever opens a database again on its close event is already
    // refused.
    isLost = true
    for (const database of opened) {
      database.close()
      // A database closed by its own page fires no close event, so it is sent by hand.
      database.dispatchEvent(new Event('close'))
    }
  })
}

test('what is written after an iPhone was locked, and locked again, is kept there', async () => {
  const phone = await takePhone()
  // Init scripts run on the next load, in the page and in its frames, before their own scripts.
  // Without the reload the app would keep databases opened the usual way.
  await phone.addInitScript(loseDatabases)
  await phone.reload()
  await phone.getByRole('navigation').getByRole('button', { name: '消息' }).tap()
  const row = phone.locator('.van-swipe-cell').filter({ hasText: '平安建设工作群' })
  await row.tap()
  const field = phone.getByLabel('消息', { exact: true }).and(phone.locator('[contenteditable]'))
  await field.fill('我马上到')
  await phone.goBack()
  await row.getByText('[草稿]').waitFor()

  // The second time the page's own databases close once more, so that two ask for them at once.
  const lock = () =>
    phone.evaluate(() => {
      // The windows are gathered before the first event, so frames that come or go in response
      // don't change the round. The page's own window is last.
      const frames = [...document.querySelectorAll('iframe')].map(({ contentWindow }) => contentWindow!)
      for (const one of [...frames, window]) one.dispatchEvent(new Event('lock'))
    })
  await lock()
  // The page itself counts as a frame, so 2 means that one iframe is there.
  await expect.poll(() => phone.frames().length).toBe(2)
  await phone.waitForTimeout(500)
  await lock()
  await row.tap()
  await phone.getByText('发送', { exact: true }).tap()
  await expect.poll(() => field.textContent()).toBe('')
  // A reload empties the page's memory, so the text seen afterwards must have been kept elsewhere.
  await phone.reload()
  await seen(phone, '我马上到').waitFor()
  expect(await field.textContent()).toBe('')
})
