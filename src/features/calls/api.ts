import { defineApi, get, post } from '@/backend/api'
import type { Point } from '@/kit/position'
import type { CommandMeeting, LocationRecord } from './records'

/** The map kind of all positions that the app sends. */
export const MAP_TYPE = 3

interface Near extends Point {
  mapType: typeof MAP_TYPE
  /** Kilometres. */
  distance: number | string
  /** Only this user. */
  id?: string
}

interface Position extends Pick<LocationRecord, 'tencentId' | 'avatarUrl' | 'dutyStatus'> {
  mapType: typeof MAP_TYPE
  coordinate: Point
  dutyStatusDesc: '上线' | '下线'
}

interface NearOnDuty extends Point {
  mapType: typeof MAP_TYPE
  /** Metres. */
  distance: number
  dutyStatus: 0
}

/** Where the staff on duty is. */
export const locationRecordApi = defineApi('loginJCZL', {
  recordPosition: post<Position>('/app/location-record', { state: true }),
  getUserListByPosition: get.list<Near, LocationRecord>('/app/location-record/nearby'),
  getUserListByPositionSQL: get.list<NearOnDuty, LocationRecord>('/app/location-record/nearby-by-sql'),
})

interface MeetingQuery {
  meetingStatus: 0
  sorts: '-createdDate'
  /** Meetings that the user has opened, */
  userId?: string
  /** or those of groups, whose ids stand with commas between them. */
  groupIdList?: string
}

/** Groups in which a commander directs the staff on duty. */
export const commandMeetingApi = defineApi('loginJCZL', {
  addCommandMeeting: post<Omit<CommandMeeting, 'id' | 'createdDate'>>('/app/command-meeting'),
  getCommandMeetingList: get.page<MeetingQuery, CommandMeeting>('/app/command-meeting/query'),
})
