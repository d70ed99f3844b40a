/*
 * Uses the app as on a computer, with mouse, wheel and keys, in windows that sitDown opens. The
 * tests cover what differs from a finger: wheels turned by dragging, double clicks, the focus that
 * moves with the keys, marked text, printing, and several windows of one user. drag and
 * doubleClick send single mouse events with pauses, because the outcome depends on movement and
 * timing. Where a page may start to listen late, the action itself is repeated until it shows an
 * effect.
 */
import { utils, write } from '@e965/xlsx'
import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs'
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { seen, sitDown, takePhone } from './phone'

/** Draws from the middle of an element with the mouse. */
async function drag(page: Page, element: Locator, right: number, down: number) {
  // What slides in has come to rest.
  await (await element.elementHandle())!.waitForElementState('stable')
  const { x, y, width, height } = (await element.boundingBox())!
  const [fromX, fromY] = [x + width / 2, y + height / 2]
  await page.mouse.move(fromX, fromY)
  await page.mouse.down()
  // Ten steps on the way make it a movement that the page can follow, instead of one jump.
  await page.mouse.move(fromX + right, fromY + down, { steps: 10 })
  // Whoever lets go of a wheel while it turns gives it a swing.
  await page.waitForTimeout(400)
  // One pixel after a rest of 400 ms: any speed reckoned from this last move is next to nothing.
  await page.mouse.move(fromX + right, fromY + down + 1)
  await page.mouse.up()
}

/** Clicks twice, as slowly as Windows lets a double click be. */
async function doubleClick(page: Page, element: Locator) {
  await element.hover()
  for (const clickCount of [1, 2]) {
    // The count tells the browser that the second press belongs to a double click; without it
    // there would be two single clicks, however close.
    await page.mouse.down({ clickCount })
    await page.mouse.up({ clickCount })
    // Stays under the 500 ms that Windows allows by default. The wait after the second click lets
    // its effect show before the caller looks.
    await page.waitForTimeout(450)
  }
}

test('a mouse turns a wheel and signs, and keys choose what the wheel shows', async () => {
  const page = await sitDown('/application/tobacco/permissonAudit/xuKeShenQing', '13800070006')
  const day = page.getByRole('textbox', { name: '受理时间' })
  await day.click()
  const years = page.locator('.van-picker-column').first()
  const shown = years.locator('.van-picker-column__item--selected')
  const year = Number(await shown.textContent())
  // Pulling down brings earlier years: 88 pixels are two rows of 44, so a wheel at 2030 comes to
  // 2028.
  await drag(page, years, 0, 88)
  await expect.poll(() => shown.textContent()).toBe(String(year - 2))
  expect(await years.getByRole('button', { name: '已选中' }).textContent()).toBe(String(year - 2))
  // One notch of 100 pixels must count as one row, although more than two rows would fit into it.
  await page.mouse.wheel(0, 100)
  await expect.poll(() => shown.textContent()).toBe(String(year - 1))
  await page.mouse.wheel(0, -100)
  await expect.poll(() => shown.textContent()).toBe(String(year - 2))

  // Enter keeps what the wheel shows; one year back, and on past the months and the days.
  for (const key of ['Enter', 'ArrowUp', 'Tab', 'Tab', 'Tab', 'Shift+Tab']) await page.keyboard.press(key)
  // Browsers scroll whatever gets the focus into view by themselves. A value of 0 shows that the
  // keys have not shifted the rows inside the column.
  expect(await years.evaluate((column) => column.scrollTop)).toBe(0)
  await page.getByRole('button', { name: '确定' }).click()
  // Two years back by dragging and one by the arrow key; the two notches of the mouse wheel cancel
  // out.
  expect(await day.inputValue()).toMatch(`${year - 3}-`)

  await page.getByRole('button', { name: '签名' }).click()
  await drag(page, page.locator('.sign-pad canvas'), 100, 40)
  await page.getByRole('button', { name: '保存' }).click()
  // The button changes its name once a signature is kept.
  await page.getByRole('button', { name: '重新签名' }).waitFor()

  // Nobody turns a computer for it, also where its window is as narrow as a phone.
  await page.setViewportSize({ width: 520, height: 640 })
  await page.getByRole('button', { name: '重新签名' }).click()
  await page.getByText('请在框内签名').waitFor()
  const sheet = page.locator('.sign-pad canvas')
  const { width, height } = (await sheet.boundingBox())!
  expect(width).toBeGreaterThan(height)

  // Its black writing needs a white ground, also in the dark contrast colours of Windows.
  const ground = async () => {
    // A pixel of a screenshot is examined instead of a computed style, because forced colours and
    // automatic darkening change what is painted.
    const shot = (await sheet.screenshot()).toString('base64')
    return page.evaluate(async (png) => {
      const image = await createImageBitmap(await (await fetch(`data:image/png;base64,${png}`)).blob())
      const pen = new OffscreenCanvas(image.width, image.height).getContext('2d')!
      pen.drawImage(image, 0, 0)
      // The point 20 pixels from the corner gives red, green, blue and opacity.
      return [...pen.getImageData(20, 20, 1, 1).data]
    }, shot)
  }
  const white = [255, 255, 255, 255]
  await page.emulateMedia({ forcedColors: 'active', colorScheme: 'dark' })
  expect(await ground()).toEqual(white)
  await page.emulateMedia({ forcedColors: 'none', colorScheme: 'dark' })

  // So it does where the night mode of a phone's browser darkens the app all the same.
  await page.addStyleTag({ content: 'html { color-scheme: normal !important }' })
  // Playwright has no option for automatic darkening, so it is switched on through the browser's
  // protocol.
  const tools = await page.context().newCDPSession(page)
  await tools.send('Emulation.setAutoDarkModeOverride', { enabled: true })
  expect(await ground()).toEqual(white)
})

