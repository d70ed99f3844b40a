/*
 * Keeps one last position for each user and, when first asked, scatters part of the staff around
 * the given point.
 */
import type { LocationRecord } from '@/features/calls/records'
import type { Point } from '@/kit/position'
import { createRandom } from '../machinery/random'
import { defineRecords, type World } from '../machinery/world'
import { organisations, type Organisation } from '../prefecture/organisations'
import { liesIn } from '../prefecture/regions'
import { users, type User } from '../prefecture/users'

/** The last position of everybody who has been on duty, by user. */
export const positions = defineRecords('positions', () => new Map<string, LocationRecord>())

/**
 * X takes the longitude and Y the latitude. A status of 0, the default, is what the searches count
 * as on duty.
 */
export const positionOf = (
  { id, name }: User,
  { lat, lng }: Point,
  dutyStatus: 0 | 1 = 0,
): LocationRecord => ({
  id: `position-${id}`,
  userID: id,
  name,
  geometryGaoDeWktX: lng,
  geometryGaoDeWktY: lat,
  tencentId: `im-${id}`,
  avatarUrl: '',
  dutyStatus,
})

const settled = defineRecords('staff on duty', () => ({ isThere: false }))

/** Wherever the first commander is, some of the staff of his region are on duty around him. */
export function putStaffAround(world: World, { lat, lng }: Point, { regionCode }: Organisation) {
  const state = settled(world)
  if (state.isThere) return
  // Set at once, so later calls move nobody, even from another point or region.
  state.isThere = true
  const random = createRandom('duty')
  const orgs = organisations(world)
  const staff = [...users(world).values()].filter(
    ({ demo, current }) => !demo && liesIn(orgs.get(current.orgId)!.regionCode, regionCode),
  )
  // At most 14 people, the last ones in the order of the users.
  for (const user of staff.slice(-14)) {
    // The distance is in degrees, from 0.002 to 0.037, which is roughly 0.2 to 4 kilometres of
    // latitude.
    const [bearing, away] = [random.next() * 2 * Math.PI, 0.002 + random.next() * 0.035]
    const point = { lat: lat + away * Math.sin(bearing), lng: lng + away * Math.cos(bearing) }
    positions(world).set(user.id, positionOf(user, point))
  }
}
