/*
 * Puts the three states of an advice record into words and offers the same states as filters.
 * Records carry numbers, filters send strings, and both must keep to the same codes.
 */
import { choices } from '@/ui/choices'
import type { Criterion } from '@/ui/criteria'
import type { PfqjAdviceRecord } from '../records'

export const replied = ({ status }: PfqjAdviceRecord) => ({ 0: '未回复', 1: '已回复' })[status] ?? '——'
/**
 * Here 0 means done, whereas in `status` 0 means not yet replied.
 */
export const finished = ({ bjStatus }: PfqjAdviceRecord) => ({ 0: '已办结', 1: '未办结' })[bjStatus] ?? '——'
export const handedOver = ({ mdjfStatus }: PfqjAdviceRecord) =>
  mdjfStatus === 0 ? '已转矛盾纠纷' : mdjfStatus === 1 ? '未转矛盾纠纷' : '未流转'

export interface ByState {
  status: string
  bjStatus: string
  mdjfStatus: string
}
/**
 * Adds 全部 with an empty code, which filters nothing.
 */
const condition = (
  field: keyof ByState,
  label: string,
  options: Record<string, string>,
): Criterion<ByState> => ({ kind: 'option', field, label, options: choices({ ...options, 全部: '' }) })
export const byReply = condition('status', '回复状态', { 已回复: '1', 未回复: '0' })
export const byEnd = condition('bjStatus', '办结状态', { 未办结: '1', 已办结: '0' })
export const byHandOver = condition('mdjfStatus', '流转状态', { 未转矛盾纠纷: '1', 已转矛盾纠纷: '0' })
