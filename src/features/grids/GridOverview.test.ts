import { fireEvent, screen, within } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { openApp, sentTo, trouble } from '@test/app'
import { secretaryDataApi } from '../statistics/api'

const QUERY = '/grassrootsGovernance/gridManagement/gridQuery/preciseQueryList'
const heading = (name: string) => screen.findByRole('heading', { level: 2, name })
const up = () => screen.queryByRole('button', { name: /^返回 ?上级$/ })

test('drills down to a village, gets over a failure, and climbs no higher than the own region', async () => {
  const { world } = openApp(QUERY, 'xianshizongzhizhongxin_05')
  await heading('松岭县网格概况')
  expect(up()).toBeNull()

  await fireEvent.click(screen.getByRole('button', { name: '云溪乡网格概况' }))
  await heading('云溪乡网格概况')
  trouble(world, secretaryDataApi.secretaryGridAll, { lost: true })
  await fireEvent.click(screen.getByRole('button', { name: '王家湾村网格概况' }))
  await fireEvent.click(await screen.findByRole('button', { name: '重新加载' }))
  await heading('王家湾村网格概况')

  await fireEvent.click(up()!)
  await heading('云溪乡网格概况')
  await fireEvent.click(up()!)
  await heading('松岭县网格概况')
  expect(up()).toBeNull()
  expect(sentTo(world, secretaryDataApi.secretaryGridAll)).toHaveLength(5)
})

test('orders the regions by their grids and opens the list behind a figure', async () => {
  openApp(`${QUERY}?izGridReformRecord=YES`, 'zhoujizongzhizhongxin_05')
  await heading('岚江州网格概况')
  const totals = screen
    .getAllByRole('button', { name: /网格总数$/ })
    .map((each) => parseInt(each.textContent!))
  expect(totals).toHaveLength(7)
  expect(totals.slice(1)).toEqual(totals.slice(1).sort((a, b) => b - a))

  const card = screen.getAllByRole('button', { name: /网格概况$/ })[0]!.closest<HTMLElement>('.card')!
  const keyGrids = within(card).getByRole('button', { name: /重点网格$/ })
  const count = parseInt(keyGrids.textContent!)
  await fireEvent.click(keyGrids)
  await screen.findByRole('heading', { level: 1, name: '网格管理' })
  await expect.poll(() => screen.getAllByRole('article').length).toBe(Math.min(10, count))
})

test('a chosen type of grids orders the regions', async () => {
  openApp(`${QUERY}?gridType=2&gridTypeName=重点网格`, 'zhoujizongzhizhongxin_05')
  await heading('岚江州网格概况')
  const [, ...below] = screen
    .getAllByRole('button', { name: /重点网格$/ })
    .map((each) => parseInt(each.textContent!))
  expect(below).toEqual([...below].sort((a, b) => b - a))
})
