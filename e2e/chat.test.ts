/*
 * Lets two phones talk and checks that both show the same: typing, read marks, quotes, mentions,
 * messages taken back and drafts. Two tests are about the view of somebody who reads older
 * messages; they measure where one text stands before and after an event and allow it to move by a
 * few pixels at most. To fill a chat quickly, these tests call signIn on the second page and then
 * write messages there without using the field.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { signIn, write } from './messaging/colleague'
import { search, seen, takePhone } from './phone'

const LIST = '/pages/conversation/conversationList/index'
/** Two who know each other. */
const [first, second] = ['13800030006', '13800040001'] as const

const nameOf = (phone: Page) =>
  phone.evaluate(() => (JSON.parse(localStorage.JCUserInfo as string) as { name: string }).name)
const openChat = (phone: Page, name: string) => phone.getByText(name, { exact: true }).first().tap()

async function type(phone: Page, text: string) {
  await phone.getByRole('textbox', { name: '消息' }).tap()
  // insertText enters the whole text at once and sends no key events, so it also works for
  // characters that no key has.
  await phone.keyboard.insertText(text)
}
const send = (phone: Page) => phone.getByText('发送', { exact: true }).tap()

test('two colleagues talk: typing, read marks, a quote, a message taken back, a draft', async () => {
  const [a, b] = await Promise.all([takePhone(LIST, first), takePhone(LIST, second)])
  const [anna, boris] = [await nameOf(a), await nameOf(b)]
  await openChat(a, boris)
  await openChat(b, anna)
  // Who types is shown to whoever has the chat open by then.
  await b.getByRole('textbox', { name: '消息' }).waitFor()

  // Chats keep their history, so the time makes this text unlike that of earlier runs.
  const text = `会议改到${Date.now()}`
  await type(a, text)
  await seen(b, '正在输入...').waitFor()
  await send(a)
  const received = b.locator('.bubble', { hasText: text })
  await received.waitFor()
  await a.locator('.message', { hasText: text }).getByText('已读').waitFor()

  await received.click({ button: 'right' })
  await b.getByRole('menuitem', { name: '引用' }).tap()
  await b.getByLabel('表情').tap()
  await b.getByRole('button', { name: '[微笑]' }).tap()
  await send(b)
  // The quote carries its author's name and words; the emoticon arrives as an image whose alt text
  // is its code.
  const answer = a.locator('.message', { hasText: `${anna}: ${text}` })
  await answer.getByAltText('[微笑]').waitFor()

  await b.locator('.is-own .bubble').last().click({ button: 'right' })
  await b.getByRole('menuitem', { name: '撤回' }).tap()
  // The same event reads differently on each side: the one who took it back sees 你, the other sees
  // the name.
  await seen(b, '你撤回了一条消息').last().waitFor()
  await seen(a, `${boris}撤回了一条消息`).last().waitFor()

  await type(a, '还有一件事')
  await a.getByLabel('返回').filter({ visible: true }).tap()
  await seen(a, '[草稿]').waitFor()
  await openChat(a, boris)
  // The chat is not left this time, so the draft must have been stored while it was being written
  // to survive the reload.
  await type(a, '要说')
  await a.reload()
  await expect.poll(() => a.getByRole('textbox', { name: '消息' }).textContent()).toContain('要说')
})

