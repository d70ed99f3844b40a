/*
 * Tries in a browser what depends on real layout, touch and history: the map, pages in a frame,
 * long sheets, articles and enlarged pages. Each test takes a phone of its own and shares nothing
 * with the others. Where Playwright has no gesture for it, as with pinching or scrolling an
 * enlarged page, the test speaks to the browser through a CDP session.
 */
import type { Locator } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { seen, takePhone } from './phone'

test('the map finds the phone, follows the finger and hands a place back', async () => {
  const phone = await takePhone()
  await phone.context().grantPermissions(['geolocation'])
  await phone.context().setGeolocation({ latitude: 52.52, longitude: 13.4 })
  // The map opens only after the place has been granted and set, so it finds a position at its
  // first question.
  await phone.evaluate(() => (location.hash = '/map/xmap'))
  await phone.locator('.map-here').waitFor()
  const places = phone.getByRole('list')
  const found = await places.innerText()

  // Drags the map 360 pixels to the left, in steps, so that the page sees a movement and not one
  // jump. Another middle has to bring other places into the list.
  await phone.mouse.move(370, 300)
  await phone.mouse.down()
  await phone.mouse.move(10, 300, { steps: 5 })
  await phone.mouse.up()
  await expect.poll(() => places.innerText()).not.toBe(found)

  await phone.getByRole('button', { name: '收起' }).tap()
  await phone.getByRole('button', { name: '打开地址界面' }).tap()

  // From afar the map can't stop right at a place, and the choice stays all the same.
  await phone.locator('.leaflet-container').press('Shift+-')
  // The zoom level is part of a tile's address: 13 here, and 14 after the double tap further down.
  // A loaded tile of that level shows that the zoom has happened.
  await phone.locator('.leaflet-tile-loaded[src*="/13/"]').first().waitFor()
  await phone.getByPlaceholder('搜索附近的地点').fill('卫生室')
  const rows = phone.getByRole('listitem').getByRole('button')
  // Without a search the pin itself comes first.
  await rows.first().getByText('卫生室').waitFor()
  // Takes the third row and not the first, so that a choice that falls back to the top would be
  // noticed.
  await rows.nth(2).tap()
  await phone.waitForTimeout(1000)
  // Whoever looks closer, with a finger beside the pin, keeps his place too.
  for (const _ of [1, 2]) await phone.touchscreen.tap(60, 120)
  await phone.locator('.leaflet-tile-loaded[src*="/14/"]').first().waitFor()
  await phone.waitForTimeout(500)
  expect(await rows.nth(2).getAttribute('aria-pressed')).toBe('true')
  await phone.getByRole('button', { name: '确定' }).tap()
  await phone.getByRole('navigation').waitFor()
})

