import { needed } from '@/backend/envelope'
import { me } from '@/backend/me'
import { useReading } from '@/ui/useReading'
import { activityManageApi } from './api'
import type { ActivityParticipant, VolunteerActivity } from './records'

export interface ReadActivity {
  activity: VolunteerActivity
  /** Who has signed up, who came, and who wrote something. */
  joined: ActivityParticipant[]
  present: ActivityParticipant[]
  told: ActivityParticipant[]
}

const rowsOf = async (reply: Parameters<typeof needed<{ content: ActivityParticipant[] } | null>>[0]) =>
  (await needed(reply))?.content ?? []

/** An activity with those who take part in it. */
export const useActivity = (id: string, on: 'first' | 'show' = 'first') =>
  useReading(
    async () => {
      const activitiesId = id
      const [{ data: activity, ...reply }, joined, present, told] = await Promise.all([
        activityManageApi.viewActivitiyDetail({ id }),
        rowsOf(activityManageApi.getActivitiesDetailAll({ activitiesId })),
        rowsOf(activityManageApi.getActivitiesDetailAll({ activitiesId, inputCheckIn: 0 })),
        rowsOf(activityManageApi.getActivitiesContentAll({ activitiesId })),
      ])
      return { ...reply, data: activity && ({ activity, joined, present, told } as ReadActivity) }
    },
    { on },
  )

/** Whether somebody among them is the user: two may share a number. */
export const isAmong = (people: ActivityParticipant[]) =>
  people.some(
    ({ volunteerMobile, volunteerName }) => volunteerMobile === me.account && volunteerName === me.name,
  )
