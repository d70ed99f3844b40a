import type { useShown } from '@/features/responsible'
import type { FactRow } from '@/ui/facts'
import type { NeedHelpWarn } from './records'

/** Who has warned, and what kind of help the person gets. */
export const raisedFacts = (warning: NeedHelpWarn | undefined): FactRow[] => [
  { label: '预警人', value: [warning?.orgName, warning?.userName].filter(Boolean).join(' ') },
  { label: '预警时间', value: warning?.warnTime },
  // Its detail is the one that he has now.
  { label: '帮扶类别', value: warning?.needHelpResident?.levelName || warning?.levelName },
  { label: '帮扶细类', value: warning?.needHelpResident?.detailSet?.[0]?.name },
]
/** A warning in a list: first what is wrong. */
export const warningFacts = (warning: NeedHelpWarn | undefined): FactRow[] => [
  { label: '预警内容', value: warning?.warnContent },
  ...raisedFacts(warning),
]
/** Whom it is about, and where to find him. */
export const personFacts = (
  warning: NeedHelpWarn | undefined,
  shown: ReturnType<typeof useShown> = (value) => value ?? '',
): FactRow[] => [
  { label: '联系电话', value: shown(warning?.needHelpResident?.mobile, 'mobile') },
  { label: '身份证', value: shown(warning?.needHelpResident?.idCard, 'IdCard') },
  { label: '所属网格', value: warning?.needHelpResident?.reGridName },
]
