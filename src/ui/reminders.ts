import type { FactRow } from './facts'

/** Work that takes too long is urged, or supervised when it is more serious. */
export const reminderKinds = [
  { value: '', label: '全部' },
  { value: '0', label: '催办' },
  { value: '1', label: '督办' },
]
export const reminderWord = (remindType: number) => reminderKinds[Number(remindType) === 1 ? 2 : 1]!.label

/** What became of a reminder; a backend may not tell. */
export const reminderState = ({ openStatus, izHandle }: { openStatus?: 'YES' | 'NO'; izHandle?: boolean }) =>
  izHandle ? '已办理' : openStatus && { YES: '已查看', NO: '未查看' }[openStatus]

/** Who holds a late piece of work, how late it is, and how often he was reminded. */
export const overdueFacts = (org: string, lateness: string, reminders: number | string = 0): FactRow[] => [
  { label: '办理单位', value: org },
  { label: '超时情况', value: lateness },
  { label: '催督办次数', value: Number(reminders) ? `${reminders}次` : '未进行催督办' },
]
