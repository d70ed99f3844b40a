/*
 * Describes the requests about volunteer activities and the register of volunteers, all to one
 * backend. They are split by use: looking after activities, taking part in them, and keeping the
 * register. The lists choose between the first two tables by whose activities they show, and
 * useActivity joins an activity with its participants from the first.
 */
import { defineApi, del, get, post } from '@/backend/api'
import type { PageQuery } from '@/backend/envelope'
import type { ActivityParticipant, NewActivity, Volunteer, VolunteerActivity } from './records'

type Id = { id: string }

/**
 * Both activity lists share this query, so its own fields are optional: managers send
 * confirmStatus and an empty idCard, the lists for volunteers send activitiesStatus.
 */
interface ActivityQuery extends PageQuery {
  title?: string
  /** Managers name it, also empty for all; without it only approved activities are found. */
  confirmStatus?: string
  /**
   * '1' for open, '2' for ended, empty for all; text here, though the records hold numbers.
   */
  activitiesStatus?: string
  /** The activities of one volunteer, by his identity number. */
  idCard?: string
}

/**
 * useActivity calls getActivitiesDetailAll twice, without inputCheckIn and with 0, so a 0 must not
 * be dropped as if it were empty.
 */
export const activityManageApi = defineApi('loginJCZL', {
  queryActivitiyList: get.page<ActivityQuery, VolunteerActivity>('/volunteer-game/activities/list'),
  viewActivitiyDetail: get<Id, VolunteerActivity>('/volunteer-game/activities/:id'),
  addActivitiy: post<NewActivity>('/volunteer-game/activities'),
  deleteActivitiy: del<Id>('/volunteer-game/activities/:id'),
  /** `status` 1 approves, 2 refuses. */
  verifyActivitiy: post<{ id: string; content: string; status: 1 | 2 }>('/volunteer-game/activities/verify'),
  endActivitiy: post<Id>('/volunteer-game/activities/end-activities/:id'),
  summaryActivity: post<{ id: string; summary: string; fileList: string[] }>(
    '/volunteer-game/activities/summary/:id',
  ),
  /** Who has signed up; `inputCheckIn` 0 asks for those who came. */
  getActivitiesDetailAll: get.page<{ activitiesId: string; inputCheckIn?: 0 }, ActivityParticipant>(
    '/volunteer-game/participate-activities/detail',
  ),
  /** What they wrote. */
  getActivitiesContentAll: get.page<{ activitiesId: string }, ActivityParticipant>(
    '/volunteer-game/participate-activities/content-all',
  ),
})

/** What a volunteer does himself. */
export const volunteerActivityApi = defineApi('loginJCZL', {
  getMyActivities: get.page<ActivityQuery, VolunteerActivity>('/volunteer-game/activities/list-myself'),
  activityRegistration: post<Id>('/volunteer-game/participate-activities/registration/:id'),
  activityCheckIn: post<Id>('/volunteer-game/participate-activities/check-in/:id'),
  writeActivityDetail: post<{ id: string; content: string }>(
    '/volunteer-game/participate-activities/content/:id',
  ),
})

/**
 * The type fixes `status` at 0, so no caller can omit it or ask for another. isVolunteer goes by
 * mobile number, the other single lookups by identity number.
 */
export const volunteerApi = defineApi('loginJCZL', {
  queryVolunteerListList: get.page<PageQuery & { status: 0; name?: string }, Volunteer>(
    '/volunteer-game/volunteer/list',
  ),
  viewVolunteerDetail: get<Id, Volunteer>('/volunteer-game/volunteer/:id'),
  deleteVolunteer: post<Id>('/volunteer-game/volunteer/delete/:id'),
  isVolunteer: get<{ mobile: string }, boolean>('/volunteer-game/volunteer/iz-volunteer'),
})
