/*
 * Follows the overview of grids through the regions, into the lists behind its figures and back
 * again. The tests sign in with different roles, because the role decides the region at which the
 * overview begins. Most compare a number read from a button with what the next page shows, so the
 * number is read before the click. Headings are awaited before anything else is looked up, since
 * `up` and the `getBy` queries do not wait.
 */
import { fireEvent, screen, within } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { goBack } from '@/kit/pages'
import { needHelpPersons } from '@sandbox/care/records'
import { openApp, sentTo, trouble } from '@test/app'
import { secretaryDataApi } from '../statistics/api'
import { gridApi } from './api'

const QUERY = '/grassrootsGovernance/gridManagement/gridQuery/preciseQueryList'
const heading = (name: string) => screen.findByRole('heading', { level: 2, name })
/**
 * Gives null where there is no such button, which the tests use to show that the top has been
 * reached. Call it anew after each move, as the button belongs to the region shown at that moment.
 */
const up = () => screen.queryByRole('button', { name: /^返回 ?上级$/ })

test('drills down to a village, gets over a failure, and climbs no higher than the own region', async () => {
  const { world } = openApp(QUERY, 'xianshizongzhizhongxin_05')
  await heading('松岭县网格概况')
  expect(up()).toBeNull()

  await fireEvent.click(screen.getByRole('button', { name: '云溪乡网格概况' }))
  await heading('云溪乡网格概况')
  // Set after the township has loaded, so that the failure falls on the request for the village.
  trouble(world, secretaryDataApi.secretaryGridAll, { lost: true })
  await fireEvent.click(screen.getByRole('button', { name: '王家湾村网格概况' }))
  await fireEvent.click(await screen.findByRole('button', { name: '重新加载' }))
  await heading('王家湾村网格概况')

  await fireEvent.click(up()!)
  await heading('云溪乡网格概况')
  await fireEvent.click(up()!)
  await heading('松岭县网格概况')
  expect(up()).toBeNull()
  // Five is the number of overviews that appeared: county, township, village, township, county.
  expect(sentTo(world, secretaryDataApi.secretaryGridAll)).toHaveLength(5)
})

test('orders the regions by their grids and opens the list behind a figure', async () => {
  openApp(`${QUERY}?izGridReformRecord=YES`, 'zhoujizongzhizhongxin_05')
  await heading('岚江州网格概况')
  const totals = screen
    .getAllByRole('button', { name: /网格总数$/ })
    .map((each) => parseInt(each.textContent!))
  expect(totals).toHaveLength(7)
  // The first total belongs to the region itself and would outweigh the others, so the order is
  // checked from the second on: seven totals leave six to compare.
  expect(totals.slice(1)).toEqual(totals.slice(1).sort((a, b) => b - a))

  const card = screen.getAllByRole('button', { name: /网格概况$/ })[0]!.closest<HTMLElement>('.card')!
  const keyGrids = within(card).getByRole('button', { name: /重点网格$/ })
  const count = parseInt(keyGrids.textContent!)
  await fireEvent.click(keyGrids)
  await screen.findByRole('heading', { level: 1, name: '网格管理' })
  // The list shows its first page of ten at most: a figure of 37 gives 10 cards, a figure of 4
  // gives 4. The cards may come after the heading, hence the poll.
  await expect.poll(() => screen.getAllByRole('article').length).toBe(Math.min(10, count))
})

test('a chosen type of grids orders the regions', async () => {
  openApp(`${QUERY}?gridType=2&gridTypeName=重点网格`, 'zhoujizongzhizhongxin_05')
  await heading('岚江州网格概况')
  const [, ...below] = screen
    .getAllByRole('button', { name: /重点网格$/ })
    .map((each) => parseInt(each.textContent!))
  // `sort` works in place, so a copy is sorted; otherwise the array would be compared with itself
  // and the test could not fail.
  expect(below).toEqual([...below].sort((a, b) => b - a))
})

test('conditions stand on the figures, the records and the lists behind, or are said not to hold', async () => {
  const { world } = openApp(
    `${QUERY}?izGridReformRecord=YES&izGridReformRecordName=已开展&gridType=1&gridTypeName=关注网格`,
    'xianshizongzhizhongxin_05',
  )
  await heading('松岭县网格概况')
  const renovated = '是否开展网格整治：已开展'
  // Takes the last labelled element, as there may be several once another page is opened. It is a
  // function so that each check, and each round of a poll, reads the present text.
  const conditions = () => screen.getAllByLabelText('查询条件').at(-1)!.textContent
  // The chosen type of grid is not named on the overview, while the list tab below names both
  // conditions. `textContent` joins the parts without any space.
  expect(conditions()).toBe(`${renovated}网格员、网格居民不受查询条件限制`)
  await fireEvent.click(screen.getByRole('tab', { name: '列表' }))
  expect(conditions()).toBe(`网格类型：关注网格${renovated}`)

  await fireEvent.click(screen.getByRole('tab', { name: '概览' }))
  const [keyGrids] = screen.getAllByRole('button', { name: /重点网格$/ })
  const count = parseInt(keyGrids!.textContent!)
  await fireEvent.click(keyGrids!)
  await screen.findByRole('heading', { level: 1, name: '网格管理' })
  await expect.poll(conditions).toBe(`松岭县网格类型：重点网格${renovated}`)
  await expect.poll(() => screen.getAllByRole('article').length).toBe(Math.min(10, count))
  // The figure that was clicked sets type 2 in place of the type 1 from the address; the
  // renovation condition is carried along unchanged.
  expect(sentTo(world, gridApi.queryGridList).at(-1)).toMatchObject({
    gridType: '2',
    izGridReformRecord: 'YES',
    code: '990821000000',
  })
})

test('whoever comes back from the persons of a grid sees how many there are by now', async () => {
  const { world } = openApp(`${QUERY}?gridName=王家湾村第一网格`, 'xiangjizongzhizhongxin_06')
  const helped = () => screen.findByRole('button', { name: /帮扶对象$/ })
  const before = parseInt((await helped()).textContent!)
  await fireEvent.click(await helped())
  await screen.findByRole('heading', { level: 1, name: '帮扶对象管理' })

  // Moves one person from the village's second grid to its first by changing the sandbox record
  // itself, while the overview is covered by the list of persons. The figure must then be one
  // higher than `before`.
  const elsewhere = needHelpPersons(world).find(({ reGridId }) => reGridId === 'grid-990821100001-2')!
  elsewhere.reGridId = 'grid-990821100001-1'
  goBack()
  await expect.poll(async () => parseInt((await helped()).textContent!)).toBe(before + 1)
})
