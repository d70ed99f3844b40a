import { dataOf } from '@/backend/envelope'
import { me } from '@/backend/me'
import { caseKinds } from '@/features/cases'
import { focusCase } from '@/features/cases/api'
import { openPage } from '@/kit/pages'
import { quickRange } from '@/ui/quickRange'
import type { Figure } from '@/ui/useRegionDrill'
import { homeLiveDataApi } from '../api'
import { openCases } from '../lists'
import type { RegionCaseCount } from '../records'

const ends = { zaxxzs: 'Zaxxzs', djdo: 'Djdo', gysh: 'Gysh' } as const

/** The three watched kinds with the ends of their fields in counts by region. */
export const kinds = caseKinds.map((kind) => ({ ...kind, end: ends[kind.field] }))

type Counts = Omit<RegionCaseCount, 'regionCode' | 'sars'>
/** The persons involved, in groups. */
const openParties = (happenRegionCode: string, caseTypeId = '') =>
  openPage('/grassrootsGovernance/statistical/thirdCasePersonStatistic', { happenRegionCode, caseTypeId })

/** Each kind with its cases and the persons involved; a tap opens the ones or the others. */
export const kindFigures = (place: Record<string, string> = {}) => [
  kinds.map(({ id, name, tone, end }): Figure<Counts> => ({
    label: name,
    tone,
    unit: '件',
    value: (row) => row[`ajzs${end}`],
    note: (row) => `涉案${row[`sars${end}`] ?? 0}人`,
    open: () => openCases({ caseTypeId: id, ...place }),
    openNote: () => openParties(place.regionCode ?? me.regionCode, id),
  })),
]

const today = () => {
  const { from: createTimeS, to: createTimeE } = quickRange('当日')
  return { createTimeS, createTimeE }
}
/** A region's cases with how many today brought. */
export async function caseSummary(regionCode: string) {
  const [reply, added] = await Promise.all([
    homeLiveDataApi.queryFocusCaseByCode({ regionCode }),
    dataOf(focusCase.queryCaseList({ page: 1, limit: 10, status: 0, ...today() })),
  ])
  const own = reply.data?.find((row) => row.regionCode === regionCode)
  return { ...reply, data: own && { ...own, today: added?.totalElements ?? '–' } }
}
type Summary = RegionCaseCount & { today: number | string }
export const caseFigures = (regionCode: string): Figure<Summary>[][] => [
  [
    { label: '案发总数', unit: '件', value: (row) => row.ajzs, open: () => openCases() },
    {
      label: '涉案总人数',
      unit: '人',
      value: (row) => row.sars,
      open: () => openParties(regionCode),
    },
    {
      label: '今日新增',
      unit: '件',
      value: (row) => row.today,
      open: () => openCases({ ...today(), pageTitle: '三类案件当日新增' }),
    },
  ],
  ...kindFigures(),
]