test('the key Tab goes on from a day without moving the wheels aside', async () => {
  const page = await sitDown('/grassrootsGovernance/worker/needHelPersonnel/addHelp', '13800050002')
  await page.getByText('帮扶时间', { exact: true }).click()
  const wheels = page.locator('.van-picker-column')
  const shown = (wheel: number) => wheels.nth(wheel).locator('.van-picker-column__item--selected')
  // Clicking the day that is already chosen gives it the focus and changes nothing.
  await shown(2).click()
  const left = async (wheel: number) => Math.round((await wheels.nth(wheel).boundingBox())!.x)
  const years = await left(0)
  await page.keyboard.press('Tab')
  // If the focus had scrolled the row of wheels sideways, the first one would stand elsewhere.
  expect(await left(0)).toBe(years)
  // The hours come in their place.
  await page.getByRole('button', { name: '下一步' }).click()
  // Wheels 0 to 2 are the date, 3 and 4 the time. The fourth has to come to rest where the first
  // one stood.
  await expect.poll(() => left(3)).toBe(years)
  await shown(3).click()
  await page.keyboard.press('Tab')
  await expect.poll(() => shown(4).evaluate((row) => row === document.activeElement)).toBe(true)
})

test('a mouse opens a row, but not by dragging it, and enlarges, turns and closes its photos', async () => {
  const page = await sitDown('/grassrootsGovernance/eventReport/reportingList/index')
  const row = page
    .getByRole('article')
    .filter({ visible: true, hasText: '曾家坪村河道内倾倒建筑垃圾' })
    .first()
  await row.waitFor()
  // A browser also fires a click when the button goes down and up over the same element, however
  // far the mouse went in between. The row has to tell that from a real click, or it would open
  // here.
  await drag(page, row, 60, 20)
  expect(page.url()).toContain('reportingList')
  // Its rim belongs to it, as it does for a finger.
  await row.click({ position: { x: 100, y: 4 } })

  await doubleClick(page, page.getByRole('button', { name: '图片1' }).first())
  const photo = page.locator('.van-image-preview__image').first()
  await photo.locator('img').waitFor()
  await photo.dblclick()
  // The style holds the scale as the first number of the matrix: 2 after one double click, and no
  // matrix after another.
  await expect.poll(() => photo.getAttribute('style')).toContain('matrix(2')
  await photo.dblclick()
  await expect.poll(() => photo.getAttribute('style')).not.toContain('matrix')
  // A pull to the left leads to the next photo, so the first of three gives way to the second.
  await drag(page, photo, -250, 0)
  await seen(page, '2 / 3').waitFor()
  for (const [key, place] of [
    ['ArrowRight', '3 / 3'],
    ['ArrowLeft', '2 / 3'],
  ] as const) {
    await page.keyboard.press(key)
    await seen(page, place).waitFor()
  }
  await page.mouse.click(640, 400)
  await photo.waitFor({ state: 'hidden' })

  // On paper the record ends with its last card, not with the window.
  await page.emulateMedia({ media: 'print' })
  const end = await seen(page, '办理情况').last().boundingBox()
  const sheet = await page.evaluate(() => document.documentElement.scrollHeight)
  // A box that scrolls within itself is cut off on paper. Its content must therefore flow into the
  // document, whose height then reaches beyond the top of the last card.
  expect(sheet).toBeGreaterThan(end!.y)
  expect(await page.evaluate(() => getComputedStyle(document.querySelector('.page-body')!).overflowY)).toBe(
    'visible',
  )
})

