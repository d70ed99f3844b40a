import { expect, test } from 'vitest'
import { takePhone } from './phone'

test('the app opens on the home tab and walks through its tabs', async () => {
  const phone = await takePhone()
  const tabs = phone.getByRole('navigation').getByRole('button')
  await tabs.first().waitFor()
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
  await phone.evaluate(async () => void (await navigator.serviceWorker.ready))
  await phone.reload()
  await tabs.waitFor()
  await phone.context().setOffline(true)
  await phone.reload()
  await tabs.waitFor()

  await phone.context().setOffline(false)
  const tools = await phone.context().newCDPSession(phone)
  await tools.send('Storage.overrideQuotaForOrigin', { origin: new URL(phone.url()).origin, quotaSize: 1 })
  await phone.evaluate(() => caches.delete('files'))
  await phone.reload()
  await tabs.waitFor()
  expect(await phone.evaluate(async () => (await (await caches.open('files')).keys()).length)).toBe(0)
})

test('the grid list scrolls, opens a page, and is as it was after coming back', async () => {
  const phone = await takePhone('/grassrootsGovernance/gridManagement/grid/index')
  const cards = phone.getByRole('article')
  await cards.nth(9).scrollIntoViewIfNeeded()
  await cards.nth(15).scrollIntoViewIfNeeded()
  const body = phone.locator('.page-body').last()
  const scrolled = await body.evaluate((element) => element.scrollTop)
  expect(scrolled).toBeGreaterThan(1000)

  await cards.nth(15).getByText('帮扶对象').tap()
  await phone.getByText('该功能正在建设中').waitFor()
  await phone.goBack()
  await cards.nth(15).getByText('帮扶对象').waitFor()
  expect(await body.evaluate((element) => element.scrollTop)).toBe(scrolled)

  await phone.reload()
  await cards.first().waitFor()
  await phone.getByRole('button', { name: '返回' }).tap()
  await phone.getByRole('navigation').waitFor()
})
