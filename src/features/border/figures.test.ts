import { fireEvent, screen, within } from '@testing-library/vue'
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { as, openApp, reachBottom, sentTo, startWorld, trouble } from '@test/app'
import { tap } from '@test/hands'
import { border } from '@sandbox/border/records'
import { userByAccount } from '@sandbox/prefecture/users'
import { pressBack, topPage, type PageAddress } from '@/kit/pages'
import {
  borderDictApi,
  borderStatApi,
  checkPointReportApi,
  dailyWorkReportApi,
  damageReportApi,
  seizedPersonApi,
} from './api'

function openAsAdministrator(path: string, orgId?: string) {
  const world = startWorld()
  const user = userByAccount(world, '13800080002')!
  if (orgId) user.current.orgId = orgId
  return openApp(`/strongBoderProtection/${path}` as PageAddress, user, world)
}

/** The number in the box of that title. */
const figure = async (title: string) => {
  const box = (await screen.findByRole('button', { name: title })).parentElement!
  return Number(within(box).getAllByText(/^\d+$/)[0]!.textContent)
}

test('a figure of a township counts what the list behind it shows', async () => {
  const { world } = openAsAdministrator('damageReport/statistics')
  // The figures are there before the names of the list's filters.
  for (const _ of 'ab') trouble(world, borderDictApi.getChildList, { refuse: '系统维护' })
  const all = await figure('严重')
  await tap('松岭县')
  await fireEvent.click(within(await screen.findByRole('dialog')).getByText('云溪乡'))
  await tap('确定')
  await expect.poll(() => figure('严重')).toBeLessThan(all)
  const severe = await figure('严重')
  await tap('严重')
  await expect.poll(() => topPage()?.query).toMatchObject({ regionCode: '990821100000', degree: '严重' })
  expect(await screen.findAllByText('岚江自治州松岭县云溪乡')).toHaveLength(severe)
  expect(screen.getAllByRole('article')).toHaveLength(severe)
})

test.each([
  ['damageReport/statistics', '损坏分类', damageReportApi.queryGroupDamageCategory],
  ['verifyPerson/statistic/verifyPersonTotal', '年龄段', seizedPersonApi.queryCjryInfoAGE],
])('%s: where nothing was reported, %s says so once', async (path, title, operation) => {
  const { world } = openAsAdministrator(path)
  trouble(world, operation, { data: null })
  const card = (await screen.findByRole('heading', { name: title })).closest('section')!
  await within(card).findByText('暂无数据')
})

test('the figures of today stay those of the own region', async () => {
  const { world } = openAsAdministrator('verifyPerson/statistic/verifyPersonTotal')
  await figure('查获人员')
  await tap('松岭县')
  await fireEvent.click(within(await screen.findByRole('dialog')).getByText('云溪乡'))
  await tap('确定')
  await screen.findByText('当日新增为松岭县的数据')
  const asked = sentTo(world, seizedPersonApi.queryTotal) as { regionCode?: string }[]
  expect(asked.map(({ regionCode }) => regionCode)).toEqual([
    '990821000000',
    undefined,
    '990821100000',
    undefined,
  ])
})

test('the units of a day are listed to the last one', async () => {
  const yesterday = dayjs().subtract(1, 'day').format('YYYYMMDD')
  const { world } = openAsAdministrator(
    `workDaily/alreadyReportList?settleDate=${yesterday}`,
    'org-990800000000',
  )
  await screen.findByText('10')
  await reachBottom()
  await screen.findByText('11')
  expect(sentTo(world, dailyWorkReportApi.queryIzHasOrgPage)).toMatchObject([
    { page: '1', izUpThis: '0' },
    { page: '2', izUpThis: '0' },
  ])
})

test('whom a figure counts is whom the list behind it shows', async () => {
  const { world } = openAsAdministrator('verifyPerson/statistic/verifyPersonTotal')
  /** How many the list has that a tap opened. */
  async function found() {
    const asked = sentTo(world, seizedPersonApi.queryVerifyPersonList).at(-1) as {
      page: number
      limit: number
    }
    return (await seizedPersonApi.queryVerifyPersonList(asked)).data.totalElements
  }
  for (const title of ['查获人员', '运送偷渡人员', '下行', '步行', '46-60岁']) {
    const count = await figure(title)
    await tap(title)
    await expect.poll(() => topPage()!.path).toMatch(/List$/)
    await expect.poll(found, { message: title }).toBe(count)
    pressBack()
    await expect.poll(() => topPage()!.path).toMatch(/Total$/)
  }
  const card = screen.getByRole('heading', { name: '户籍地址' }).closest('section')!
  const [home] = await within(card).findAllByRole('button')
  const count = parseInt(home!.querySelector('b')!.textContent!)
  await fireEvent.click(home!)
  await expect.poll(() => screen.queryAllByRole('article').length).toBe(count)
})

