import { disputesApi } from '../api'

/** Whether a step waits for nobody any more: somebody has taken it, or the dispute has ended without it. */
export async function isStepOver(eventId: string, nodeId: string) {
  const { code, data } = await disputesApi.getTimeline({ eventId, sort: 0 })
  const isOpen = data?.timeline?.some((step) => step.nodeId === nodeId && step.status === 2101)
  return code === 0 && isOpen === false
}