test('who reads older messages is moved by nothing that comes before or behind them', async () => {
  const [a, b] = await Promise.all([takePhone(LIST, first), takePhone(LIST, second)])
  await signIn(b, 'user-1010')
  // Numbered from 0, so the newest is 第89条, by which the row in the list is found below.
  for (let number = 0; number < 90; number++) await write(b, `第${number}条`, 'user-16')
  const sender = a.locator('.van-swipe-cell', { hasText: '第89条' })
  await sender.tap()
  await seen(a, '第89条').last().waitFor()

  const area = a.locator('#scroll_view')
  // The distance is handed over as an argument, because the inner function runs in the page and
  // sees no variables of the test.
  const scroll = (by: number) => area.evaluate((area, by) => area.scrollBy(0, by), by)
  const place = async (text: string) => (await a.getByText(text, { exact: true }).boundingBox())!.y
  /** What stands in the middle of the screen. */
  const reading = () =>
    a.evaluate(() => {
      const bubbles = [...document.querySelectorAll('.bubble')]
      // Takes the first bubble in document order whose top lies below 350 pixels.
      return bubbles.find((bubble) => bubble.getBoundingClientRect().top > 350)!.textContent.trim()
    })
  // Each round scrolls up by 500 pixels, notes where a text stands and looks again after 150 ms.
  // Older messages put in above it meanwhile must not push it away; under 2 pixels pass as
  // rounding.
  for (let pages = 0; pages < 8; pages++) {
    await scroll(-500)
    const text = await reading()
    const before = await place(text)
    await a.waitForTimeout(150)
    expect(Math.abs((await place(text)) - before)).toBeLessThan(2)
  }
  const shown = await reading()
  const before = await place(shown)
  await write(b, '新的一条', 'user-16')
  await seen(a, '1条新消息').waitFor()
  expect(Math.abs((await place(shown)) - before)).toBeLessThan(2)
  // Nor by what comes while another page covers the chat.
  await a.getByLabel('更多').filter({ visible: true }).first().tap()
  await seen(a, '搜索').waitFor()
  await write(b, '又来一条', 'user-16')
  // Attached is enough: the other page covers the chat, so the message need not become visible.
  await a.getByText('又来一条').first().waitFor({ state: 'attached' })
  await a.goBack()
  await seen(a, '2条新消息').waitFor()
  expect(Math.abs((await place(shown)) - before)).toBeLessThan(2)
  // Nor as he reads on towards them.
  const STEP = 300
  for (let steps = 0; steps < 10; steps++) {
    const text = await reading()
    const before = await place(text)
    await scroll(STEP)
    await a.waitForTimeout(150)
    // Scrolling down by 300 moves a text up by 300. From 600 it goes to 300, and 300 + 300 - 600
    // is 0.
    expect(Math.abs((await place(text)) + STEP - before)).toBeLessThan(2)
  }
  await seen(a, '2条新消息').tap()
  await seen(a, '又来一条').last().waitFor()
  await seen(a, '2条新消息').waitFor({ state: 'hidden' })

  // Whoever answers from further up sees what he has written; a finger that slides off the button sends nothing.
  await scroll(-900)
  await type(a, '我看看')
  const { x, y } = (await a.getByText('发送', { exact: true }).boundingBox())!
  // Single touch events go through the browser's protocol, because tap() can't slide. The finger
  // ends 150 pixels above the button.
  const finger = await a.context().newCDPSession(a)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...at: number[]) =>
    finger.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: at.map((above) => ({ x: x + 9, y: y + 9 - above })),
    })
  await touch('touchStart', 0)
  await touch('touchMove', 150)
  // No points are given, as the list names the fingers that are still on the screen.
  await touch('touchEnd')
  expect(await a.getByRole('textbox', { name: '消息' }).textContent()).toBe('我看看')
  await send(a)
  // The area counts from its lower end: the newest message is at 0 and older ones lie at negative
  // values.
  await expect.poll(() => area.evaluate(({ scrollTop }) => scrollTop)).toBe(0)

  // The search of the chat leads to the message, which the chat below shows as well.
  await a.getByLabel('更多').filter({ visible: true }).first().tap()
  await seen(a, '搜索').tap()
  const field = a.getByPlaceholder('搜索').filter({ visible: true })
  await field.fill('第80条')
  await field.press('Enter')
  await a.locator('article', { hasText: '第80条' }).filter({ visible: true }).tap()
  const found = a.getByText('第80条', { exact: true }).filter({ visible: true }).last()
  // The message must come to stand between 340 and 540 pixels, near the middle of the screen.
  await expect.poll(async () => Math.abs((await found.boundingBox())!.y - 440)).toBeLessThan(100)
})

test('who begins to tick older messages keeps the one that he has pressed before his eyes', async () => {
  const [a, b] = await Promise.all([takePhone(LIST, first), takePhone(LIST, second)])
  await signIn(b, 'user-1010')
  // Each breaks into lines at another place.
  for (let number = 0; number < 60; number++)
    await write(b, `第${number}条：${'今天走访，'.repeat((number % 7) + 2)}`, 'user-16')
  await a.locator('.van-swipe-cell', { hasText: '第59条' }).tap()
  await seen(a, '第59条').last().waitFor()
  const pressed = a.locator('.bubble', { hasText: '第45条' })
  await a.locator('#scroll_view').evaluate((area) => area.scrollBy(0, -900))
  await pressed.click({ button: 'right' })
  const place = async () => (await pressed.boundingBox())!.y
  const before = await place()
  await a.getByRole('menuitem', { name: '多选' }).tap()
  await a.getByRole('checkbox', { checked: true }).filter({ hasText: '第45条' }).waitFor()
  // What can be done with them is a little higher than the field to write in.
  expect(Math.abs((await place()) - before)).toBeLessThan(20)
})

test('who is mentioned by "@" in a group is called by name on every phone', async () => {
  const [a, b] = await Promise.all([takePhone(LIST, first), takePhone(LIST, second)])
  const boris = await nameOf(b)
  for (const phone of [a, b]) await phone.getByText('平安建设工作群', { exact: true }).first().tap()
  await type(a, '明天请')
  // Typed as a key and apart from the rest, since this sign opens the choice of members.
  await a.keyboard.type('@')
  await search(a, '搜索', boris)
  await a.locator('article', { hasText: boris }).filter({ visible: true }).first().tap()
  await a.getByText('确认', { exact: true }).tap()
  await a.getByRole('textbox', { name: '消息' }).waitFor()
  // Some keyboards write a word into the field before it is finished.
  const keyboard = await a.context().newCDPSession(a)
  // The composition goes to whatever has the focus, so the field must have it first.
  await expect.poll(() => a.evaluate(() => document.activeElement!.className)).toBe('chat-input')
  await keyboard.send('Input.imeSetComposition', { text: 'd', selectionStart: 1, selectionEnd: 1 })
  // Replaces the unfinished "d"; the message that arrives must not contain it.
  await a.keyboard.insertText('带上名册')
  await send(a)
  // The space behind the name comes with the mention; the test types none.
  for (const phone of [a, b]) await seen(phone, `明天请@${boris} 带上名册`).first().waitFor()
})
