import { OPEN } from '@/backend/flowNode'
import type { TimelineEntry } from '@/backend/records'
import { disputesApi } from '../api'

/** Whether a step waits for nobody any more: somebody has taken it, or the dispute has ended without it. */
export async function isStepOver(eventId: string, nodeId: string) {
  const { code, data } = await disputesApi.getTimeline({ eventId, sort: 0 })
  const isOpen = data?.timeline?.some((step) => step.nodeId === nodeId && step.status === OPEN)
  return code === 0 && isOpen === false
}

/** Whether a dispute's timeline tells that a step was done; there is nothing left to offer then. */
export function isDoneIn(timeline: TimelineEntry[], nodeId: string) {
  const entries = timeline.filter((entry) => entry.nodeId === nodeId)
  return entries.length > 0 && entries.every(({ status }) => status !== OPEN)
}
