import { me } from '@/backend/me'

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

/** What the user can choose from: the first reason speaks of his own area. */
export const reasons = () =>
  ([me.level === 'village' ? '11' : me.level === 'grid' ? '1' : '12', '2', OTHER] as const).map((value) => ({
    value,
    text: reasonTexts[value],
  }))
