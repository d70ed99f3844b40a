/*
 * Checks the home tab and what hangs on it: figures that must agree with the lists behind them,
 * the focus after coming back, the duty switch and tiles that keep their place. Counts are read
 * from the page and compared with another part of it, so no particular number is expected. Every
 * test takes its own phone.
 */
import { expect, test } from 'vitest'
import { seen, takePhone } from './phone'

test('a township director sees what waits, opens the list behind a figure and comes back', async () => {
  const phone = await takePhone()
  const waiting = phone.getByRole('button', { name: '任务接收发布' }).locator('b')
  await waiting.waitFor()
  const count = await waiting.innerText()

  // The label is a number followed by its name, such as 12个关注网格, of which parseInt keeps 12.
  const figure = phone.getByRole('button', { name: /^\d+个\s*关注网格$/ })
  const grids = parseInt(await figure.innerText())
  await figure.tap()
  await phone.getByRole('article').first().waitFor()
  // count doesn't wait for anything, so the first article has to be there before it is asked.
  expect(await phone.getByRole('article').count()).toBe(grids)

  await phone.goBack()
  await figure.waitFor()
  expect(await waiting.innerText()).toBe(count)
})

test('back from a page, only whoever works with keys finds a frame around what he had opened', async () => {
  const phone = await takePhone()
  const tile = phone.getByRole('button', { name: '案事件研判分流上报' })
  // :focus would also match after a tap, whereas :focus-visible matches when the browser would
  // draw a frame.
  const isFramed = () => tile.evaluate((button) => button.matches(':focus-visible'))
  await tile.tap()
  await seen(phone, '案件类型：').first().waitFor()
  await phone.getByPlaceholder('请输入案件关键字查询').tap()
  // Typing makes the browser believe in a keyboard. The tile was opened by a tap all the same, so
  // it must get the focus back without a frame.
  await phone.keyboard.type('1')
  await phone.goBack()
  await expect.poll(() => tile.evaluate((button) => button === document.activeElement)).toBe(true)
  expect(await isFramed()).toBe(false)

  // Tab leaves the tile and Shift+Tab returns to it, so that Enter opens the page from the keys
  // alone.
  for (const key of ['Tab', 'Shift+Tab', 'Enter']) await phone.keyboard.press(key)
  await seen(phone, '案件类型：').first().waitFor()
  await phone.goBack()
  await expect.poll(isFramed).toBe(true)
})

test('the apps tab counts what waits behind its tiles, and a user goes on and off duty', async () => {
  const phone = await takePhone()
  await phone.context().grantPermissions(['geolocation'])
  // The position is set before the switch is tapped, so that one is at hand if going on duty asks
  // for it.
  await phone.context().setGeolocation({ latitude: 27.03, longitude: 109.02 })
  await phone.getByText('未上线').tap()
  await phone.getByRole('button', { name: '确认上线' }).tap()
  await phone.getByText('已上线').waitFor()

  const apps = phone.getByRole('navigation').getByRole('button', { name: '应用' })
  const badge = await apps.locator('b').innerText()
  await apps.tap()
  await phone.getByRole('tab', { name: '基层治理' }).waitFor()
  const tiles = phone.locator('.card button b').filter({ visible: true })
  const counts = (await tiles.allInnerTexts()).map(Number)
  // Tiles that show 3 and 2 need a badge of 5.
  expect(counts.reduce((sum, count) => sum + count, 0)).toBe(Number(badge))
  await seen(phone, '矛盾纠纷查询').tap()
  await phone.goBack()
  await seen(phone, '矛盾纠纷查询').waitFor()

  // After the reload the switch has to say 已上线 again, so the state can't live in the page's memory
  // alone.
  await phone.reload()
  await phone.getByRole('navigation').getByText('首页').tap()
  await phone.getByText('已上线').tap()
  await phone.getByRole('button', { name: '确认下线' }).tap()
  await phone.getByText('未上线').waitFor()
})

test('in large text the tiles stay where they are when the duty switch has come', async () => {
  // A request answered by a service worker would pass by the route below, and the switch would
  // come without its delay.
  const phone = await takePhone('', '13800050002', {
    viewport: { width: 360, height: 640 },
    serviceWorkers: 'block',
  })
  const duty = phone.getByText('未上线')
  await duty.waitFor()
  // This runs ahead of the page's own scripts on the next load, when the root element may not be
  // there yet, hence the listener.
  await phone.addInitScript(() =>
    addEventListener('DOMContentLoaded', () => (document.documentElement.style.fontSize = '160%')),
  )
  await phone.route(/DutySwitch/, async (route) => {
    // The delay leaves time to measure the tile without the switch; the count of 0 confirms that
    // it was still missing then.
    await new Promise((resolve) => setTimeout(resolve, 1500))
    await route.continue()
  })
  await phone.reload()
  const tile = phone.getByRole('button', { name: '案事件信息上报' })
  const top = () => tile.evaluate((button) => Math.round(button.getBoundingClientRect().top))
  await tile.waitFor()
  expect(await duty.count()).toBe(0)
  const before = await top()
  await duty.waitFor()
  expect(await top()).toBe(before)
})