test('a recorded place has its mark on the map', async () => {
  const phone = await takePhone('/pages/common/map?lat=27.03&lng=109.0212')
  await phone.getByText('案发地').waitFor()
  const tile = phone.locator('.leaflet-tile-loaded').first()
  // A picture that failed to load has a natural width of 0; 256 shows that a real tile came.
  expect(await tile.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBe(256)
})

test('a web address opens inside the app', async () => {
  // The % at the end is the trap: encoded it becomes %25, and if the app decoded the address once
  // too often, the lone % would throw a URIError.
  const url = encodeURIComponent(`${inject('origin')}/manifest.webmanifest?discount=100%`)
  const phone = await takePhone(`/pages/common/webviewWrapper/index?url=${url}`)
  await phone.frameLocator('iframe').getByText('short_name').waitFor()
})

test('whoever has followed links within such a page leaves it with one tap, and no back press is lost later', async () => {
  const phone = await takePhone()
  await phone.getByRole('navigation').waitFor()
  // Answers for web.test itself, so the test needs no network. The last digit of the address gives
  // the page, and its link leads to the next: /1 shows a link to page 2.
  await phone.context().route('https://web.test/*', (route) => {
    const next = Number(route.request().url().at(-1)) + 1
    return route.fulfill({
      contentType: 'text/html; charset=utf-8',
      body: `<h1><a href="/${next}">第${next}页</a></h1>`,
    })
  })
  const address = '/pages/common/webviewWrapper/index?url=https://web.test/1'
  await phone.goto(`${inject('origin')}/sandbox/enter#${address}`)
  const link = (page: number) => phone.frameLocator('iframe').getByText(`第${page}页`)
  await link(2).waitFor()
  await phone.locator('.shield').waitFor({ state: 'hidden' })
  const tools = await phone.context().newCDPSession(phone)
  // Reads the position in the browser's own history, which counts the steps made inside the frame,
  // too.
  const entry = async () => (await tools.send('Page.getNavigationHistory')).currentIndex
  const opened = await entry()
  // Chromium 150 misses with a played tap what stands in a frame of another site below the top of the page.
  for (const page of [2, 3]) await link(page).click()
  await link(4).waitFor()
  // Two links followed are two entries more. If the wrapper opened at entry 2, the phone now
  // stands at 4, and one tap on 返回 has to lead to 1, the entry before the wrapper.
  expect(await entry()).toBe(opened + 2)
  await phone.getByRole('button', { name: '返回' }).tap()
  await expect.poll(entry).toBe(opened - 1)
})

test('a long answer leaves its sheet with one tap', async () => {
  const phone = await takePhone('/application/pfqj/zxwtlz/viewDetail?id=outreach-advice-1')
  await phone.getByRole('button', { name: '回复', exact: true }).tap()
  // Thirty lines make the text far longer than the sheet, and the button still has to be reached
  // with one tap.
  await phone.getByPlaceholder('请填写回复说明').fill('已到现场核实，正在协调双方。\n'.repeat(30))
  await phone.getByRole('button', { name: '确定' }).tap()
  await phone.getByRole('button', { name: '再次回复' }).waitFor()
})

test('an article stands as it was written, and nothing in it acts', async () => {
  const phone = await takePhone()
  const content = `
    <table><tr><th rowspan="2">乡镇</th><th colspan="2">矛盾纠纷</th></tr><tr><th>受理</th><th>办结</th></tr>
    <tr><td>云溪乡</td><td>28</td><td>5</td></tr></table>
    <p style="text-align: center"><img width="20" height="20" alt="印章" src="data:image/png;base64,"></p>
    <p><img width="300" height="20" align="left" alt="现场" src="data:image/png;base64,"><b>现场照片</b></p>
    <a href="javascript:document.title='acted'" onclick="document.title='acted'">详情</a>`
  // The answer is laid ready before the page opens, or the request could go out to the server
  // first.
  await phone.route(/authoritative-release/, (route) =>
    route.fulfill({ json: { code: 0, desc: '', data: { id: '1', title: '通报', content } } }),
  )
  await phone.evaluate(() => (location.hash = '/application/news/authorityDetail?id=1'))
  // Compares middles, as a cell and the text in it differ in width. The 5 stands below 办结 only if
  // `rowspan` and `colspan` are kept.
  const middleOf = async (cell: Locator) => {
    const { x, width } = (await cell.boundingBox())!
    return Math.round(x + width / 2)
  }
  expect(await middleOf(phone.getByText('5', { exact: true }))).toBe(await middleOf(phone.getByText('办结')))
  // Half of the 390 pixels that the page is wide.
  expect(await middleOf(phone.getByAltText('印章'))).toBe(195)
  const [picture, text] = await Promise.all(
    [phone.getByAltText('现场'), phone.getByText('现场照片')].map((part) => part.boundingBox()),
  )
  // Despite `align="left"` the text must begin below the picture and not beside it.
  expect(text!.y).toBeGreaterThanOrEqual(picture!.y + picture!.height)
  await phone.getByText('详情').tap()
  expect(await phone.title()).not.toBe('acted')
})

test('a fact that can be tapped leaves the whole text above it free', async () => {
  const details = '/grassrootsGovernance/wenkong/needHelPersonnel/needHelPersonnelDetail'
  const phone = await takePhone(`${details}?personId=person-1`)
  const facts = phone.getByRole('button', { name: /^\d+ 起/ })
  await facts.nth(1).waitFor()
  // `trial` makes all checks of a tap without tapping: it fails if something else, such as the
  // tappable area of the second fact, lies over this point.
  await facts.first().tap({ position: { x: 15, y: 19 }, trial: true, timeout: 5000 })
})

test('a page, a chat and a call that were enlarged can be moved to their ends by one finger', async () => {
  const phone = await takePhone('/grassrootsGovernance/eventReport/report/Index')
  const finger = await phone.context().newCDPSession(phone)
  // Gives the lower right corner of what is in sight, in pixels of the page. Enlarged 1.5 times,
  // 260 by 563 of 390 by 844 are visible, so the corner reaches [390, 844] only when the view has
  // moved as far as it can.
  const corner = () =>
    phone.evaluate(() => {
      const { offsetLeft, offsetTop, width, height } = visualViewport!
      return [offsetLeft + width, offsetTop + height].map(Math.round)
    })
  async function moveToEnd() {
    await finger.send('Emulation.setPageScaleFactor', { pageScaleFactor: 1.5 })
    // What is moved begins with what scrolls by itself.
    for (const way of [{ yDistance: -2000 }, { yDistance: -2000 }, { xDistance: -300 }])
      await finger.send('Input.synthesizeScrollGesture', { x: 130, y: 300, speed: 4000, ...way })
    await expect.poll(corner).toEqual([390, 844])
  }
  await phone.getByPlaceholder('请填写基本情况').waitFor()
  await moveToEnd()
  await phone.evaluate(() => (location.hash = '/pages/conversation/conversationList/index'))
  await phone.getByText('平安建设工作群').tap()
  await phone.getByRole('textbox', { name: '消息' }).waitFor()
  await moveToEnd()
  // The event goes straight to the button, as the enlarged view stands at its end and the button
  // may be out of sight.
  await phone.getByLabel('语音通话').dispatchEvent('click')
  await seen(phone, '周强').last().tap()
  await seen(phone, '确认').tap()
  await seen(phone, '挂断').waitFor()
  await moveToEnd()
})

test('what lies over an enlarged page can be moved into sight by one finger', async () => {
  const phone = await takePhone('/grassrootsGovernance/eventReport/report/Index')
  const finger = await phone.context().newCDPSession(phone)
  await phone.getByPlaceholder('请选择事件类型').tap()
  const last = phone.getByRole('button', { name: '其他' })
  // Waits until the sheet has come to rest with its last entry within reach, before the page is
  // enlarged.
  await last.tap({ trial: true })
  await finger.send('Emulation.setPageScaleFactor', { pageScaleFactor: 1.5 })
  // Without `y` no finger is left on the glass, which is what `touchEnd` has to tell.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: y === undefined ? [] : [{ x: 130, y }] })
  await touch('touchStart', 500)
  for (const y of [450, 400, 300, 200, 100]) await touch('touchMove', y)
  await touch('touchEnd')
  // 844 / 1.5 leaves 563 pixels in sight, so the view can move down by 281 at most.
  await expect.poll(() => phone.evaluate(() => Math.round(visualViewport!.offsetTop))).toBe(281)
})

test('two fingers enlarge a photo alone, also when the first has slid before the second came', async () => {
  const phone = await takePhone('/grassrootsGovernance/eventReport/reportingList/index')
  const finger = await phone.context().newCDPSession(phone)
  await phone.getByText('曾家坪村河道内倾倒建筑垃圾').first().tap()
  await phone.getByRole('button', { name: '图片1' }).first().tap()
  const photo = phone.locator('.van-image-preview__image').first()
  await photo.locator('img').waitFor()
  // The place in the list is the finger's id, so the first finger stays the same one when the
  // second joins it.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...fingers: [x: number, y: number][]) =>
    finger.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: fingers.map(([x, y], id) => ({ x, y, id })),
    })
  // For a moment the viewer takes no touch: it could be the second of a double tap.
  await phone.waitForTimeout(500)
  await touch('touchStart', [175, 480])
  for (const y of [470, 460, 450, 440]) await touch('touchMove', [175, y])
  await touch('touchStart', [175, 440], [215, 440])
  // The fingers go from 40 to 200 pixels apart. The photo has to grow by that, while the scale of
  // the page stays 1.
  for (const way of [20, 40, 60, 80]) await touch('touchMove', [175 - way, 440], [215 + way, 440])
  await touch('touchEnd')
  await expect.poll(() => photo.getAttribute('style')).toContain('matrix(3')
  expect(await phone.evaluate(() => visualViewport!.scale)).toBe(1)
})
