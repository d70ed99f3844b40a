import { dataOf } from '@/backend/envelope'
import { OPEN } from '@/backend/flowNode'
import type { TimelineEntry } from '@/backend/records'
import { disputesApi } from '../api'

/** Whether a step waits for nobody any more: somebody has taken it, or the dispute has ended without it. */
export async function isStepOver(id: string, nodeId: string) {
  const [handling, dispute] = await Promise.all([
    dataOf(disputesApi.getTimeline({ eventId: id, sort: 0 })),
    dataOf(disputesApi.getDisputesDetail({ id })),
  ])
  return dispute?.status === 0 || isDoneIn(handling?.timeline ?? [], nodeId)
}

/** Whether a dispute's timeline tells that a step was done; there is nothing left to offer then. */
export function isDoneIn(timeline: TimelineEntry[], nodeId: string) {
  const entries = timeline.filter((entry) => entry.nodeId === nodeId)
  return entries.length > 0 && entries.every(({ status }) => status !== OPEN)
}
