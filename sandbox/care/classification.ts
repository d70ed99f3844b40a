import type { StabilityDetail, StabilityType } from '@/features/care/records'

export const stabilityTypes: StabilityType[] = [
  { id: 'type-persons', name: '帮扶人群' },
  { id: 'type-places', name: '重点场所' },
]

export const stabilityDetails: (StabilityDetail & { typeId: string })[] = [
  '宾馆旅店',
  '学校幼儿园',
  '集贸市场',
  '娱乐场所',
  '危爆物品场所',
  '寄递物流场所',
].map((name, index) => ({ id: `place-class-${index + 1}`, name, typeId: 'type-places' }))
