/*
 * Drives the address book on phones that takePhone opens at a given page. One test pairs two
 * phones, so that words sent on the first must reach the second; the others check the letter index
 * against the search field and the cards.
 */
import { expect, test } from 'vitest'
import { search, seen, takePhone } from './phone'

test('a colleague is found by name, looked at and written to', async () => {
  const address = '/pages/conversation/conversationList/index'
  const [director, member] = await Promise.all([takePhone(address), takePhone(address, '13800070009')])
  await seen(member, '平安建设工作群').first().waitFor()
  await director.getByLabel('联系人').tap()
  await director.getByText('通讯录').tap()
  await director.getByPlaceholder('搜索全部联系人').fill('赵伟')
  const row = director.locator('article', { hasText: '松岭县司法局' })
  await row.getByLabel('赵伟的名片').tap()
  await seen(director, 'Android 在线').waitFor()
  await director.getByText('发消息', { exact: true }).tap()
  await director.getByRole('textbox', { name: '消息' }).tap()
  const text = `材料今天送到${Date.now()}`
  await director.keyboard.insertText(text)
  await director.getByText('发送', { exact: true }).tap()
  await seen(member, text).first().waitFor()
})

test('a letter at the side brings the first colleague below the search field', async () => {
  const phone = await takePhone('/tencent_im/TUI-Addressbook/index')
  const field = phone.getByPlaceholder('搜索全部联系人')
  await search(phone, '搜索全部联系人', '玉梅')
  await phone.locator('.van-index-bar__index', { hasText: 'W' }).tap()
  const heading = phone.locator('.van-index-anchor', { hasText: 'W' })
  const below = async () => (await heading.boundingBox())!.y - (await field.boundingBox())!.y
  // The distance runs from top edge to top edge. Polling sits out the scroll; then the lower limit
  // of 30 catches a heading that slid behind the field.
  await expect.poll(below).toBeLessThan(100)
  expect(await below()).toBeGreaterThan(30)
})

test('the letters at the side leave the cards of the colleagues free', async () => {
  const phone = await takePhone('/tencent_im/TUI-Addressbook/index')
  const cards = phone.getByLabel(/的名片$/)
  await cards.first().waitFor()
  // A trial tap checks that the card itself would receive the touch at that point, but doesn't
  // tap, so the list stays open for the next card.
  for (const card of await cards.all())
    await card.tap({ position: { x: 23, y: 12 }, trial: true, timeout: 5000 })
})
