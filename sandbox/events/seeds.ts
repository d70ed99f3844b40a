import { desks, type DeskName } from '@/features/events/desks'
import { OPENING } from '@/features/events/opinions'
import type { EventReport, StepExtension } from '@/features/events/records'
import type { Handing } from '../machinery/flow'
import { organisations } from '../prefecture/organisations'
import { colleagues } from '../prefecture/users'
import type { World } from '../machinery/world'
import type { StoredEvent } from './records'

type Class = Pick<EventReport, 'ownerShipBelong' | 'bigEventFlag'>
const own = (ownerShipBelong: string): Class => ({ ownerShipBelong, bigEventFlag: 'NO' })
const [general, notTown, notCounty] = ['0', '1', '2'].map(own) as [Class, Class, Class]
const major: Class = { ownerShipBelong: '', bigEventFlag: 'YES' }

/** What a seeded event is once it lies on a desk, and what was written when it was put there. */
export const arrivals: Record<DeskName, [content: string, ...classes: Class[]]> = {
  townTriage: ['', own('')],
  townReview: ['请乡镇政法副书记审核。', general, general, notTown, major],
  townLeader: ['同意，请分管领导分流交办。', general],
  townSecretary: ['同意，请乡镇党委书记审核办理。', notTown, major],
  townUnit: ['请主办单位牵头，尽快到现场处置并反馈办理情况。', general],
  countyTriage: ['该类案(事)件事权不在乡镇，请上级综治中心处理。', notTown],
  countyReview: ['请政法委副书记审核。', general, general, notCounty, major],
  countySecretary: ['同意，请政法委书记审核办理。', notCounty, major],
  countyUnit: ['请主办单位会同乡镇综治中心处置，按期反馈。', general],
  prefectureTriage: ['该类案(事)件事权不在县市，请上级综治中心处理。', notCounty],
  prefectureReview: ['请政法委副书记审核。', general, general, major],
  prefectureUnit: ['请主办单位牵头研究处置意见，按期反馈。', general],
}

/** Where the open events of a township lie: first something for each of its desks, then some further up. */
export const spots: DeskName[] = [
  ...(['townTriage', 'townReview', 'townLeader', 'townUnit', 'townSecretary', 'townTriage'] as const),
  ...(['countyTriage', 'townReview', 'townLeader', 'countyReview', 'townUnit', 'countyUnit'] as const),
  ...(['townSecretary', 'countySecretary', 'townTriage', 'prefectureTriage', 'townUnit'] as const),
  ...(['prefectureReview', 'townReview', 'prefectureUnit', 'townLeader'] as const),
]

/** The units that a centre gives an event to: the first hosts, the second assists. */
function unitsOf(world: World, { regionCode }: StoredEvent, digits: number) {
  const place = regionCode.slice(0, digits).padEnd(12, '0')
  const [host, helper] = [1, 2].map((number) => organisations(world).get(`unit-${place}-${number}`)!)
  return {
    hostOrgId: host!.id,
    hostOrgName: host!.name,
    assistOrgVOList: [{ orgId: helper!.id, orgName: helper!.name }],
  } satisfies StepExtension
}
const digits = { township: 9, county: 6, prefecture: 4 }

/** What comes along to a desk: a deputy gets a proposal, units get a step each. */
export function usual(name: DeskName) {
  const { at, units: isUnit } = desks[name]
  const isReview = name.endsWith('Review')
  return (world: World, event: StoredEvent): Handing & { content: string } => {
    const [text] = arrivals[name]
    const content = isReview ? `${OPENING}${event.eventType}案件，${text}` : text
    const told = { content, note: content }
    if (name === 'townReview') {
      const staff = colleagues(world, `org-${event.regionCode.slice(0, 9)}000`)
      const leader = staff.find(({ current }) => current.roleId === 'xiangjizongzhizhongxin_05')!
      return { ...told, extra: { targetUserId: leader.id, targetUserName: leader.name } }
    }
    if (!isReview && !isUnit) return told
    const extra = unitsOf(world, event, digits[at])
    const to = [extra.hostOrgId, extra.assistOrgVOList[0]!.orgId].map((orgId) => ({ orgId }))
    return { ...told, extra, ...(isUnit && { to }) }
  }
}
