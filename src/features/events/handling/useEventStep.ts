import { unpacked, usePage } from '@/kit/pages'
import { useReading } from '@/ui/useReading'
import { dataOf } from '@/backend/envelope'
import { eventDetailApi, eventFlowV2Api } from '../api'
import type { EventFlow, EventReport, StepExtension } from '../records'

/** What the pages of a step are opened with. */
export interface StepQuery {
  id?: string
  /** The same, from older callers. */
  eventId?: string
  flowId?: string
  pageTitle?: string
}
export function useStepQuery({ id = '', eventId, flowId = '', pageTitle }: StepQuery) {
  usePage().setTitle(pageTitle)
  return { eventId: eventId || id, flowId }
}

/** An event with the step that somebody is about to take. */
export interface EventStep {
  event: EventReport
  flow: EventFlow | undefined
  extension: StepExtension | undefined
}

export const readStep = async (flowId: string) => {
  const found = await dataOf(eventFlowV2Api.viewCommonFlowDetail({ flowId }))
  return found?.flow ?? undefined
}

/** Nobody decides without what the step before has proposed. */
async function neededStep(flowId: string) {
  const flow = await readStep(flowId)
  if (!flow) throw new Error('The step could not be read.')
  return flow
}

/** Both, for whoever decides: a step that can't be read is a failure. */
export const useEventStep = (eventId: string, flowId: string) =>
  useReading(async () => {
    const [reply, flow] = await Promise.all([
      eventDetailApi.getEventDetail({ eventId }),
      flowId ? neededStep(flowId) : undefined,
    ])
    const step: EventStep | undefined = reply.data && {
      event: reply.data,
      flow,
      extension: unpacked<StepExtension>(flow?.extendInfo) ?? undefined,
    }
    return { ...reply, data: step }
  })
