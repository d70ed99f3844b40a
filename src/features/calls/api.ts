import { defineApi, get, post } from '@/backend/api'
import type { Point } from '@/kit/position'
import type { LocationRecord } from './records'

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

/** Where the staff on duty is. */
export const locationRecordApi = defineApi('loginJCZL', {
  recordPosition: post<Position>('/app/location-record'),
  getUserListByPosition: get<Near, LocationRecord[]>('/app/location-record/nearby'),
})