test('the second click of a slow double one reaches nothing that the first has opened', async () => {
  const page = await sitDown('/disputesResolvePlatform/resolveReport/index')
  const type = page.getByPlaceholder('请选择纠纷类型')
  const choice = page.getByRole('button', { name: '邻里纠纷' })
  // Opened and closed once beforehand, so that the list can come up within the pause of the double
  // click and lie under the second one.
  await type.click()
  await choice.waitFor()
  await page.keyboard.press('Escape')
  await choice.waitFor({ state: 'hidden' })
  await doubleClick(page, type)
  // Asked once and without waiting: the second click has already happened, and the list must still
  // be open with nothing chosen.
  expect(await choice.isVisible()).toBe(true)
  await choice.click()
  await expect.poll(() => type.inputValue()).toBe('邻里纠纷')
})

test('a double click ticks, as a single one does', async () => {
  const page = await sitDown('/office/documentFlow/send/sendModel', '13800020003')
  await page.getByText('请选择收文单位').click()
  const unit = page.getByRole('checkbox', { name: '云溪乡综治中心' })
  const isTicked = () => unit.getAttribute('aria-checked')
  await doubleClick(page, unit)
  // If each of the two clicks had toggled the box, it would be empty again.
  expect(await isTicked()).toBe('true')
  // A double click normally marks the word beneath it; here nothing may be marked.
  expect(await page.evaluate(() => getSelection()!.toString())).toBe('')
  await unit.click()
  await expect.poll(isTicked).toBe('false')
})

test('the key Enter closes what the app tells', async () => {
  const page = await sitDown('/pages/my/changePassword')
  const fields = page.locator('input')
  // The second and the third word differ on purpose, which brings up the notice.
  for (const [index, word] of ['Lanjiang@2026', 'Lanjiang@2027', 'Lanjiang@2028'].entries()) {
    await fields.nth(index).click()
    await page.keyboard.type(word)
  }
  await page.getByRole('button', { name: '确认修改' }).focus()
  // Pressed and not released: the button acts on the press, so the key is still down when the
  // notice appears.
  await page.keyboard.down('Enter')
  const notice = page.getByRole('alertdialog')
  await notice.getByText('两次新密码输入不一致').waitFor()
  // The key repeats itself as long as it is held.
  await page.keyboard.down('Enter')
  await page.waitForTimeout(100)
  expect(await notice.isVisible()).toBe(true)
  await page.keyboard.up('Enter')
  await page.keyboard.press('Enter')
  await notice.waitFor({ state: 'hidden' })
  // Closing the notice also empties the field for the repeated password.
  await expect.poll(() => fields.nth(2).inputValue()).toBe('')
})

