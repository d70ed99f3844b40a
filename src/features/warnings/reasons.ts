import { me, type levelOf } from '@/backend/me'

/** Why somebody warns. */
export const reasonTexts = {
  '1': '网格内未发现当事人',
  '11': '村社区内未发现当事人',
  '12': '乡镇内未发现当事人',
  '2': '情绪失控，暴力倾向升级',
  '99': '其他',
}
export type Reason = keyof typeof reasonTexts
export const OTHER = '99'

/** The first code means the grid of whoever works for one, and the whole area of anybody else. */
export const reasonText = (code: Reason, level: ReturnType<typeof levelOf> | undefined) =>
  code === '1' && level !== 'grid' ? '辖区内未发现当事人' : reasonTexts[code]

const ownArea: Partial<Record<NonNullable<typeof me.level>, Reason>> = {
  township: '12',
  village: '11',
  grid: '1',
}
/** What the user can choose from: the first reason speaks of his own area, or is that of all other levels. */
export const reasons = (ofOthers: Reason) =>
  ([(me.level && ownArea[me.level]) ?? ofOthers, '2', OTHER] as const).map((value) => ({
    value,
    text: reasonText(value, me.level),
  }))
