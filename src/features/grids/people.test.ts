/*
 * Checks the lists of grid members and residents in the rendered app: who sees personal data in
 * full, and which residents a page asks for or finds. Expected people are taken from the sandbox's
 * own records, so no name or number has to be known beforehand. The last test calls the sandbox's
 * filter directly, without a page.
 */
import { fireEvent, screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { openApp, sentTo, startWorld } from '@test/app'
import { conditionOf, findResidents } from '@sandbox/grids/people'
import { grids } from '@sandbox/grids/records'
import { packed } from '@/kit/pages'
import { gridApi } from './api'

const LISTS = {
  members: '/grassrootsGovernance/gridManagement/gridManager/gridManagerList',
  residents: '/grassrootsGovernance/gridManagement/gridResident/gridResidentList',
} as const

// The last value tells whether data is masked. Both lists appear with a prefecture login, which
// sees everything, and with one of a lower level.
test.each([
  ['members', 'zhoujizongzhizhongxin_03', false],
  ['members', 'xianshizongzhizhongxin_01', true],
  ['residents', 'zhoujizongzhizhongxin_03', false],
  ['residents', 'xiangjizongzhizhongxin_03', true],
] as const)('the %s of a region are masked by level, not by role: %s', async (list, role, masked) => {
  openApp(LISTS[list], role)
  const [first] = await screen.findAllByRole('article')
  expect(/\*/.test(first!.querySelector('h2')!.textContent!)).toBe(masked)
  // 9908, 13 digits and a final digit or X make the 18 characters of a full number. A masked one
  // still begins with 9908, or `getAllByText` would throw.
  expect(/^9908\d{13}[\dX]$/.test(screen.getAllByText(/^9908/)[0]!.textContent!)).toBe(!masked)
  expect(/^1\d{10}$/.test(screen.getAllByText(/^1[35]/)[0]!.textContent!)).toBe(!masked)
})

test('the residents of one grid, until another region is chosen', async () => {
  const { world } = openApp(`${LISTS.residents}?id=grid-990821100001-2&region=王家湾村第二网格`)
  await screen.findAllByText('王家湾村第二网格', { selector: 'dd' })
  await fireEvent.click(screen.getByRole('button', { name: '王家湾村第二网格' }))
  await fireEvent.click(await screen.findByRole('button', { name: '云溪乡' }))
  await fireEvent.click(screen.getByRole('button', { name: '确定' }))
  // Polls because the new request follows the click with a delay; the grid from the address must
  // be gone from it, or the chosen region would stay narrowed to that grid.
  await expect.poll(() => sentTo(world, gridApi.queryGridResidentList).at(-1)).not.toHaveProperty('gridId')
})

test('somebody who works for a grid also finds who lives in another one of his village', async () => {
  const world = startWorld()
  const neighbours = grids(world).find(({ id }) => id === 'grid-990821100001-2')!
  const { content } = findResidents([neighbours], undefined, 0, 1)
  // The conditions travel packed in the address, encoded so that their characters can't break the
  // query string.
  const queryData = encodeURIComponent(packed({ idCard: content[0]!.idcard }))
  openApp(
    `/grassrootsGovernance/gridManagement/gridResidentQuery/gridResidentList?queryData=${queryData}`,
    'wg_02',
    world,
  )
  expect(await screen.findAllByRole('article')).toHaveLength(1)
})

test('a telephone number finds a resident in the precise query, however it was copied', async () => {
  const world = startWorld()
  const mobile = findResidents(grids(world).slice(0, 1), undefined, 0, 1).content[0]!.mobile!
  openApp(
    '/grassrootsGovernance/gridManagement/gridResidentQuery/gridResidentList',
    'zhoujizongzhizhongxin_03',
    world,
  )
  await fireEvent.click(await screen.findByRole('tab', { name: '列表' }))
  // 13800010002, for example, becomes "+86 138 0001 0002".
  const copied = `+86 ${mobile.slice(0, 3)} ${mobile.slice(3, 7)} ${mobile.slice(7)}`
  await fireEvent.update(await screen.findByRole('searchbox'), copied)
  await expect.poll(() => screen.queryAllByRole('article').length).toBe(1)
  await screen.findByText(mobile)
})

test('the search of a list narrows what the figure behind it asked for', () => {
  const world = startWorld()
  const person = { id: '', gridName: '', region: '', name: '王军', idcard: '990821', mobile: '15312345678' }
  // Both conditions must hold: 153 occurs in the mobile number and 王 in the name, while 李 and 139
  // each fail on their own.
  const found = (filter: string, name: string) => conditionOf({ filter, name }, world)!(person)
  expect([found('153', '王'), found('153', '李'), found('139', '王')]).toEqual([true, false, false])
})
