import { openPage } from '@/kit/pages'
import type { Figure } from '@/ui/useRegionDrill'
import { openGrids } from '../lists'
import type { RegionGridCount } from '../records'

/** Grids by the attention they ask for. */
export const gridTypes = [
  { name: '重点网格', type: '2', tone: 'bad', color: '#E45656', field: 'gridType03', count: 'type3' },
  { name: '关注网格', type: '1', tone: 'warn', color: '#F1A532', field: 'gridType02', count: 'type2' },
  { name: '常态网格', type: '0', tone: 'good', color: '#18B566', field: 'gridType01', count: 'type1' },
] as const

const openPeople = (name: 'gridMemberPersonFenXi' | 'gridRegistPersonFenXi', regionCode: string) =>
  openPage(`/grassrootsGovernance/statistical/${name}`, { regionCode })

/** A region's grids with their members and residents, then by type. */
export const gridFigures = (regionCode: string): Figure<RegionGridCount>[][] => [
  [
    { label: '网格', unit: '个', value: (row) => row.gridCount, open: () => openGrids() },
    {
      label: '网格员',
      unit: '人',
      value: (row) => row.gmCount,
      open: () => openPeople('gridMemberPersonFenXi', regionCode),
    },
    {
      label: '网格居民',
      unit: '人',
      value: (row) => row.grCount,
      open: () => openPeople('gridRegistPersonFenXi', regionCode),
    },
  ],
  gridTypes.map(({ name, type, tone, field }) => ({
    label: name,
    tone,
    unit: '个',
    value: (row) => row[field],
    open: () => openGrids({ gridType: type, pageTitle: name }),
  })),
]