test('homes rank by how many were caught, also where counts come as texts', async () => {
  const data = ['9', '10', '0'].map((ct) => ({ code: ct, name: `${ct}人的县`, ct }))
  const world = startWorld()
  trouble(world, seizedPersonApi.queryCjryInfoYRHJ, { data })
  const path = '/strongBoderProtection/verifyPerson/statistic/verifyPersonTotal'
  as(world, userByAccount(world, '13800080002')!).open(path)
  const homes = await screen.findAllByText(/^\d+人的县$/)
  expect(homes.map(({ textContent }) => textContent)).toEqual(['10人的县', '9人的县'])
})

test('sums of nothing, which backends send without a value, are 0', async () => {
  const world = startWorld()
  for (const data of [{ chuQinCount: 12 }, { chuQinCount: null }])
    trouble(world, checkPointReportApi.queryTotal, { data })
  const path = '/strongBoderProtection/pointDailyReport/statistic/reportTotal'
  as(world, userByAccount(world, '13800080002')!).open(path)
  const box = (await screen.findByRole('button', { name: '出勤人数' })).parentElement!
  expect([...box.querySelectorAll('b')].map((figure) => figure.textContent)).toEqual(['12', '0'])
})

test('totals that can not be read hide neither the check points nor what today has brought', async () => {
  const world = startWorld()
  trouble(world, checkPointReportApi.queryTotal, { refuse: '统计服务繁忙' })
  const path = '/strongBoderProtection/pointDailyReport/statistic/reportTotal'
  as(world, userByAccount(world, '13800080002')!).open(path)
  await screen.findByText('统计服务繁忙')
  expect(await figure('卡点数')).toBeGreaterThan(0)
  const box = screen.getByRole('button', { name: '出勤人数' }).parentElement!
  expect(box.querySelector('b')!.textContent).toBe('–')
  await tap('重新加载')
  await expect.poll(() => box.querySelector('b')!.textContent).toMatch(/^\d+$/)
})

test('without a signal, another try brings the check points as well as the totals', async () => {
  const world = startWorld()
  for (const operation of [checkPointReportApi.queryTotal, borderStatApi.queryCategoryGroup])
    trouble(world, operation, { lost: true })
  const path = '/strongBoderProtection/pointDailyReport/statistic/reportTotal'
  as(world, userByAccount(world, '13800080002')!).open(path)
  await tap('重新加载')
  await expect.poll(() => figure('卡点数')).toBeGreaterThan(0)
})

test.each([
  ['adds up', { patrolSum: 4, screeningSum: null }, ['3', '2', '4', '0', '0', '0', '0', '0', '0']],
  ['has no reports', { total: null, personTotal: null }, Array(9).fill('0')],
  ['knows only how many reports there are', {}, ['3', '2']],
])('a backend that %s tells what it knows of the work', async (_, known, shown) => {
  const world = startWorld()
  trouble(world, dailyWorkReportApi.queryTotal, { data: { total: 3, personTotal: 2, ...known } })
  as(world, userByAccount(world, '13800080002')!).open('/strongBoderProtection/workDaily/statistics')
  await screen.findByRole('button', { name: '报送总数' })
  expect([...document.querySelectorAll('section b')].map((figure) => figure.textContent)).toEqual(shown)
})

test('a unit has not reported today until its reporter does', async () => {
  const world = startWorld()
  const records = border(world)
  const today = dayjs().format('YYYY-MM-DD')
  records.works = records.works.filter(({ createdDate }) => !createdDate.startsWith(today))
  as(world, userByAccount(world, '13800080002')!).open('/strongBoderProtection/workDaily/notReportList')
  await screen.findByText('云溪乡派出所')
  as(world, userByAccount(world, '13800080001')!).open('/strongBoderProtection/workDaily/report')
  await tap('立即上报')
  await screen.findByText('日报填写成功！')
  as(world, userByAccount(world, '13800080002')!).open('/strongBoderProtection/workDaily/notReportList')
  await screen.findByText('白杨镇派出所')
  expect(screen.queryByText('云溪乡派出所')).toBeNull()
})
