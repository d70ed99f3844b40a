/*
 * Answers the calls about staff positions and command meetings. Positions live in a map shared
 * with the positions module, and both searches narrow it by distance first and then by person or
 * duty. Meetings are kept by group, and the groups of messaging are asked at each call who may
 * start or see one.
 */
import { commandMeetingApi, locationRecordApi } from '@/features/calls/api'
import type { CommandMeeting, LocationRecord } from '@/features/calls/records'
import { distance } from '@/ui/geography'
import { paged, play, refuse } from '../machinery/play'
import { defineRecords, timeText, type World } from '../machinery/world'
import { messaging } from '../messaging/messaging'
import { users } from '../prefecture/users'
import { positionOf, positions, putStaffAround } from './positions'

/** Who was last seen within so many kilometres, with his picture of today. */
function near(world: World, { lat, lng }: { lat: string; lng: string }, radius: number): LocationRecord[] {
  // Y holds the latitude and X the longitude, hence y before x. The picture is looked up at each
  // search, and is empty for an unknown user.
  return [...positions(world).values()]
    .filter(
      ({ geometryGaoDeWktX: x, geometryGaoDeWktY: y }) =>
        Number(distance(y, x, Number(lat), Number(lng))) <= radius,
    )
    .map((record) => ({ ...record, avatarUrl: users(world).get(record.userID)?.face ?? '' }))
}

const locations = play(locationRecordApi, {
  recordPosition({ coordinate, dutyStatus }, { world, user }) {
    positions(world).set(user.id, positionOf(user, coordinate, dutyStatus))
  },
  /** Somebody learns of himself whether he is on duty, and of others only while they are. */
  getUserListByPosition: ({ id, distance: radius, ...point }, { world }) =>
    near(world, point, Number(radius)).filter(({ userID, dutyStatus }) =>
      id ? userID === id : dutyStatus === 0,
    ),
  // The radius arrives in metres here and near wants kilometres, so 5000 becomes 5. The staff must
  // be placed before the search, or the first one would miss them.
  getUserListByPositionSQL({ distance: radius, lat, lng }, { world, org }) {
    putStaffAround(world, { lat: Number(lat), lng: Number(lng) }, org)
    return near(world, { lat, lng }, Number(radius) / 1000).filter(({ dutyStatus }) => dutyStatus === 0)
  },
})

/**
 * The key is the group id, so a group has at most one meeting.
 */
const meetings = defineRecords('command-meetings', () => new Map<string, CommandMeeting>())

const meetingAnswers = play(commandMeetingApi, {
  addCommandMeeting({ groupId, meetingName }, { world, user }) {
    const tencentId = `im-${user.id}`
    // An unknown group has no owner to compare with and is refused like a foreign one.
    const group = messaging(world).groups.get(groupId)
    if (group?.info.ownerUserID !== tencentId) return refuse('只有群主可以发起指挥调度')
    const known = meetings(world).get(groupId)
    // Its group may have been renamed since.
    if (known) return void (known.meetingName = meetingName)
    meetings(world).set(groupId, {
      id: `meeting-${meetings(world).size + 1}`,
      groupId,
      meetingName,
      meetingStatus: 0,
      meetingStatusDesc: '启动',
      tencentId,
      createdDate: timeText(world.now()),
    })
  },
  /** Nobody sees more than the groups he is in. */
  getCommandMeetingList({ userId, groupIdList, sorts }, { world, user }) {
    const own = `im-${user.id}`
    const asked = groupIdList?.split(',')
    // With a list of groups, their meetings are found whoever started them. Without one, a user
    // gets only those he started, and only when he asks under his own id.
    const found = [...meetings(world).values()].filter(
      ({ groupId, tencentId }) =>
        messaging(world).groups.get(groupId)?.members.has(own) &&
        (asked ? asked.includes(groupId) : userId === user.id && tencentId === own),
    )
    return paged(found, { limit: 100, sorts })
  },
})

export default [...locations, ...meetingAnswers]
