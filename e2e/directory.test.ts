import { expect, test } from 'vitest'
import { takePhone } from './phone'

const PICKERS = '/grassrootsGovernance/components'

test('a user walks to a police station, ticks two people and is back where he started', async () => {
  const phone = await takePhone('/pages/home/toDoReminder')
  await phone.getByRole('tab', { name: '任务发布' }).tap()
  await phone.getByRole('button', { name: /交办对象/ }).tap()
  await phone.getByText('成员单位').tap()
  await phone.getByText('云溪乡派出所').tap()
  const people = phone.getByRole('checkbox')
  await people.first().tap()
  await people.last().tap()
  expect(await phone.getByRole('list', { name: '已选' }).getByRole('button').count()).toBe(2)
  const name = phone.getByPlaceholder('请输入姓名进行查询')
  await name.fill('没有此人')
  await name.press('Enter')
  await phone.getByText('没有找到“没有此人”').waitFor()
  expect(await phone.getByRole('list', { name: '已选' }).getByRole('button').count()).toBe(2)
  await phone.getByRole('button', { name: '确定' }).tap()
  await phone.getByPlaceholder('请填写交办事项').waitFor()
  expect(await phone.getByRole('button', { name: /^移除/ }).count()).toBe(2)
})

test('organisations grow while they are scrolled, and the region popup closes before the page', async () => {
  const phone = await takePhone(`${PICKERS}/selectOrg`)
  const units = phone.getByRole('checkbox')
  await units.nth(9).scrollIntoViewIfNeeded()
  await units.nth(25).scrollIntoViewIfNeeded()
  await units.nth(25).tap()
  // The bar at the foot stays in sight.
  const confirm = await phone.getByRole('button', { name: '确定' }).boundingBox()
  expect(confirm!.y + confirm!.height).toBeLessThanOrEqual(844)

  await phone.getByRole('button', { name: '云溪乡', exact: true }).tap()
  await phone.getByRole('treeitem').first().waitFor()
  await phone.goBack()
  await phone.getByRole('treeitem').first().waitFor({ state: 'hidden' })
  expect(await units.nth(25).getAttribute('aria-checked')).toBe('true')
})

test.each(['关于做好汛期群众安全工作的通知.pdf', '汛期巡查工作方案.docx'])(
  '%s is open where its reader was when the phone closed the app',
  async (name) => {
    const phone = await takePhone('/office/documentFlow/receive/receiveSign?recordId=doc-record-387')
    await phone.getByRole('button', { name }).tap()
    // All of it would fit on a high screen.
    await phone.setViewportSize({ width: 390, height: 200 })
    const area = phone.locator('.zoom-area')
    const place = () => area.evaluate(({ scrollTop }) => Math.round(scrollTop))
    await expect.poll(() => area.evaluate((area) => area.scrollTo(0, 90)).then(place)).toBe(90)
    await phone.evaluate(() => {
      Object.defineProperty(document, 'visibilityState', { value: 'hidden', configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    })
    await phone.reload()
    await expect.poll(place).toBe(90)
  },
)
