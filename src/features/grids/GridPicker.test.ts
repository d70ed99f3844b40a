import { fireEvent, screen, within } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { openApp } from '@test/app'
import { pick, topPage } from '@/kit/pages'

test('hands the chosen grid of a region to the form that opened the picker', async () => {
  openApp('/pages/my/changePassword', 'xianshizongzhizhongxin_05')
  const form = topPage()!
  const picked = pick('/grassrootsGovernance/wenkong/needHelPersonnel/gridList')

  await fireEvent.click(await screen.findByRole('button', { name: '松岭县' }))
  await fireEvent.click(await screen.findByRole('button', { name: '白杨镇' }))
  await fireEvent.click(screen.getByRole('button', { name: '确定' }))
  await screen.findByRole('button', { name: '白杨镇' })
  await expect.poll(() => screen.queryByText('王家湾村第一网格')).toBeNull()

  const second = (await screen.findAllByRole('article'))[1]!
  await fireEvent.click(within(second).getByRole('button', { name: /^选择/ }))
  expect(await picked).toMatchObject({
    regionCode: '990821101001',
    name: within(second).getByRole('heading').textContent,
  })
  expect(topPage()).toBe(form)
})