test('the key Enter sends what was written in a chat, with Shift it begins a line, and a quote is answered at once', async () => {
  const page = await sitDown('/pages/conversation/conversationList/index')
  await page.getByText('平安建设工作群', { exact: true }).first().click()
  const input = page.getByRole('textbox', { name: '消息' })
  await input.click()
  await page.keyboard.type('first')
  await page.keyboard.press('Shift+Enter')
  await page.keyboard.type('second')
  await page.keyboard.press('Enter')
  // Typed right after Enter without a wait, so the field must be empty by then. A late clearing
  // would swallow letters of this word, and none at all would leave the former text in front of
  // it.
  await page.keyboard.type('third')
  expect(await input.textContent()).toBe('third')
  // Playwright treats a line break as a space when it compares texts; innerText below shows that
  // the break is really there.
  const sent = page.getByText('first second', { exact: true }).last()
  expect(await sent.innerText()).toBe('first\nsecond')
  await sent.click({ button: 'right' })
  await page.getByRole('menuitem', { name: '引用' }).click()
  await expect.poll(() => input.evaluate((place) => place === document.activeElement)).toBe(true)
  await page.keyboard.type(' fourth')
  // Quoting keeps what was already written and puts the cursor behind it.
  expect(await input.textContent()).toBe('third fourth')
})

test('whoever opens a chat writes at once, behind his draft, and the keys show him what was said', async () => {
  const page = await sitDown('/pages/conversation/conversationList/index')
  // A low window, so that the messages don't fit and there is something to scroll.
  await page.setViewportSize({ width: 1024, height: 400 })
  const input = page.getByRole('textbox', { name: '消息' })
  // The first round leaves a draft and closes the chat with Escape; the second opens it again and
  // must go on behind the draft.
  for (const word of ['draft', ' goes on']) {
    await page.getByText('平安建设工作群', { exact: true }).filter({ visible: true }).click()
    await expect.poll(() => input.evaluate((place) => place === document.activeElement)).toBe(true)
    await page.keyboard.type(word)
    if (word === 'draft') await page.keyboard.press('Escape')
  }
  const newest = page.getByRole('article').filter({ visible: true }).last()
  const place = async () => (await newest.boundingBox())!.y
  const start = await place()
  await page.mouse.move(100, 200)
  // What hears the wheel and the keys comes after the first page.
  async function roll() {
    await page.mouse.wheel(0, -20)
    return place()
  }
  // Scrolling towards older messages moves the newest one down, so its place grows.
  await expect.poll(roll).toBeGreaterThan(start)
  const before = await place()
  // The focus is in the text field, yet the key has to move the messages.
  await page.keyboard.press('PageUp')
  await expect.poll(place).toBeGreaterThan(before + 100)
  await page.keyboard.type('!')
  expect(await input.textContent()).toBe('draft goes on!')

  // The key that opens the chat again is held until it repeats itself.
  await page.keyboard.press('Escape')
  const row = page.getByRole('button', { name: '平安建设工作群' }).filter({ visible: true })
  // The focus must be back on the row that had opened the chat, or Enter would not open it again.
  await expect.poll(() => row.evaluate((button) => button === document.activeElement)).toBe(true)
  await page.keyboard.down('Enter')
  await expect.poll(() => input.evaluate((place) => place === document.activeElement)).toBe(true)
  // This repeat reaches the text field, which has the focus by now. It must not send the draft;
  // the fresh press further down does.
  await page.keyboard.down('Enter')
  await page.keyboard.up('Enter')
  expect(await input.textContent()).toBe('draft goes on!')
  await page.keyboard.press('Enter')
  await expect.poll(() => input.textContent()).toBe('')
})

test('a mouse marks a phone number without calling it', async () => {
  const page = await sitDown(
    '/grassrootsGovernance/eventReport/eventhandle/detail/detail?id=event-1&flowId=event-step-1',
  )
  await page.getByRole('button', { name: /1\d{10}/ }).click()
  const number = page.getByRole('definition').getByRole('button', { name: /1\d{10}/ })
  // The popup has come to rest.
  await number.hover()
  const { x, y, width, height } = (await number.boundingBox())!
  // From one pixel inside the left edge to the right edge, so that the first digit is marked too.
  await page.mouse.move(x + 1, y + height / 2)
  await page.mouse.down()
  await page.mouse.move(x + width, y + height / 2, { steps: 10 })
  await page.mouse.up()
  expect(await page.evaluate(() => getSelection()!.toString())).toMatch(/^1\d{10}/)
})

