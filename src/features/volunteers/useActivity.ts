import type { ReplyEnvelope } from '@/backend/envelope'
import { me } from '@/backend/me'
import { soon } from '@/ui/late'
import { useReading } from '@/ui/useReading'
import { activityManageApi } from './api'
import type { ActivityParticipant } from './records'

type People = ReplyEnvelope<{ content: ActivityParticipant[] } | null>
const peopleOf = (ask: () => Promise<People>) =>
  useReading(
    async () => {
      const { data, ...reply } = await ask()
      return { ...reply, data: data?.content ?? [] }
    },
    { on: 'call' },
  )

interface ActivityOptions {
  on?: 'first' | 'show'
  /** Nobody has come yet: only who signs up is asked for. */
  isAhead?: true
}

/** An activity, and beside it who has signed up, who came, and who wrote something. */
export function useActivity(id: string, { on = 'first', isAhead }: ActivityOptions = {}) {
  const activitiesId = id
  const joined = peopleOf(() => activityManageApi.getActivitiesDetailAll({ activitiesId }))
  const present = peopleOf(() => activityManageApi.getActivitiesDetailAll({ activitiesId, inputCheckIn: 0 }))
  const told = peopleOf(() => activityManageApi.getActivitiesContentAll({ activitiesId }))
  const reading = useReading(
    async () => {
      const asked = (isAhead ? [joined] : [joined, present, told]).map(({ refresh }) => refresh())
      const reply = await activityManageApi.viewActivitiyDetail({ id })
      await soon(Promise.all(asked))
      return reply
    },
    { on },
  )
  return { reading, joined, present, told }
}
export type ActivityPeople = Omit<ReturnType<typeof useActivity>, 'reading'>

/** Whether somebody among them is the user: two may share a number. */
export const isAmong = (people: ActivityParticipant[] = []) =>
  people.some(
    ({ volunteerMobile, volunteerName }) => volunteerMobile === me.account && volunteerName === me.name,
  )
