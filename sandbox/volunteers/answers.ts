/*
 * Answers for volunteer work: planning and approving activities, signing up, checking in and
 * reporting, and the list of volunteers. An activity starts unapproved in phase 0; approval opens
 * it (1), ending it closes it (2), and only then can a summary be written. A participation goes
 * its own way from sign-up through check-in to a written account. The handlers change the stored
 * objects directly, and each makes its checks before the first change, so a refused request leaves
 * nothing half done.
 */
import { disputesApi } from '@/features/disputes/api'
import type { PlaceNode } from '@/features/disputes/records'
import { activityManageApi, volunteerActivityApi, volunteerApi } from '@/features/volunteers/api'
import { dictionaries } from '../directory/dictionaries'
import { paged, play, refuse, type Who } from '../machinery/play'
import { timeText, type World } from '../machinery/world'
import { liesIn, regionTree, type Region } from '../prefecture/regions'
import {
  activities,
  confirmTexts,
  isManagedBy,
  participations,
  phaseTexts,
  volunteers,
  type StoredActivity,
} from './records'

const find = (world: World, id: string) =>
  activities(world).find((activity) => activity.id === id) ?? refuse('活动不存在')
/**
 * Finds first and checks the rights second. The handlers that approve, end or sum up an activity
 * get it from here.
 */
function managed(who: Who, id: string) {
  const activity = find(who.world, id)
  return isManagedBy(who.world, activity, who.org) ? activity : refuse('您不能管理这一活动')
}
const joined = (world: World, id: string) =>
  participations(world).filter(({ activityId }) => activityId === id)
/**
 * Participations refer to people by `idCard`, which is also the key of the volunteers, and not by
 * user id.
 */
const ownEntry = ({ world, user }: Who, id: string) =>
  joined(world, id).find(({ volunteerId }) => volunteerId === user.idCard)

/**
 * The status arrives as text, so '0' counts as a filter and finds activities not yet started,
 * while '' or a missing value lets all pass.
 */
const isFound = (
  activity: StoredActivity,
  { title = '', activitiesStatus }: { title?: string; activitiesStatus?: string },
) =>
  activity.title.includes(title) &&
  (!activitiesStatus || activity.activitiesStatus === Number(activitiesStatus))

/** What waits for whoever approves. */
export const pendingActivities = (who: Who) =>
  activities(who.world).filter(
    (activity) => activity.confirmStatus === 0 && isManagedBy(who.world, activity, who.org),
  )

/**
 * Sets number and text together, so that the two always match.
 */
const phase = (activity: StoredActivity, activitiesStatus: StoredActivity['activitiesStatus']) =>
  Object.assign(activity, { activitiesStatus, activitiesStatusDescDesc: phaseTexts[activitiesStatus]! })

/**
 * Copies the region tree recursively, keeping only what the picker needs; a region without
 * children gets an empty list.
 */
const placeOf = ({ id: regionCode, shortName, children }: Region): PlaceNode => ({
  regionCode,
  shortName,
  children: children.map(placeOf),
})

