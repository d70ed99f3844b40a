/*
 * Checks the statistics in a phone's browser: first that a number in the ranking agrees with the
 * page it leads to and that coming back keeps the place, then that a figure is centred in its
 * button.
 */
import { expect, test } from 'vitest'
import { seen, takePhone } from './phone'

test('a county leader follows a township from the ranking to its disputes, and comes back to where he was', async () => {
  const phone = await takePhone('/pages/home/index2', '13800020001')
  await phone
    .getByRole('button', { name: /^查看所有/ })
    .first()
    .tap()
  const card = phone.locator('.card', { has: phone.getByRole('heading', { name: '乡镇报送情况' }) })
  await card.scrollIntoViewIfNeeded()
  const township = card.getByRole('button', { name: /双河镇/ })
  await township.scrollIntoViewIfNeeded()
  // From a text with `12件` this takes `12`, which the sentence on the next page must repeat.
  const count = (await township.innerText()).match(/(\d+)件/)![1]
  await township.tap()
  await seen(phone, `双河镇排查登记矛盾纠纷${count}条。`).waitFor()
  await phone.goBack()
  await township.waitFor()
  // The top of the row must lie above the lower edge of the screen, or the list has lost its
  // place.
  expect((await township.boundingBox())!.y).toBeLessThan(phone.viewportSize()!.height)

  // Charts are drawn as soon as they are seen.
  await phone.getByRole('tab', { name: '三类案件' }).tap()
  const chart = phone.getByRole('img', { name: /^云溪乡 寻衅滋事\d+、打架斗殴\d+、故意伤害\d+/ })
  await chart.locator('svg text', { hasText: '云溪乡' }).waitFor()
})

test('a figure stands in the middle of its box, also where an older engine begins its buttons at the left', async () => {
  const phone = await takePhone('/grassrootsGovernance/statistical/disStatistic', '13800010005')
  const box = phone.getByRole('button', { name: /^\d+\s*调解成功$/ })
  await box.waitFor()
  const offMiddle = await box.evaluate((button) => {
    const own = document.createElement('style')
    own.textContent = 'button { align-items: flex-start }'
    // Goes before the app's own styles, so that those of equal weight win over it, as they do over
    // a browser's defaults.
    document.head.prepend(own)
    // A range measures the digits themselves, while the box of `b` might be wider than they are.
    const number = document.createRange()
    number.selectNodeContents(button.querySelector('b')!)
    const [inner, outer] = [number, button].map((part) => part.getBoundingClientRect())
    // A number 30 wide at 55 and a button 100 wide at 20 both have their middle at 70, which gives
    // 0.
    return inner!.x + inner!.width / 2 - (outer!.x + outer!.width / 2)
  })
  expect(Math.abs(offMiddle)).toBeLessThan(1)
})
