/*
 * Builds warning records, both for launches and for the demo data that `stored` is seeded with.
 * `warningAbout` joins the person, the one who warns and the name of his organisation into one
 * record, whose stage stays blank because the flow keeps it.
 */
import { reasonTexts } from '@/features/warnings/reasons'
import type { NeedHelpWarn } from '@/features/warnings/records'
import { needHelpPersons, shareOf } from '../care/records'
import { DAY, defineRecords, timeText, type World } from '../machinery/world'
import { organisations } from '../prefecture/organisations'
import { allRegions } from '../prefecture/regions'
import { users } from '../prefecture/users'

export interface Warning extends NeedHelpWarn {
  userId: string
  /** The person had left his township. */
  isOutside: boolean
}

/**
 * `orgId` serves only to find the organisation's name and is split off before the rest is spread
 * into the record.
 */
type Raised = Pick<Warning, 'userId' | 'isOutside' | 'warnContent' | 'warnTime'> & { orgId: string }
export function warningAbout(
  world: World,
  person: NonNullable<Warning['needHelpResident']>,
  id: string,
  { orgId, ...raised }: Raised,
): Warning {
  const { name, regionCode, properties } = organisations(world).get(orgId)!
  // Nine digits and three zeros give the township: 990801002003 becomes 990801002000. It may be
  // missing for higher organisations, whose names do without it.
  const township = allRegions(world).get(`${regionCode.slice(0, 9)}000`)
  return {
    id,
    bizId: person.id,
    bizName: person.name,
    levelName: person.levelName,
    needHelpResident: person,
    userName: users(world).get(raised.userId)!.name,
    // Counties read it too, where many villages share a name.
    orgName: [4, 5].includes(properties) ? `${township!.name}${name}` : name,
    currFlowNodeId: '',
    ...raised,
  }
}

/** Where demo accounts work, some persons were warned of lately. */
export const stored = defineRecords('warnings', (world, random) =>
  needHelpPersons(world)
    .filter(
      ({ regionCode, responsiblePeopleList }) =>
        responsiblePeopleList.length === 5 && random.chance(shareOf(regionCode) / 2),
    )
    .map((person, index) => {
      // Positions in the list of responsible people; the filter above lets through only lists of
      // five, so each exists. Position 4 may give reason `1`, the others `11`, and all may give
      // `2`.
      const grower = random.pick([1, 3, 4])
      const { targetUserId, targetOrgId } = person.responsiblePeopleList[grower]!
      return warningAbout(world, person, `warning-${index + 1}`, {
        userId: targetUserId,
        orgId: targetOrgId,
        isOutside: random.chance(0.3),
        warnContent: random.pick([reasonTexts[grower === 4 ? '1' : '11'], reasonTexts['2']]),
        warnTime: timeText(world.now() - random.next() * 40 * DAY),
      })
    }),
)
