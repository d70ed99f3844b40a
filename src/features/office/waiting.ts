import { me } from '@/backend/me'
import { officialDocApi } from './api'
import { steps, type OpenStatus } from './records'

/** How many documents wait for the user in a step; nothing when that can't be told. */
export async function countWaiting(step: OpenStatus) {
  const reply = await officialDocApi
    .getDaibanList({ page: 1, limit: 1, recordStatus: step })
    .catch(() => undefined)
  return reply?.code === 0 ? (reply.data?.totalElements ?? 0) : undefined
}

/** The prefecture's first leader leaves incoming documents to his centre. */
export const ownSteps = () =>
  Object.values(steps).filter(
    (step) => !(me.is('prefectureSecretary') && (step === steps.signIn || step === steps.handle)),
  )
