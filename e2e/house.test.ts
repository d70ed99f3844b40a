/*
 * Tests what concerns the app as a whole: starting offline or after lost files, lists and drafts
 * that outlast a reload, back presses, and taps that come fast, broad or at a bad moment. Lost
 * files are played by routes that abort or refuse requests, and exact touches by raw input events.
 * Every test takes its own phone, and several reload it midway to stand for an app that the phone
 * has closed.
 */
import type { Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { search, seen, takePhone } from './phone'

test('the app opens on the home tab and walks through its tabs', async () => {
  const phone = await takePhone()
  const tabs = phone.getByRole('navigation').getByRole('button')
  await tabs.first().waitFor()
  // A count may stand on a line of its own before the name, so the last line is taken: 3 and 消息 on
  // two lines give 消息.
  const names = (await tabs.allInnerTexts()).map((text) => text.split('\n').at(-1))
  expect(names).toEqual(['首页', '消息', '新闻', '应用', '设置'])
  for (const name of ['消息', '新闻', '应用', '设置', '首页']) {
    await tabs.filter({ hasText: name }).tap()
    expect(await tabs.filter({ hasText: name }).getAttribute('aria-current')).toBe('page')
  }
})

test('once opened, the app starts without a signal, and also on a phone with no room left', async () => {
  const phone = await takePhone()
  const tabs = phone.getByRole('navigation')
  await tabs.waitFor()
  // ready resolves once a worker is active. void drops the registration it yields, which is of no
  // use outside the page.
  await phone.evaluate(async () => void (await navigator.serviceWorker.ready))
  // The page that first registers a worker may still run without it. This start with a signal lets
  // the worker take part before the one without.
  await phone.reload()
  await tabs.waitFor()
  await phone.context().setOffline(true)
  await phone.reload()
  await tabs.waitFor()

  await phone.context().setOffline(false)
  const tools = await phone.context().newCDPSession(phone)
  // With room for a single byte, storing files fails. The cache is emptied as well, so the next
  // start can neither use what was stored nor store it again.
  await tools.send('Storage.overrideQuotaForOrigin', { origin: new URL(phone.url()).origin, quotaSize: 1 })
  await phone.evaluate(() => caches.delete('files'))
  await phone.reload()
  await tabs.waitFor()
  // The empty cache proves that the quota took effect and that the app came up in spite of it.
  expect(await phone.evaluate(async () => (await (await caches.open('files')).keys()).length)).toBe(0)
})

// Each row holds a title, the files concerned and the fate of their requests. abort gives no
// answer at all, while 502 is an answer that brings no file.
test.each<[string, RegExp, (route: Route) => Promise<void>]>([
  ['an app that gets lost on its way', /assets\/index-/, (route) => route.abort()],
  ['an app of which a part is refused', /assets\/start-/, (route) => route.fulfill({ status: 502 })],
  ['an app whose first page gets lost', /assets\/base-/, (route) => route.abort()],
])('%s comes up once it can, and not before', async (_, files, answer) => {
  const phone = await takePhone()
  // A new context shares neither cache nor storage nor worker with the first phone, so the files
  // really have to come over the network. The first phone serves to get at the browser and the
  // address.
  const other = await phone.context().browser()!.newContext()
  const first = await other.newPage()
  let starts = 0
  first.on('request', (request) => request.isNavigationRequest() && starts++)
  await first.route(files, answer)
  await first.goto(new URL('/', phone.url()).href)
  await first.waitForTimeout(2000)
  await first.unroute(files)
  await first.getByRole('button', { name: '登录' }).first().waitFor()
  // The goto counts as one start, which leaves room for one more. An app that kept reloading while
  // its files were lost would have gone beyond 2 during the two seconds of waiting.
  expect(starts).toBeLessThanOrEqual(2)
  await other.close()
})

test('a picker that got lost on its way comes with a second try, also where only a new start fetches it', async () => {
  const phone = await takePhone('/grassrootsGovernance/qfgzManage/publishTak/addModel')
  let isLost = true
  await phone
    .context()
    .route(/picker-group-PickerGroup/, (route) => (isLost ? route.abort() : route.continue()))
  const text = phone.getByPlaceholder('请输入工作内容描述')
  await text.fill('巡逻两小时')
  await phone.getByText('请选择开始日期时间').tap()
  // Stays true until the first navigation request and false from then on, as &&= assigns nothing
  // once the value is false. So the retry below still fails, and the new start is what gets the
  // file.
  phone.on('request', (request) => (isLost &&= !request.isNavigationRequest()))
  await phone.getByText('加载失败，点击重试').tap()
  await phone.getByText('重新打开', { exact: true }).tap()
  await phone.getByText('请选择开始日期时间').tap()
  await phone.getByText('下一步').waitFor()
  // The new start throws the page away, so the text has to have been kept outside it.
  expect(await text.inputValue()).toBe('巡逻两小时')
})

test('a scanner that got lost on its way comes with a new start from the first page too', async () => {
  const phone = await takePhone()
  let isLost = true
  await phone.context().route(/CodeScanner/, (route) => (isLost ? route.abort() : route.continue()))
  const scan = phone.getByLabel('扫一扫')
  const failure = phone.getByText('网络连接失败')
  await scan.tap()
  await failure.waitFor()
  // The message has to be gone before the second tap, so that what appears next belongs to that
  // tap.
  await failure.waitFor({ state: 'detached' })
  await scan.tap()
  // The file can be had from the moment a new document has been read. A mere repetition of the
  // request in the old one would still fail.
  phone.on('domcontentloaded', () => (isLost = false))
  await phone.getByText('重新打开', { exact: true }).tap()
  // isLost turns false in the new document, so this poll keeps the next tap from going to the old
  // one.
  await expect.poll(() => isLost).toBe(false)
  await scan.tap()
  await phone.getByText('相册').waitFor()
})

test('messaging that got lost at the start begins once it can come', async () => {
  const phone = await takePhone('', null)
  // The browser asks for it twice, and the app from then on.
  let losses = 3
  // The value is compared before it is lowered: requests that meet 3, 2 and 1 are aborted, and the
  // fourth meets 0 and goes through. The route has to stand before the address below starts the
  // app.
  await phone
    .context()
    .route(/messaging-presence/, (route) => (losses-- > 0 ? route.abort() : route.continue()))
  await phone.goto(new URL('/sandbox/enter', phone.url()).href)
  // Below 1 means that all three losses have happened.
  await expect.poll(() => losses).toBeLessThan(1)
  // Some browsers never ask again for a script that got lost.
  await phone.addLocatorHandler(phone.getByText('重新打开', { exact: true }), (button) => button.tap())
  // The handler steps in if the button to reopen shows up while one of these steps is waiting;
  // otherwise it does nothing.
  await phone.getByRole('navigation').getByText('消息').tap()
  await phone.getByText('平安建设工作群').waitFor()
})

test('the grid list scrolls, opens a page, and is as it was after coming back', async () => {
  const phone = await takePhone('/grassrootsGovernance/gridManagement/grid/index')
  const cards = phone.getByRole('article')
  await cards.nth(9).scrollIntoViewIfNeeded()
  // Goes in two steps, as a list that grows while it is scrolled may not have this card before the
  // earlier one is reached.
  await cards.nth(15).scrollIntoViewIfNeeded()
  const body = phone.locator('.page-body').last()
  const scrolled = await body.evaluate((element) => element.scrollTop)
  // Near the top, the comparison after coming back could also pass for a list that had simply
  // started anew.
  expect(scrolled).toBeGreaterThan(1000)

  await cards.nth(15).getByText('帮扶对象').tap()
  await cards.nth(15).waitFor({ state: 'hidden' })
  await phone.goBack()
  await cards.nth(15).getByText('帮扶对象').waitFor()
  expect(await body.evaluate((element) => element.scrollTop)).toBe(scrolled)

  await phone.reload()
  await cards.first().waitFor()
  await phone.getByRole('button', { name: '返回' }).tap()
  await phone.getByRole('navigation').waitFor()
})

test('a list stands as it was left, also when the phone has closed the app below an open record', async () => {
  const phone = await takePhone('/disputesResolvePlatform/disputesQueryList/disputesQueryList')
  // The wait is set up before the search, or a quick reply could be missed. The address carries
  // the word percent-encoded, hence decodeURI.
  const found = phone.waitForResponse((reply) => decodeURI(reply.url()).includes('纠纷'))
  await search(phone, '请输入矛盾纠纷标题', '纠纷')
  await found
  const rows = phone.getByRole('article').filter({ visible: true })
  const body = phone.locator('.page-body').filter({ visible: true })
  // The next page of the list comes as soon as its user gets near it.
  while ((await rows.count()) < 51) await body.evaluate((body) => body.scrollBy(0, 500))
  await rows.nth(45).scrollIntoViewIfNeeded()
  const scrolled = await body.evaluate((body) => body.scrollTop)
  // The row's place on the screen is compared besides the scroll position: if rows above it
  // changed their height, the position could agree and the row still stand elsewhere.
  const height = async () => Math.round((await rows.nth(45).boundingBox())!.y)
  const stood = await height()
  await rows.nth(45).getByRole('button').first().tap()
  await seen(phone, '矛盾纠纷详情').first().waitFor()
  await phone.reload()
  await phone.getByRole('button', { name: '返回' }).tap()
  await expect.poll(() => rows.count()).toBeGreaterThan(50)
  expect(await phone.getByPlaceholder('请输入矛盾纠纷标题').inputValue()).toBe('纠纷')
  await expect.poll(() => body.evaluate((body) => body.scrollTop)).toBe(scrolled)
  expect(await height()).toBe(stood)
})

test('a list that was left at its end stands there again, also when it has become shorter', async () => {
  const phone = await takePhone('/pages/home/toDoReminder', '13800070010')
  const rows = phone.locator('.list-row')
  const body = phone.locator('.page-body').filter({ visible: true })
  // The distance to the lower end: a body 5000 high, scrolled to 4200 with 800 in view, gives 0.
  const rest = () =>
    body.evaluate((body) => Math.round(body.scrollHeight - body.scrollTop - body.clientHeight))
  await rows.last().scrollIntoViewIfNeeded()
  await body.evaluate((body) => body.scrollTo(0, body.scrollHeight))
  const before = await rows.count()
  // What has been pushed to the police waits for them until they have read it.
  await rows.last().getByText('外来人员推送').tap()
  await seen(phone, '网格外来人员信息报备复核').first().waitFor()
  await phone.reload()
  await phone.getByRole('button', { name: '返回' }).tap()
  // The entry has been read by now, so one row fewer comes back. The old scroll position may lie
  // beyond the new end, which is why the distance to the end is checked and not a fixed offset.
  await expect.poll(() => rows.count()).toBe(before - 1)
  await expect.poll(rest).toBe(0)
})

test('a back press closes what lies over the first page and leaves the app only then', async () => {
  const phone = await takePhone('/pages/my/index2')
  const question = phone.getByRole('alertdialog')
  // The back press and the refusing button must have the same effect: the question goes and the
  // page stays.
  for (const answer of [() => phone.goBack(), () => question.getByText('取消').tap()]) {
    await phone.getByText('退出登录').tap()
    await question.waitFor()
    await answer()
    await question.waitFor({ state: 'detached' })
    expect(phone.url()).toContain('/pages/my/index2')
  }
  await phone.getByText('修改密码').tap()
  await phone.getByText('确认修改').waitFor()
  await phone.goBack()
  await phone.getByText('退出登录').waitFor()
})

test('a swipe back for which the browser passes over a page closes one, and a form keeps its text', async () => {
  const phone = await takePhone('/office/email/components/writeMail')
  const title = phone.getByPlaceholder('邮件主题')
  await title.fill('关于开展春节期间安全检查的通知')
  await phone.getByText('请选择收件').tap()
  await phone.getByRole('checkbox').first().waitFor()
  // Jumps two entries at once, past the form itself. The app has to close just the choice of
  // recipients and bring the address back to the form.
  await phone.evaluate(() => history.go(-2))
  await title.waitFor()
  await expect.poll(() => phone.url()).toContain('writeMail')
  expect(await title.inputValue()).toBe('关于开展春节期间安全检查的通知')
  // Going back from a form with text in it first raises the question about a draft, which has to
  // be answered before the tabs appear.
  await phone.goBack()
  await phone.getByText('不保存草稿').tap()
  await phone.getByRole('navigation').waitFor()
})

test('a form goes with the tap that ends its last word, though what was missing moves its button', async () => {
  const phone = await takePhone('/pages/workInformation/addReport')
  await phone.getByPlaceholder('请填写工作动态标题').fill('入户宣传')
  await phone.getByText('提交').tap()
  await phone.getByText('请填写上报内容').first().waitFor()
  await phone.getByPlaceholder('请填写工作内容').tap()
  const keyboard = await phone.context().newCDPSession(phone)
  const text = '走访'
  // Sets a word that the keyboard hasn't finished yet: 走访 stands in the field, but its composition
  // is still open when the button is tapped. That tap has to end the word, keep it and send the
  // form.
  await keyboard.send('Input.imeSetComposition', { text, selectionStart: 2, selectionEnd: 2 })
  // The point lies 39 pixels down from the button's upper edge. When the message about the missing
  // text goes, the button moves, and the finger may no longer be over it as the tap ends.
  await phone.getByText('提交').tap({ position: { x: 9, y: 39 } })
  await seen(phone, '工作上报填报成功').waitFor()
})

test('text that is added stands behind the other, a spoken name has no full stop, a copied title is one, and a double tap on a cross takes one out', async () => {
  const phone = await takePhone('/disputesResolvePlatform/spearAdjustableCenter/addPeople/addApplicant')
  const field = phone.getByPlaceholder('请输入联系电话')
  for (const part of ['1380003', '0006']) {
    await field.tap()
    // The caret is put a moment after the tap, and two taps at once would mark the text.
    await phone.waitForTimeout(400)
    await phone.keyboard.insertText(part)
    // Leaving the field makes the next tap a fresh entry, with the caret to be placed again. In
    // front of the first part, the second would give 00061380003.
    await field.blur()
  }
  expect(await field.inputValue()).toBe('13800030006')
  const name = phone.getByPlaceholder('请输入姓名')
  await name.tap()
  await phone.keyboard.insertText('岩温罕。')
  // Tapping another field ends the entry of the name, and the full stop has to be gone after that.
  await field.tap()
  await expect.poll(() => name.inputValue()).toBe('岩温罕')

  await phone.evaluate(() => (location.hash = '/office/email/components/writeMail'))
  const title = phone.getByPlaceholder('邮件主题')
  await title.tap()
  // One of the line breaks splits 通知, so they have to vanish without leaving a space behind.
  await phone.keyboard.insertText('关于开展春节期间\n安全检查的通\n知（试行）\n')
  expect(await title.inputValue()).toBe('关于开展春节期间安全检查的通知（试行）')
  await phone.getByText('请选择收件').tap()
  for (const index of [0, 1, 2]) await phone.getByRole('checkbox').nth(index).tap()
  await phone.getByRole('button', { name: '确定' }).tap()
  const crosses = phone.getByRole('button', { name: /^移除/ }).filter({ visible: true })
  await expect.poll(() => crosses.count()).toBe(3)
  // Taps by coordinates don't wait until nothing covers their target, as those on a locator do, so
  // the shield has to be gone first.
  await phone.locator('.shield').waitFor({ state: 'hidden' })
  // Measured once for both taps. After the first one the next cross may slide to this very point,
  // and the second tap, 60 milliseconds later, must not take it out too: three become two, not
  // one.
  const { x, y } = (await crosses.first().boundingBox())!
  for (let time = 0; time < 2; time++) {
    await phone.touchscreen.tap(x + 9, y + 9)
    await phone.waitForTimeout(60)
  }
  expect(await crosses.count()).toBe(2)
})

test('the second tap of a double one reaches nothing of what has opened', async () => {
  const phone = await takePhone('/grassrootsGovernance/components/organization?selectType=radio')
  const row = (await phone.getByText('云溪乡综治中心').boundingBox())!
  await phone.locator('.shield').waitFor({ state: 'hidden' })
  const tap = () => phone.touchscreen.tap(row.x + 9, row.y + 9)
  // Both taps are sent without waiting for the page that the first one opens, so the second can
  // fall on whatever has taken the row's place.
  await Promise.all([tap(), tap()])
  await phone.getByRole('button', { name: '选择' }).first().waitFor()
  // The page opened by the first tap must still be the current one.
  expect(phone.url()).toContain('radioSelectUser')
})

test('a double tap answers no question that a busy phone draws late', async () => {
  const phone = await takePhone('/pages/my/index2')
  const question = phone.getByRole('alertdialog')
  const refuse = question.getByRole('button', { name: '取消' })
  const leave = phone.getByText('退出登录', { exact: true })
  await leave.tap()
  // The question is opened and refused once beforehand, to learn where its refusing button stands.
  const { x, y } = (await refuse.boundingBox())!
  await refuse.tap()
  await phone.locator('.shield').waitFor({ state: 'hidden' })
  // Blocks the page for 400 milliseconds from the first frame after the next click, so the
  // question shows up late; once keeps later clicks free of it.
  await phone.evaluate(() => {
    function draw() {
      const end = performance.now() + 400
      while (performance.now() < end);
    }
    addEventListener('click', () => requestAnimationFrame(draw), { once: true })
  })
  await leave.tap()
  await phone.waitForTimeout(100)
  // Falls on the place of the refusing button while the page is still busy, and is handled after
  // that. Whoever taps now hasn't seen the question yet, so it must stay open.
  await phone.touchscreen.tap(x + 9, y + 9)
  await phone.waitForTimeout(500)
  expect(await question.isVisible()).toBe(true)
})

test('the second tap on 置顶 opens none of the chats that slide under the finger', async () => {
  const phone = await takePhone('/pages/conversation/conversationList/index')
  const row = phone.locator('.van-swipe-cell', { hasText: '云溪乡综治中心' })
  await row.waitFor()
  await phone.locator('.shield').waitFor({ state: 'hidden' })
  const finger = await phone.context().newCDPSession(phone)
  let y = 0
  // Each event carries its own time in seconds, so the pace that the page sees doesn't depend on
  // how long the commands take. Without an x the list of touches is empty, which means that the
  // finger has been lifted.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', x: number | undefined, timestamp: number) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: x ? [{ x, y: y + 9 }] : [], timestamp })
  const pin = row.getByText('置顶')
  let start = 0
  /** The chats may still be arriving, which moves the row or closes it. */
  async function swipe() {
    y = (await row.boundingBox())!.y
    start = Date.now() / 1000
    await touch('touchStart', 300, start)
    // The finger goes left from 300 to 120 and so draws out the buttons at the row's right end.
    for (const x of [280, 200, 120]) await touch('touchMove', x, start + 0.1)
    await touch('touchEnd', undefined, start + 0.2)
    await phone.waitForTimeout(400)
    return (await pin.boundingBox())!.x
  }
  // The swipe is repeated until its button stands left of 260, which leaves it under the taps at
  // 280.
  await expect.poll(swipe).toBeLessThan(260)

  // However long the list takes to change here, the second tap says that it came at once.
  for (const time of [start + 1, start + 1.15]) {
    await touch('touchStart', 280, time)
    await touch('touchEnd', undefined, time + 0.05)
    // Waiting here lets the list change before the second tap is sent. That one goes to the same
    // point, where another chat may lie by now, and by its timestamp it comes just 0.15 seconds
    // after the first.
    await row.getByText('取消置顶').waitFor({ state: 'attached' })
  }
  await phone.waitForTimeout(300)
  expect(phone.url()).toContain('conversationList')
})

test('each tap beside the middle of a wheel turns it, however fast they come', async () => {
  const phone = await takePhone('/grassrootsGovernance/qfgzManage/publishTak/addModel')
  await phone.getByText('工作开展时间').tap()
  const years = phone.locator('.van-picker-column').first()
  const chosen = async () => Number(await years.locator('.van-picker-column__item--selected').textContent())
  const before = await chosen()
  await phone.locator('.shield').waitFor({ state: 'hidden' })
  const finger = await phone.context().newCDPSession(phone)
  const { x, y, height } = (await years.boundingBox())!
  // Lies 44 pixels above the middle, on the year before the chosen one. Three taps have to lead
  // from 2026 to 2025, 2024 and 2023.
  const touchPoints = [{ x: x + 40, y: y + height / 2 - 44 }]
  const start = Date.now() / 1000
  for (const turn of [1, 2, 3]) {
    // By these times the taps are 0.2 seconds apart, however long the waits between them really
    // take.
    const timestamp = start + turn * 0.2
    await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints, timestamp })
    await finger.send('Input.dispatchTouchEvent', {
      type: 'touchEnd',
      touchPoints: [],
      timestamp: timestamp + 0.05,
    })
    await expect.poll(chosen).toBe(before - turn)
    // The wheel takes a moment to turn.
    await phone.waitForTimeout(250)
  }
})

test('a broad fingertip on the cross of a search empties it, also beside a button', async () => {
  const phone = await takePhone('/disputesResolvePlatform/disputesQueryList/disputesQueryList')
  const field = phone.getByPlaceholder('请输入矛盾纠纷标题').filter({ visible: true })
  const cross = phone.locator('.van-field__clear')
  const finger = await phone.context().newCDPSession(phone)
  for (const beside of [-4, 4]) {
    await field.tap()
    await field.fill('王')
    const { x, y, width, height } = (await cross.boundingBox())!
    // The centre of the touch lies four pixels left of the cross's middle, then four pixels right
    // of it, and the radius of 16 reaches over what is next to it. A browser may choose the target
    // by that whole area, so a neighbour could win the tap.
    const point = { x: x + width / 2 + beside, y: y + height / 2, radiusX: 16, radiusY: 16 }
    await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [point] })
    await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
    await expect.poll(() => field.inputValue()).toBe('')
  }
})
