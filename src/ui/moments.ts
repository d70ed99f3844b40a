import { OPEN } from '@/backend/flowNode'
import { me } from '@/backend/me'
import type { TimelineEntry } from '@/backend/records'
import type { FactRow } from './facts'

/** One moment of a timeline. */
export interface Moment {
  title: string
  time?: string | undefined
  by?: string | undefined
  text?: string | undefined
  facts?: Record<string, FactRow['value']>
  /** The step that it belongs to. */
  nodeId?: string | undefined
  /** It waits for the user or his unit: shown also while the timeline is folded. */
  isOwn?: boolean
}

/** A text that the backend leaves out is no missing one. */
function momentOf(entry: TimelineEntry): Moment {
  const { nodeId, recordTime: time, targetOrgName: unit = '', targetUserName: person = '' } = entry
  const isAssignment = entry.status === OPEN && (unit || entry.nodeFeatureDesc)
  if (!isAssignment) {
    const text = entry.content === '' ? '无办理情况' : entry.content
    return { nodeId, title: entry.description ?? '', time, text }
  }
  return {
    nodeId,
    time,
    title: entry.nodeFeatureDesc ?? '',
    by: `状态：${[entry.openStatusDesc, entry.overtimeDesc].filter(Boolean).join('-')}`,
    facts: {
      交办单位: entry.sourceOrgName,
      交办意见: entry.note,
      受理单位: person ? `${unit} ${person}` : unit,
      办理时限: entry.limitTime,
    },
    isOwn: unit === me.org?.name && (!person || person === me.name),
  }
}

/** The handling of a record as its backend tells it, in the order of the backend. */
export const momentsOf = (entries: TimelineEntry[] | null | undefined) => (entries ?? []).map(momentOf)