test('the wheel and the keys scroll a page, wherever mouse and focus are', async () => {
  const page = await sitDown(
    '/grassrootsGovernance/eventReport/eventhandle/detail/detail?id=event-1&flowId=event-step-1',
  )
  await page.getByRole('definition').first().waitFor()
  // Rounded, because the position can be a fraction on some screens.
  const scrolled = () => page.locator('.page-body').evaluate((body) => Math.round(body.scrollTop))
  await page.mouse.move(100, 400)
  // What hears the wheel comes after the first page.
  async function roll() {
    await page.mouse.wheel(0, 50)
    return scrolled()
  }
  await expect.poll(roll).toBeGreaterThan(0)
  await page.keyboard.press('Home')
  await expect.poll(scrolled).toBe(0)
  // This button does not scroll with the body, so the key has to reach the page from outside it.
  await page.getByRole('button', { name: '返回' }).focus()
  await page.keyboard.press('End')
  await expect.poll(scrolled).toBeGreaterThan(50)
})

test('whoever opens a search writes at once', async () => {
  const page = await sitDown('/pages/home/index2', '13800020001')
  await page.getByRole('button', { name: '搜索' }).click()
  // Reads what has the focus and clicks nothing, since a click on the field would hide that the
  // app had not focused it.
  const focused = () => page.evaluate(() => (document.activeElement as HTMLInputElement).placeholder)
  await expect.poll(focused).toBe('搜索')
  await page.keyboard.type('电杆')
  await seen(page, '村口电杆倾斜').first().waitFor()
})

test('keys lead to what a form lacks, and on from what the mouse has chosen', async () => {
  const page = await sitDown('/grassrootsGovernance/eventReport/report/Index', '13800050002')
  // The form is still empty, so sending it must lead to the first field that lacks something
  // instead.
  await page.getByRole('button', { name: '上报乡镇综治中心' }).press('Enter')
  const place = page.getByRole('textbox', { name: '位置' })
  await expect.poll(() => place.evaluate((field) => field === document.activeElement)).toBe(true)
  const focused = () => page.evaluate(() => document.activeElement!.textContent)
  // Its label leads into the field, which can't hold the focus.
  await page.getByText('事件类型', { exact: true }).click()
  await page.getByRole('button', { name: '消防隐患' }).click()
  // When the choice closes, the focus must return to the field it was made for; otherwise Tab
  // would have nowhere to go on from.
  await expect.poll(focused).toContain('事件类型')
  await page.keyboard.press('Tab')
  await expect.poll(focused).toContain('非紧急类')
})

test('a name that a list sets apart is stored as others search for it, and wide digits are numbers', async () => {
  const page = await sitDown('/grassrootsGovernance/eventReport/report/Index', '13800050002')
  const loss = page.getByRole('textbox', { name: '预估财产损失' })
  await loss.click()
  // Entered sign by sign, so the field also meets unfinished numbers such as "１２．" and must not
  // drop the point.
  for (const sign of '１２．５') await page.keyboard.insertText(sign)
  expect(await loss.inputValue()).toBe('12.5')
  await page.getByText('添加当事人信息').click()
  const name = page.getByPlaceholder('请输入姓名')
  for (const [copied, stored] of [
    ['李　雪', '李雪'],
    ['岩 温罕', '岩 温罕'],
  ] as const) {
    await name.click()
    await page.keyboard.press('Control+A')
    await page.keyboard.insertText(copied)
    // Leaving the field is what tidies the name, so the value is polled afterwards.
    await page.keyboard.press('Tab')
    await expect.poll(() => name.inputValue()).toBe(stored)
  }
})

test('a mouse copies a part of a message', async () => {
  const page = await sitDown('/pages/conversation/conversationList/index')
  await page.getByText('黄桂芳', { exact: true }).first().click()
  const text = page.getByRole('article').getByRole('paragraph').last()
  await text.hover()
  const { x, y, width } = (await text.boundingBox())!
  // Starts a little inside the first line and goes to half the width, so a part of the text is
  // marked.
  await page.mouse.move(x + 12, y + 16)
  await page.mouse.down()
  await page.mouse.move(x + width / 2, y + 16, { steps: 10 })
  await page.mouse.up()
  const marked = await page.evaluate(() => getSelection()!.toString())
  expect(marked).not.toBe('')
  expect(await text.textContent()).toContain(marked)
  // The app's own menu copies the whole message.
  await page.mouse.click(x + 16, y + 16, { button: 'right' })
  expect(await page.getByRole('menuitem').count()).toBe(0)
})

