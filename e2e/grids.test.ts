/*
 * Narrows residents down from a search form, through a township's chart and a village's grids, to
 * the records of one grid. The count read from the grid's button has to return above the records,
 * and the way back through the same pages must end at the form.
 */
import { expect, test } from 'vitest'
import { seen, takePhone } from './phone'

test('a township user finds a resident of a village through the figures', async () => {
  const phone = await takePhone('/grassrootsGovernance/gridManagement/gridResidentQuery/gridResidentSearch')
  await phone.getByPlaceholder('请选择网格居民性别').tap()
  await phone.getByRole('button', { name: '男', exact: true }).tap()
  await phone.getByRole('button', { name: '查询', exact: true }).tap()

  const chart = phone.getByRole('img', { name: /村\d+/ })
  await chart
    .getByText(/村 \d+$/)
    .first()
    .waitFor()
  await phone.getByRole('button', { name: '王家湾村' }).tap()
  // The step to the heading's parent reaches the button that belongs to this grid and not to a
  // neighbouring one.
  const grid = phone.getByRole('heading', { name: '王家湾村第一网格' }).locator('..').getByRole('button')
  const count = Number((await grid.innerText()).match(/\d+/)![0])
  await grid.tap()

  await phone.getByText(`网格居民:${count}人`).waitFor()
  await seen(phone, '性别：男').waitFor()
  await phone.getByPlaceholder('请输入姓名、身份证、电话查询').fill('19')
  const found = phone.getByRole('article').first()
  await found.getByText('王家湾村第一网格').waitFor()
  // One star or more and then a single character: a name of three characters shows as two stars
  // and its last one.
  expect(await found.getByRole('heading').innerText()).toMatch(/^\*+\S$/)

  // From the records to the village's figures, up to those of his township, and to the form.
  for (let steps = 0; steps < 3; steps++)
    await phone.getByRole('button', { name: '返回', exact: true }).last().tap()
  await phone.getByPlaceholder('请选择网格居民性别').waitFor()
})
