import type { TobaccoEventReport } from './records'

/** What the pages call a report, by its category. */
const categories: Record<string, { name: string; queue: string; tone: 'good' | 'info' | 'warn' | 'bad' }> = {
  '01': { name: '咨询', queue: '咨询回复', tone: 'good' },
  '04': { name: '建议', queue: '建议接收', tone: 'info' },
  '02': { name: '投诉', queue: '投诉受理', tone: 'warn' },
  '03': { name: '举报', queue: '举报受理', tone: 'bad' },
}
const unknown = { name: '填报', queue: undefined, tone: 'info' } as const
export const wordingOf = (code = '') => categories[code] ?? unknown

/** The categories as tabs, all of them first. */
export const categoryTabs: Record<string, string> = {
  全部: '',
  ...Object.fromEntries(Object.entries(categories).map(([code, { name }]) => [name, code])),
}
export const isKnown = (code = '') => code in categories
export const isQuestion = (code = '') => code === '01' || code === '04'

/** Complaints and offences may be about a county's own bureau. */
export const againstBureau = ({
  bizCategoryCode,
  isXsJbts,
}: {
  bizCategoryCode: string
  isXsJbts: number
}) =>
  !isQuestion(bizCategoryCode) && isXsJbts === 0 && isKnown(bizCategoryCode)
    ? `针对县(市)局的${wordingOf(bizCategoryCode).name}`
    : ''

const tones = { 1: 'bad', 2: 'info', 3: 'good', 9: 'good' } as const
export const acceptanceTone = (delStatus: number) => tones[delStatus as keyof typeof tones] ?? 'plain'

/** How far its bureau is with a report: done, sent back, or under way. */
export const stepTone = ({ delStatus, flowStatus }: Pick<TobaccoEventReport, 'delStatus' | 'flowStatus'>) =>
  delStatus >= 3 ? 'good' : flowStatus < 0 ? 'warn' : 'brand'

/** How a report stands for whoever made it. */
export const ownState = ({
  bizCategoryCode,
  delStatus,
  delStatusDesc,
}: Pick<TobaccoEventReport, 'bizCategoryCode' | 'delStatus' | 'delStatusDesc'>) =>
  isQuestion(bizCategoryCode) && delStatus === 3 ? '已回复' : delStatusDesc