test('a document is printed page by page, as it was written', async () => {
  const page = await sitDown('/office/documentFlow/receive/receiveSign?recordId=doc-record-387')
  await page.getByRole('button', { name: '关于做好汛期群众安全工作的通知.pdf' }).click()
  await page.locator('.pdf-sheet img').waitFor({ state: 'attached' })
  // latin1 turns each byte into one character, so the structure of the file can be searched as
  // text.
  const paper = (await page.pdf({ format: 'A4' })).toString('latin1')
  // The word boundary keeps out "/Type /Pages", which is the tree above the pages and not a page.
  expect(paper.match(/\/Type \/Page\b/g)).toHaveLength(1)
})

test('a long article begins on the first sheet, below the title of its page', async () => {
  const page = await sitDown('/application/news/newsDetail?id=news-1')
  const line = page.locator('.rich-text p').first()
  await line.evaluate((first) => {
    first.textContent = 'article'
    // Sixty copies make the article longer than a sheet. If it were held together as one block, it
    // would move to the second sheet and leave the title alone on the first.
    for (let count = 0; count < 60; count++) first.after(first.cloneNode(true))
  })
  const paper = getDocument({ data: new Uint8Array(await page.pdf({ format: 'A4' })) })
  const sheet = await (await (await paper.promise).getPage(1)).getTextContent()
  // Some items of a PDF's text are marks without a string, hence the check before reading it.
  expect(sheet.items.map((item) => 'str' in item && item.str)).toContain('article')
  await paper.destroy()
})

test('an enlarged photo is printed in place of the record below it', async () => {
  const path = '/grassrootsGovernance/eventReport/eventhandle/view/view?id=event-42'
  const page = await sitDown(path, '13800020003')
  await page.getByRole('button', { name: '图片1' }).first().click()
  const photo = page.locator('.van-image-preview img')
  // A click waits until the photo has come and lies still.
  await photo.click({ trial: true })
  // Emulating print changes the styles but fires no event, so the one that a browser sends before
  // printing is sent by hand.
  await page.evaluate(() => dispatchEvent(new Event('beforeprint')))
  await page.emulateMedia({ media: 'print' })
  const printed = page.locator('img').filter({ visible: true })
  // One visible image means that neither the small photos of the record nor a neighbour of the
  // enlarged one gets onto the paper.
  expect(await printed.count()).toBe(1)
  expect(await printed.getAttribute('src')).toBe(await photo.getAttribute('src'))
  expect(await seen(page, '事件类型').count()).toBe(0)
})

test('a wide table is printed with all its columns, also after it was enlarged', async () => {
  const page = await sitDown('/office/documentFlow/send/sendModel')
  const book = utils.book_new()
  // Fourteen columns with long headings are wider than a sheet.
  const days = Array.from({ length: 14 }, (_, day) => `第${day + 1}天值班人员`)
  utils.book_append_sheet(book, utils.aoa_to_sheet([days]))
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '文件', exact: true }).click()
  const buffer = write(book, { type: 'buffer' }) as Buffer
  await (await chooser).setFiles({ name: '值班表.xlsx', mimeType: '', buffer })
  await page.getByText('值班表.xlsx').click()
  // The double click enlarges the table; that size must not carry over to the paper.
  await page.getByRole('cell', { name: days[0] }).dblclick()
  // A sheet of A4 in pixels, at 96 to the inch.
  await page.setViewportSize({ width: 794, height: 1123 })
  await page.emulateMedia({ media: 'print' })
  const { x, width } = (await page.getByRole('cell', { name: days.at(-1) }).boundingBox())!
  // The right edge of the last column has to lie on the sheet.
  expect(x + width).toBeLessThanOrEqual(794)
})

