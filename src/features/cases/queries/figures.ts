import type { RegionCaseSummary } from '@/features/statistics/records'
import type { Figure } from '@/ui/useRegionDrill'
import { caseKinds } from '../kinds'

type Open = (row: RegionCaseSummary, kind?: (typeof caseKinds)[number]) => unknown

/** What a region's cases are told in: all of them with the persons involved, then each kind. */
export const figuresOf = (open: Open): Figure<RegionCaseSummary>[][] => [
  [
    { label: '案发总数', unit: '件', value: (row) => row.allCaseCount, open: (row) => open(row) },
    { label: '涉案总人数', unit: '人', value: (row) => row.allPeopleCount, open: (row) => open(row) },
  ],
  caseKinds.map((kind) => ({
    label: kind.name,
    tone: kind.tone,
    unit: '件',
    value: (row) => row[`${kind.field}CaseCount`],
    note: (row) => `涉案${row[`${kind.field}PeopleCount`] ?? 0}人`,
    open: (row) => open(row, kind),
  })),
]
