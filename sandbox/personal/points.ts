/*
 * Turns the records of other parts into points: work reports, events, disputes and volunteers'
 * arrivals. One table of items holds the values, and both the list of a single user and the
 * ranking of all read it by position. The ranking is kept between calls and rebuilt when the
 * number of these records has changed.
 */
import { disputes } from '../disputes/records'
import { events } from '../events/records'
import { defineRecords, type World } from '../machinery/world'
import { workReports } from '../news/reports'
import { users } from '../prefecture/users'
import { participations } from '../volunteers/records'

export const pointTypes = [
  { typeCode: 'work', typeName: '工作报送', typeLimit: 200, effectStatus: 'YES' },
  { typeCode: 'case', typeName: '案事件与矛盾纠纷', typeLimit: 500, effectStatus: 'YES' },
  { typeCode: 'volunteer', typeName: '平安志愿者', typeLimit: 200, effectStatus: 'YES' },
  { typeCode: 'old', typeName: '已停用的规则', typeLimit: 0, effectStatus: 'NO' },
]
/**
 * The order matters: 0 is a report, 1 an event, 2 a dispute and 3 an activity wherever points are
 * given. Moving an item would give its value to other records.
 */
export const pointItems = [
  { typeCode: 'work', itemCode: 'report', itemName: '发表工作动态', value: 5, description: '每条有效动态' },
  { typeCode: 'case', itemCode: 'event', itemName: '上报案事件', value: 10, description: '每起有效案事件' },
  { typeCode: 'case', itemCode: 'dispute', itemName: '登记矛盾纠纷', value: 8, description: '每起有效登记' },
  {
    typeCode: 'volunteer',
    itemCode: 'activity',
    itemName: '参加志愿者活动',
    value: 10,
    description: '每次签到的活动',
  },
]

/** Staff that came to an activity as volunteers. */
function arrivals(world: World) {
  // Participations carry a mobile number instead of a user id, so volunteers are matched by the
  // account name. Those without an account drop out, as do those who have not checked in.
  const ids = new Map([...users(world).values()].map(({ account, id }) => [account, id]))
  return participations(world).flatMap(({ volunteerMobile, checkedIn }) => {
    const userId = ids.get(volunteerMobile)
    return userId && checkedIn ? [{ userId, checkedIn }] : []
  })
}

/** What a user's own records have earned him. */
export function earnedBy(world: World, userId: string) {
  // Takes the item first and the date second. Three reports and one event make four entries and 3
  // * 5 + 10 = 25 points.
  const entry = (index: number) => (createdDate: string) => ({
    createdDate,
    score: pointItems[index]!.value,
    itemName: pointItems[index]!.itemName,
  })
  return [
    ...workReports(world)
      .filter(({ reporterId }) => reporterId === userId)
      .map(({ reporterDate }) => entry(0)(reporterDate)),
    ...events(world)
      .filter(({ sourceUserId }) => sourceUserId === userId)
      .map(({ reportTime }) => entry(1)(reportTime)),
    ...disputes(world)
      .filter((dispute) => dispute.userId === userId)
      .map(({ registDate }) => entry(2)(registDate)),
    ...arrivals(world)
      .filter((arrival) => arrival.userId === userId)
      .map(({ checkedIn }) => entry(3)(checkedIn)),
  ].sort((a, b) => b.createdDate.localeCompare(a.createdDate))
}
export const sumOf = (entries: { score: number }[]) => entries.reduce((sum, { score }) => sum + score, 0)

/** What all users have earned, each by a record of his own. */
export const allEarned = (world: World) => [
  ...workReports(world).map(({ reporterId, reporterDate }) => earned(0, reporterId, reporterDate)),
  ...events(world).map(({ sourceUserId, reportTime }) => earned(1, sourceUserId, reportTime)),
  ...disputes(world).map(({ userId, registDate }) => earned(2, userId, registDate)),
  ...arrivals(world).map(({ userId, checkedIn }) => earned(3, userId, checkedIn)),
]
/**
 * Declared below its user, which works because allEarned is not called before the module has
 * loaded.
 */
const earned = (item: number, userId: string, createdDate: string) => ({
  userId,
  createdDate,
  score: pointItems[item]!.value,
})

/** All users by their points; made anew when somebody has earned more. */
const known = defineRecords('points-ranking', () => ({
  size: -1,
  rows: [] as { userId: string; score: number }[],
}))
export function ranking(world: World) {
  const kept = known(world)
  // The number of rows is the sign of change. A check-in counts too, since it adds a row to
  // arrivals. The initial -1 matches no sum, so the first call builds the list even without
  // records.
  const size = [workReports, events, disputes, arrivals].reduce((sum, rows) => sum + rows(world).length, 0)
  if (kept.size === size) return kept.rows
  // Everybody starts at 0, so users who have earned nothing are ranked as well.
  const scores = new Map([...users(world).keys()].map((id) => [id, 0]))
  const add = (id: string, score: number) => scores.set(id, (scores.get(id) ?? 0) + score)
  for (const { userId, score } of allEarned(world)) add(userId, score)
  kept.size = size
  // Callers get the kept array itself and must not sort or change it in place.
  return (kept.rows = [...scores]
    .map(([userId, score]) => ({ userId, score }))
    .sort((a, b) => b.score - a.score))
}
