/*
 * Runs the region drill, and the query built on it, with made-up answers in place of a backend.
 * The first tests look at the drill alone: which row becomes the total, how the others are sorted,
 * and which answer counts when two are under way. The last one follows a set of conditions through
 * figures, records and the pages behind a row, and then up to the region above.
 */
import { expect, test, vi } from 'vitest'
import type { ReplyEnvelope } from '@/backend/envelope'
import { onPage, signIn, startWorld } from '@test/app'
import { startPages, usePageTable } from '@/kit/pages'
import type { Criterion } from './criteria'
import { useRegionDrill, type RegionRow } from './useRegionDrill'
import { useRegionQuery } from './useRegionQuery'

interface Row extends RegionRow {
  count: string
}
const COUNTY = '990821000000'
const TOWN = '990821100000'
const reply = (data: Row[]): ReplyEnvelope<Row[]> => ({ code: 0, desc: '', data })
/**
 * The asked region comes twice, once as currentLevel and once as lowLevel, between other rows and
 * out of order, so that nothing can rest on the position of a row.
 */
const rowsOf = (region: string) => [
  { region: '990821101000', count: '9' },
  { region: 'unit-7', count: '' },
  { region, count: '2', levelType: 'currentLevel' },
  { region: '990821102000', count: '10' },
  { region, count: '21', levelType: 'lowLevel' },
]

function drillFrom(start: string, load = async (region: string) => reply(rowsOf(region)), grid?: string) {
  signIn(startWorld(), 'xianshizongzhizhongxin_05')
  usePageTable({ route: () => undefined, tabs: ['/home'] })
  startPages()
  return onPage(() => useRegionDrill<Row>({ load, count: (row) => row.count, start, grid })).result
}

test('the own row may stand anywhere, and numbers count as numbers', async () => {
  const drill = drillFrom('')
  await vi.waitFor(() => expect(drill.reading.data.value?.total?.count).toBe('21'))
  const { rows } = drill.reading.data.value!
  // The lowLevel row with 21 has become the total and is gone from here. The currentLevel row
  // leads in spite of its 2, and 10 stands before 9, which a comparison of texts would turn round.
  // The empty count comes last.
  expect(rows.map(({ count }) => count)).toEqual(['2', '10', '9', ''])
  expect(rows.map(drill.canEnter)).toEqual([false, true, true, false])
})

test.each(['lowLevel', 'currentLevel'])('a grid has one row, which may come as its %s', async (levelType) => {
  // The town's own rows come along with a total of 21, which must not take the place of the grid's
  // 3.
  const load = async () => reply([...rowsOf(TOWN), { region: 'grid-1', count: '3', levelType }])
  const { reading } = drillFrom(TOWN, load, 'grid-1')
  await vi.waitFor(() => expect(reading.data.value).toMatchObject({ total: { count: '3' }, rows: [] }))
})

test('the newest request wins, and from a place without a known parent the way leads home', async () => {
  const answers: ((rows: ReplyEnvelope<Row[]>) => void)[] = []
  const drill = drillFrom(TOWN, () => new Promise((resolve) => answers.push(resolve)))
  void drill.leave()
  await vi.waitFor(() => expect(answers).toHaveLength(2))
  // The later request, for the county, is answered first. The town's answer then comes too late
  // and must not replace it.
  answers[1]!(reply([{ region: COUNTY, count: 'new' }]))
  answers[0]!(reply([{ region: TOWN, count: 'old' }]))
  await vi.waitFor(() => expect(drill.reading.data.value?.total?.count).toBe('new'))
  expect([drill.code.value, drill.canLeave.value]).toEqual([COUNTY, false])
})

test('figures, records and the pages behind are asked under the same conditions', async () => {
  signIn(startWorld(), 'xianshizongzhizhongxin_05')
  usePageTable({ route: () => undefined, tabs: ['/home'] })
  startPages()
  interface Query {
    code: string
    region: string
    grid: string
    from: string
    to: string
    word: string
  }
  // Code and name of the region are two fields of one criterion; `empties` lists what a change of
  // region clears, here the grid.
  const criteria: Criterion<Query>[] = [
    { kind: 'region', label: '行政区划', field: 'code', name: 'region', empties: ['grid'] },
    { kind: 'period', label: '上报日期', field: 'from', to: 'to' },
    { kind: 'text', label: '名称', field: 'word' },
  ]
  const figures = vi.fn(async ({ code }: Query) => reply(rowsOf(code)))
  const records = vi.fn(async (_: Query) => ({
    code: 0,
    desc: '',
    data: { content: [], totalElements: 0, totalPages: 0 },
  }))
  const query = onPage(() =>
    useRegionQuery<Query, Row, object>({
      criteria,
      figures,
      records,
      word: 'word',
      name: () => '云溪乡',
      count: (row) => row.count,
      given: { code: TOWN, grid: 'grid-1', from: '2026-03-01' },
    }),
  ).result
  expect(query.tab.value).toBe('概览')
  await query.search('漏水')
  // The given day has become its first moment, while the open end stays empty and is no bound.
  const asked = {
    code: TOWN,
    region: '',
    grid: 'grid-1',
    from: '2026-03-01 00:00:00',
    to: '',
    word: '漏水',
  }
  expect([figures.mock.lastCall![0], records.mock.lastCall![0]]).toEqual([asked, asked])
  const [own, below] = query.drill.reading.data.value!.rows
  // The own row keeps the code of the town and is told apart by its name and currentLevel; a row
  // below brings its own code instead. Both keep the grid, the period and the word.
  expect(query.behind(own!)).toEqual({ ...asked, region: '云溪乡(本级)', currentLevel: 'YES' })
  expect(query.behind(below!)).toEqual({ ...asked, code: below!.region, region: '云溪乡' })

  // A grid is chosen for its own region.
  await query.drill.leave()
  // One level up only the code and the grid differ: the period and the word outlast the change of
  // region.
  const above = { ...asked, code: COUNTY, grid: '' }
  await vi.waitFor(() => expect(records.mock.lastCall![0]).toEqual(above))
  expect(figures.mock.lastCall![0]).toEqual(above)
})
