/*
 * Invents volunteers, the activities townships plan and who took part in them, and decides who
 * manages an activity. Activities and participations are created together in `game`, because each
 * participation needs the id of its activity, and `activities` and `participations` are views of
 * that one record. Participants are drawn from `volunteers`, whose key, the `idCard`, links the
 * two. An organisation manages its own activities, and one with `properties` below 5 also those
 * planned within its region.
 */
import type { ActivityParticipant, Volunteer, VolunteerActivity } from '@/features/volunteers/records'
import { defineRecords, timeText, type World } from '../machinery/world'
import { organisations, type Organisation } from '../prefecture/organisations'
import { liesIn } from '../prefecture/regions'
import { residents } from '../prefecture/residents'
import { userByAccount } from '../prefecture/users'

export interface StoredActivity extends VolunteerActivity {
  /** Who planned it: its managers are those who look after his region. */
  orgId: string
}
interface Participation extends ActivityParticipant {
  activityId: string
  /**
   * Time of the check-in; absent as long as the person has only signed up.
   */
  checkedIn?: string
}

/**
 * The plans below refer to these by position, so the order matters.
 */
const kinds = ['治安巡逻', '环境整治', '敬老助残', '法治宣传']
const plans: [title: string, kind: number, content: string][] = [
  ['“平安夜巡”志愿服务', 0, '分组沿主街和学校周边巡逻，劝导夜间噪音，提醒住户关好门窗。'],
  ['河道清洁日', 1, '清理河岸垃圾和漂浮物，请穿防滑鞋，手套由村里准备。'],
  ['陪老人过重阳', 2, '走访独居老人，打扫房间，检查用电用火安全。'],
  ['反诈宣传进社区', 3, '在赶集日摆摊讲解常见骗局，帮老人安装反诈应用。'],
]
export const confirmTexts = ['待审批', '已审批', '拒绝']
export const phaseTexts = ['未开始', '报名中', '已结束']

/** The demo grid members are volunteers, and so is somebody in many grids. */
export const volunteers = defineRecords('volunteers', (world, random) => {
  // These two accounts must exist among the users, since the result is used without a check.
  const staff = ['13800050001', '13800050002'].map((account) => userByAccount(world, account)!)
  // About a fifth of the residents who belong to a grid join in; those without one are left out
  // before the draw.
  const people = [
    ...staff.map(({ idCard, name, account }) => ({ idCard, name, mobile: account })),
    ...[...residents(world).values()].filter(({ gridId }) => gridId && random.chance(0.2)),
  ]
  const orgs = organisations(world)
  return new Map(
    people.map(({ idCard: id, name, mobile, ...person }): [string, Volunteer & { regionCode: string }] => {
      // Residents bring their grid along. The demo accounts have no `gridId`, so their current
      // post supplies it.
      const gridId = 'gridId' in person ? String(person.gridId) : userByAccount(world, mobile)!.current.orgId
      const grid = orgs.get(gridId)!
      // The gender comes from the seventeenth digit of the id, index 16: odd is male, even is
      // female.
      return [
        id,
        {
          id,
          name,
          mobile,
          gender: Number(id[16]) % 2 ? '男' : '女',
          serverTypeSet: [{ text: random.pick(kinds) }],
          activeAreaSet: [{ text: grid.region }],
          regionCode: grid.regionCode,
        },
      ]
    }),
  )
})

/** What townships have planned: some wait, some are open, some are over. */
const game = defineRecords('volunteer-activities', (world, random) => {
  const participations: Participation[] = []
  const towns = [...organisations(world).values()].filter(
    ({ properties, id }) => properties === 3 && id.startsWith('org-'),
  )
  const HOUR = 3_600_000
  // Every township gets all four plans, so each has activities in each phase.
  const activities = towns.flatMap((town) =>
    plans.map(([title, kind, content], index): StoredActivity => {
      // By position: the first and last plan are open, the second waits for approval and the third
      // is over.
      const phase = ([1, 0, 2, 1] as const)[index]!
      // Ended activities began 9 days ago, the others begin in 3 days. For the first plan,
      // check-in from hour -80 thus opened 8 hours ago (72 - 80) and runs until hour 74, so it is
      // possible now.
      const begin = world.now() + (phase === 2 ? -9 : 3) * 24 * HOUR
      const time = (hours: number) => timeText(begin + hours * HOUR)
      const id = `activity-${town.id.slice(4)}-${index + 1}`
      // Phase 0 is falsy, so an activity still waiting has no participants.
      const joined = phase
        ? Array.from({ length: random.int(1, 4) }, () => random.pick([...volunteers(world).values()]))
        : []
      // The draws can hit the same volunteer twice. The set removes repeats, because the map hands
      // out the same object each time, so nobody is signed up twice.
      for (const { id: volunteerId, name, mobile } of new Set(joined))
        participations.push({
          id: `participation-${participations.length + 1}`,
          activityId: id,
          volunteerId,
          volunteerName: name,
          volunteerMobile: mobile,
          createdDate: time(-30),
          ...(phase === 2 && { checkedIn: time(0), content: '参加了全程，收获很大。' }),
        })
      return {
        id,
        orgId: town.id,
        title,
        serverType: { text: kinds[kind]! },
        content,
        covers: [{ id: `picture-${random.int(1, 60)}` }],
        name: '综治中心值班室',
        mobile: '0990-6210001',
        peopleCount: 12,
        region: town.region,
        address: `${town.region}文化广场`,
        registrationTimeEnd: time(-24),
        // The first one takes place right now, so that somebody can sign in.
        checkInTimeStart: time(index ? -1 : -80),
        checkInTimeEnd: time(2),
        activityTimeStart: time(0),
        activityTimeEnd: time(4),
        confirmStatus: phase ? 1 : 0,
        confirmStatusDesc: confirmTexts[phase ? 1 : 0]!,
        activitiesStatus: phase,
        activitiesStatusDescDesc: phaseTexts[phase]!,
        summary: '',
        files: [],
      }
    }),
  )
  return { activities, participations }
})
export const activities = (world: World) => game(world).activities
export const participations = (world: World) => game(world).participations

/** Whoever looks after a region manages what is planned there. */
export const isManagedBy = (world: World, { orgId }: StoredActivity, org: Organisation) =>
  orgId === org.id ||
  (org.properties < 5 && liesIn(organisations(world).get(orgId)!.regionCode, org.regionCode))
