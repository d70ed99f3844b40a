import type { Figure } from '@/ui/useRegionDrill'
import { openEvents } from '../lists'
import type { RegionEventCount } from '../records'

/** How far a region's events are. */
export const eventFigures: Figure<RegionEventCount>[][] = [
  [
    { label: '报送', value: (row) => row.baosong, open: () => openEvents() },
    {
      label: '办理中',
      tone: 'warn',
      value: ({ baosong, banjie, guidang }) => baosong - banjie - guidang,
      open: () => openEvents({ status: '2' }),
    },
    { label: '办结', tone: 'good', value: (row) => row.banjie, open: () => openEvents({ status: '0' }) },
    { label: '归档', tone: 'info', value: (row) => row.guidang, open: () => openEvents({ status: '3' }) },
  ],
]
