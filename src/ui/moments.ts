import type { TimelineEntry } from '@/backend/records'
import type { FactRow } from './facts'

/** One moment of a timeline. */
export interface Moment {
  title: string
  time?: string | undefined
  by?: string | undefined
  text?: string | undefined
  facts?: Record<string, FactRow['value']>
}

const OPEN = 2101

/** The handling of a record as its backend tells it. */
export const momentOf = (entry: TimelineEntry): Moment =>
  entry.status === OPEN
    ? {
        title: `${entry.sourceOrgName ?? ''}${entry.nodeFeatureDesc ?? ''}`,
        by: `状态：${entry.openStatusDesc ?? ''}-${entry.overtimeDesc ?? ''}`,
        facts: { 交办意见: entry.note, 受理单位: entry.targetOrgName, 办理时限: entry.limitTime },
      }
    : { title: entry.description ?? '', time: entry.recordTime, text: entry.content || '无办理情况' }
