/*
 * Opens the grid picker from a page beneath it and checks what the promise of `pick` yields. That
 * promise settles through a choice on the screen, so it is kept while the test taps and awaited
 * afterwards. The second test visits the picker twice, the second time with its request lost.
 */
import { fireEvent, screen, within } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { openApp, trouble } from '@test/app'
import { goBack, pick, topPage } from '@/kit/pages'
import { gridApi } from './api'

test('hands the chosen grid of a region to the form that opened the picker', async () => {
  openApp('/pages/my/changePassword', 'xianshizongzhizhongxin_05')
  // The page is remembered before the picker covers it, to prove at the end that the very same
  // page is on top again.
  const form = topPage()!
  const picked = pick('/grassrootsGovernance/wenkong/needHelPersonnel/gridList')

  await fireEvent.click(await screen.findByRole('button', { name: '松岭县' }))
  await fireEvent.click(await screen.findByRole('button', { name: '白杨镇' }))
  await fireEvent.click(screen.getByRole('button', { name: '确定' }))
  await screen.findByRole('button', { name: '白杨镇' })
  // The rows of the former region must be gone first, or the second card could still be one of
  // theirs.
  await expect.poll(() => screen.queryByText('王家湾村第一网格')).toBeNull()

  const second = (await screen.findAllByRole('article'))[1]!
  await fireEvent.click(within(second).getByRole('button', { name: /^选择/ }))
  expect(await picked).toMatchObject({
    regionCode: '990821101001',
    name: within(second).getByRole('heading').textContent,
  })
  expect(topPage()).toBe(form)
})

test('offers the grids of the last time where there is no signal', async () => {
  const { world } = openApp('/pages/my/changePassword', 'cun_role1')
  void pick('/grassrootsGovernance/wenkong/needHelPersonnel/gridList')
  await screen.findByText('王家湾村第一网格')
  goBack()
  // Waits until the first picker has left the screen, so that the row found later can only belong
  // to the second one.
  await expect.poll(() => screen.queryByText('王家湾村第一网格')).toBeNull()

  trouble(world, gridApi.queryGridList, { lost: true })
  const picked = pick('/grassrootsGovernance/wenkong/needHelPersonnel/gridList')
  await fireEvent.click(await screen.findByRole('button', { name: '选择王家湾村第一网格' }))
  expect(await picked).toMatchObject({ name: '王家湾村第一网格' })
})