export default [
  ...play(disputesApi, { getMediateRegionCode: (_, { world }) => placeOf(regionTree(world)) }),
  ...play(activityManageApi, {
    // One query serves three lists. With `idCard` it returns what that person joined; without
    // `confirmStatus`, the approved activities; with `confirmStatus`, those the asker manages,
    // where '' stands for every state.
    queryActivitiyList({ page, limit, idCard, confirmStatus, ...asked }, who) {
      const { world, org } = who
      const rows = activities(world).filter((activity) => {
        if (!isFound(activity, asked)) return false
        if (idCard) return joined(world, activity.id).some(({ volunteerId }) => volunteerId === idCard)
        if (confirmStatus === undefined) return activity.confirmStatus === 1
        return (
          isManagedBy(world, activity, org) &&
          (confirmStatus === '' || activity.confirmStatus === Number(confirmStatus))
        )
      })
      return paged(rows, { page, limit })
    },
    viewActivitiyDetail: ({ id }, { world }) => find(world, id),
    addActivitiy({ coverFiles, serverType, peopleCount, ...form }, { world, org }) {
      // The newest goes to the front. The form's values are converted on the way: cover ids become
      // objects, `peopleCount` a number, and an unknown service type becomes null.
      activities(world).unshift({
        ...form,
        id: `activity-${world.now()}-${activities(world).length}`,
        orgId: org.id,
        serverType: dictionaries.volunteer_server_type!.find(({ innerId }) => innerId === serverType) ?? null,
        peopleCount: Number(peopleCount),
        covers: coverFiles.map((id) => ({ id })),
        confirmStatus: 0,
        confirmStatusDesc: confirmTexts[0]!,
        activitiesStatus: 0,
        activitiesStatusDescDesc: phaseTexts[0]!,
      })
      return null
    },
    verifyActivitiy({ id, status }, who) {
      const activity = managed(who, id)
      // A decision is final: once the state has left 0, neither approval nor refusal can be
      // repeated.
      if (activity.confirmStatus !== 0) refuse('该活动已审批')
      activity.confirmStatus = status
      activity.confirmStatusDesc = confirmTexts[status]!
      // Approval opens registration at once. A refused activity stays in phase 0 and so accepts no
      // sign-ups.
      if (status === 1) phase(activity, 1)
      return null
    },
    endActivitiy({ id }, who) {
      const activity = managed(who, id)
      if (activity.activitiesStatus !== 1) refuse('该活动不在进行中')
      phase(activity, 2)
      return null
    },
    summaryActivity({ id, summary, fileList }, who) {
      const activity = managed(who, id)
      // Only an ended activity takes a summary, and only while it has none, so a written summary
      // can't be replaced.
      if (activity.activitiesStatus !== 2 || activity.summary) refuse('该活动不能填写总结')
      Object.assign(activity, { summary, files: fileList.map((fileId) => ({ id: fileId })) })
      return null
    },
    getActivitiesDetailAll({ activitiesId, inputCheckIn }, { world }) {
      // '0' asks for those who have checked in; with any other value everybody who signed up is
      // listed.
      const rows = joined(world, activitiesId).filter(({ checkedIn }) => inputCheckIn !== '0' || checkedIn)
      // The limit is the number of rows, so all fit on one page; the lower bound of 1 avoids a
      // page size of 0 when nobody has joined.
      return paged(rows, { limit: Math.max(1, rows.length) })
    },
    getActivitiesContentAll({ activitiesId }, { world }) {
      const rows = joined(world, activitiesId).filter(({ content }) => content)
      return paged(rows, { limit: Math.max(1, rows.length) })
    },
  }),
  ...play(volunteerActivityApi, {
    getMyActivities: ({ page, limit, ...asked }, who) =>
      paged(
        activities(who.world).filter((activity) => isFound(activity, asked) && ownEntry(who, activity.id)),
        { page, limit },
      ),
    activityRegistration({ id }, who) {
      const { world, user } = who
      const activity = find(world, id)
      if (!volunteers(world).has(user.idCard)) refuse('，您还不是志愿者')
      if (activity.activitiesStatus !== 1) refuse('，活动不在报名中')
      // Times are compared as text, which works only while both sides have the same format with
      // the largest unit first. The very second of the deadline still counts.
      if (activity.registrationTimeEnd < timeText(world.now())) refuse('，报名已截止')
      if (ownEntry(who, id)) refuse('，您已报名')
      // `>=` makes `peopleCount` the highest number allowed: with 12 places the twelfth sign-up
      // passes and the thirteenth is refused.
      if (joined(world, id).length >= activity.peopleCount) refuse('，活动人数已满')
      // Name and mobile number are copied, so the entry stays readable after the volunteer has
      // been removed.
      participations(world).push({
        id: `participation-${participations(world).length + 1}`,
        activityId: id,
        volunteerId: user.idCard,
        volunteerName: user.name,
        volunteerMobile: user.account,
        createdDate: timeText(world.now()),
      })
      return null
    },
    activityCheckIn({ id }, who) {
      const { world } = who
      const activity = find(world, id)
      const entry = ownEntry(who, id) ?? refuse('，您未报名这一活动')
      const now = timeText(world.now())
      if (entry.checkedIn) refuse('，请勿重复签到')
      if (activity.activitiesStatus !== 1) refuse('，活动已结束')
      // Both ends of the check-in period are included.
      if (now < activity.checkInTimeStart || now > activity.checkInTimeEnd) refuse('，不在签到时间内')
      // The time doubles as the mark that somebody was there; the second check-in and the written
      // account are both decided by it.
      entry.checkedIn = now
      return null
    },
    writeActivityDetail({ id, content }, who) {
      const entry = ownEntry(who, id)
      // Covers two cases: without a sign-up there is no entry, and without a check-in the entry
      // has no time.
      if (!entry?.checkedIn) refuse('签到后才能填写参与情况')
      // Whoever has more to say later adds to it.
      const told = [entry.content, content].filter(Boolean).join('\n')
      // With 'A' stored, sending 'B' gives both on separate lines; a first text stands alone
      // because empty parts are filtered out. The date becomes that of the latest writing.
      Object.assign(entry, { content: told, createdDate: timeText(who.world.now()) })
      return null
    },
  }),
  ...play(volunteerApi, {
    queryVolunteerListList: ({ page, limit, name = '' }, { world, org }) =>
      paged(
        [...volunteers(world).values()].filter(
          (volunteer) => volunteer.name.includes(name) && liesIn(volunteer.regionCode, org.regionCode),
        ),
        { page, limit },
      ),
    viewVolunteerDetail: ({ id }, { world }) => volunteers(world).get(id) ?? refuse('志愿者不存在'),
    deleteVolunteer({ id }, { world, org }) {
      const volunteer = volunteers(world).get(id) ?? refuse('志愿者不存在')
      // A volunteer can only be removed from within the asker's region, the same bound as for the
      // list above.
      if (!liesIn(volunteer.regionCode, org.regionCode)) refuse('您不能移除这位志愿者')
      volunteers(world).delete(id)
      return null
    },
    // Goes by mobile number, unlike the lookups by id, and so has to search all volunteers.
    isVolunteer: ({ mobile }, { world }) =>
      [...volunteers(world).values()].some((volunteer) => volunteer.mobile === mobile),
  }),
]
