import { expect, test, vi } from 'vitest'
import type { ReplyEnvelope } from '@/backend/envelope'
import { signIn, startWorld } from '@test/app'
import { useRegionDrill, type RegionRow } from './useRegionDrill'

interface Row extends RegionRow {
  count: string
}
const COUNTY = '990821000000'
const TOWN = '990821100000'
const reply = (data: Row[]): ReplyEnvelope<Row[]> => ({ code: 0, desc: '', data })
const rowsOf = (region: string) => [
  { region: '990821101000', count: '9' },
  { region: 'unit-7', count: '' },
  { region, count: '2', levelType: 'currentLevel' },
  { region: '990821102000', count: '10' },
  { region, count: '21', levelType: 'lowLevel' },
]

function drillFrom(start: string, load = async (region: string) => reply(rowsOf(region))) {
  signIn(startWorld(), 'xianshizongzhizhongxin_05')
  return useRegionDrill<Row>({ load, count: (row) => row.count, start })
}

test('the own row may stand anywhere, and numbers count as numbers', async () => {
  const drill = drillFrom('')
  await vi.waitFor(() => expect(drill.reading.data.value?.total?.count).toBe('21'))
  const { rows } = drill.reading.data.value!
  expect(rows.map(({ count }) => count)).toEqual(['2', '10', '9', ''])
  expect(rows.map(drill.canEnter)).toEqual([false, true, true, false])
})

test('the newest request wins, and from a place without a known parent the way leads home', async () => {
  const answers: ((rows: ReplyEnvelope<Row[]>) => void)[] = []
  const drill = drillFrom(TOWN, () => new Promise((resolve) => answers.push(resolve)))
  void drill.leave()
  await vi.waitFor(() => expect(answers).toHaveLength(2))
  answers[1]!(reply([{ region: COUNTY, count: 'new' }]))
  answers[0]!(reply([{ region: TOWN, count: 'old' }]))
  await vi.waitFor(() => expect(drill.reading.data.value?.total?.count).toBe('new'))
  expect([drill.code.value, drill.canLeave.value]).toEqual([COUNTY, false])
})
