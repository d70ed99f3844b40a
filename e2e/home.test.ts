import { expect, test } from 'vitest'
import { takePhone } from './phone'

test('a township director sees what waits, opens the list behind a figure and comes back', async () => {
  const phone = await takePhone()
  const waiting = phone.getByRole('button', { name: '任务接收发布' }).locator('b')
  await waiting.waitFor()
  const count = await waiting.innerText()

  const figure = phone.getByRole('button', { name: /^\d+个\s*关注网格$/ })
  const grids = parseInt(await figure.innerText())
  await figure.tap()
  await phone.getByRole('article').first().waitFor()
  expect(await phone.getByRole('article').count()).toBe(grids)

  await phone.goBack()
  await figure.waitFor()
  expect(await waiting.innerText()).toBe(count)
})
