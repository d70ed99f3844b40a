/*
 * Drives the statistics pages through what stands on the screen, with the answer for a region
 * itself and the answer for the regions below it prepared separately. Each test opens the app,
 * registers its answers before it first waits, and then looks at the page. Together they cover one
 * half being refused while the other arrives, both being null, and the sums once everything has
 * come.
 */
import { fireEvent, screen, within } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { openApp, trouble } from '@test/app'
import { tap } from '@test/hands'
import { workReportApi } from '@/features/news/api'
import { pfqjApi } from '../api'

const shares = [{ name: '入户宣传', ct: '3' }]
/**
 * Figures go in as texts and the total may be null, so the page has to make numbers of them before
 * it adds or sorts.
 */
const county = (id: string, name: string, total: string | null) => ({
  id,
  name,
  total,
  today: '0',
  audienceCount: '40',
  audienceCountToday: '0',
  workForms: shares,
})

test('a region keeps its figures while those below are refused, and then all add up, also as texts and without a 0', async () => {
  const { world } = openApp('/application/pfqj/sjtjfx/gzdt', 'zhoujizongzhizhongxin_01', undefined)
  trouble(world, workReportApi.queryStaticByRegion, { data: county('990800000000', '岚江州', '30') })
  trouble(world, workReportApi.queryStaticByParent, { refuse: '统计服务繁忙' })
  // Prepared answers to one operation are used up in order: the refusal above meets the first
  // request, this list the one sent by 重新加载.
  trouble(world, workReportApi.queryStaticByParent, {
    data: [
      county('990821000000', '松岭县', '9'),
      county('990822000000', '青禾县', '17'),
      county('990823000000', '石泉县', null),
    ],
  })
  await screen.findByText('统计服务繁忙')
  screen.getByRole('heading', { name: '岚江州' })
  await tap('重新加载')
  await screen.findByRole('heading', { name: '青禾县' })
  const places = within(screen.getByRole('list')).getAllByRole('listitem')
  // The region's own level is what those below leave over: 30 - (9 + 17 + 0) = 4. Ranks follow the
  // number, since as texts "9" would stand before "17", and null counts as 0.
  expect(places.map(({ textContent }) => textContent!.replace(/\s/g, ''))).toEqual([
    '1青禾县17条',
    '2松岭县9条',
    '3岚江州(本级)4条',
    '4石泉县0条',
  ])
  // A region without a count keeps its row in the ranking but gets no section of its own.
  expect(screen.queryByRole('heading', { name: '石泉县' })).toBeNull()
  const below = within(screen.getByRole('heading', { name: '松岭县' }).closest('section')!)
  await fireEvent.click(below.getByRole('button', { name: '查看辖区' }))
  await screen.findByRole('button', { name: '返回上级' })
})

test('the regions below stand there while the figures of the region itself are refused', async () => {
  const { world } = openApp('/application/pfqj/sjtjfx/pfdw', 'zhoujizongzhizhongxin_01', undefined)
  trouble(world, pfqjApi.queryPFDWByRegion, { refuse: '统计服务繁忙' })
  trouble(world, pfqjApi.queryPFDWByParent, { data: [{ id: '990821000000', name: '松岭县', total: 9 }] })
  await screen.findByText('统计服务繁忙')
  await screen.findByText('松岭县')
})

test('a region that nothing was counted for says so', async () => {
  const { world } = openApp('/application/pfqj/sjtjfx/pfdw', 'zhoujizongzhizhongxin_01', undefined)
  trouble(world, pfqjApi.queryPFDWByRegion, { data: null })
  trouble(world, pfqjApi.queryPFDWByParent, { data: null })
  await screen.findByText('暂无数据')
})