test('a mouse stops a film, which stays there when it has gone out meanwhile', async () => {
  const page = await sitDown('/pages/conversation/conversationList/index')
  // The executor of a promise runs at once, so sendOut is set before anything uses it. Until it is
  // called, the route holds the upload back and the film stays unsent.
  let sendOut!: () => void
  const opened = new Promise<void>((resolve) => (sendOut = resolve))
  await page.route(/third\/upload/, (route) => opened.then(() => route.continue()))
  await page.getByText('黄桂芳', { exact: true }).first().click()
  await page.getByRole('button', { name: '更多' }).last().click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '视频', exact: true }).click()
  await (await chooser).setFiles('src/kit/awake.mp4')
  await page.getByRole('article').getByRole('button', { name: '视频' }).click()
  const film = page.locator('video[controls]')
  const isPaused = () => film.evaluate((film: HTMLVideoElement) => film.paused)
  await expect.poll(isPaused).toBe(false)
  await film.click()
  await expect.poll(isPaused).toBe(true)

  const address = (await film.getAttribute('src'))!
  // While the upload waits, the film plays from the file on this machine.
  expect(address).toMatch('blob:')
  sendOut()
  // An image with an address other than blob: shows that the message now points to the stored
  // file.
  await page.locator('[aria-label="视频"] img:not([src^="blob:"])').waitFor({ state: 'attached' })
  // Fetching a blob address that was revoked fails. The open film still plays from it, so it must
  // outlast the sending.
  expect(await page.evaluate((address) => fetch(address).then(({ ok }) => ok), address)).toBe(true)
})

test('the same form in a second window is empty, and the first one still asks about its text', async () => {
  const page = await sitDown('/grassrootsGovernance/superiorTask/publishTask')
  const wanted = (window: Page) => window.getByPlaceholder('请填写任务要求')
  await wanted(page).click()
  await page.keyboard.insertText('请各村于五日前报送假期值班人员名单和联系电话，并由主任签字确认。'.repeat(2))
  // The same context, so both windows share their storage; a draft kept there could turn up in the
  // wrong window.
  const other = await page.context().newPage()
  await other.goto(page.url())
  await wanted(other).waitFor()
  expect(await wanted(other).inputValue()).toBe('')
  await page.getByRole('button', { name: '返回' }).click()
  // The question shows that opening the second window has not made the first forget its unsaved
  // text.
  await seen(page, '返回后将不再保留').waitFor()
})

test('a call rings in every window, and the chat tells of it once', async () => {
  const messages = '/pages/conversation/conversationList/index'
  const [caller, page] = await Promise.all([
    takePhone(messages, '13800030002'),
    sitDown(messages, '13800030006'),
  ])
  // A second window of the same user, sharing the session with the first.
  const other = await page.context().newPage()
  await other.goto(page.url())
  const windows = [page, other]
  for (const one of [caller, ...windows]) await seen(one, '平安建设工作群').waitFor()
  await caller.evaluate(() => (location.hash = '/pages/common/userCard/index?sourceID=im-user-16'))
  // Rings once more and returns when both windows show it, so each ending below starts from the
  // same state.
  async function call() {
    await seen(caller, '语音电话').click()
    await seen(caller, '语音通话').click()
    for (const window of windows) await seen(window, '接听').waitFor()
  }
  // Three calls end in three ways: the caller gives up, one window refuses, one window answers.
  // Each time the ringing must also stop in the window that did nothing.
  await call()
  await seen(caller, '取消').click()
  for (const window of windows) await seen(window, '接听').waitFor({ state: 'hidden' })
  await call()
  await seen(other, '拒绝').click()
  await seen(page, '接听').waitFor({ state: 'hidden' })
  await call()
  await seen(page, '接听').click()
  await seen(other, '接听').waitFor({ state: 'hidden' })
  await page.getByText(/^00:00:0\d$/).waitFor()
  await seen(page, '挂断').click()

  await seen(page, '[通话消息]').click()
  await seen(page, '通话时长 00:00:').waitFor()
  // 已在其它端处理 is among the patterns though it is not expected below: a record that the other window
  // added would show up and fail the comparison.
  const records = page.locator('.bubble').filter({ hasText: /^(对方已取消|已拒绝|已在其它端处理|通话时长)/ })
  // Cut to four characters, which drops the varying time: "通话时长 00:00:05" becomes "通话时长", and
  // "对方已取消" becomes "对方已取".
  expect((await records.allInnerTexts()).map((text) => text.slice(0, 4))).toEqual([
    '对方已取',
    '已拒绝',
    '通话时长',
  ])
})
