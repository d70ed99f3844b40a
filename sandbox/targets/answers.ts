import { disputesApi } from '@/features/disputes/api'
import type { TargetOrg } from '@/features/disputes/records'
import { organisations, type Organisation } from '../prefecture/organisations'
import { play, type Who } from '../machinery/play'
import { liesIn } from '../prefecture/regions'

const levels = ['', '州级', '县市级', '乡镇级', '村（社区）', '网格', '成员单位']
const toTarget = ({ id, name, properties }: Organisation): TargetOrg => ({
  id,
  name,
  propertiesDesc: levels[properties]!,
})

/** Organisations that belong to the caller's one and fit the search. */
const below =
  (fits: (org: Organisation, own: Organisation) => boolean) =>
  ({ name = '' }: { name?: string }, { world, org: own }: Who) =>
    [...organisations(world).values()]
      .filter((org) => org !== own && org.name.includes(name) && fits(org, own))
      .map(toTarget)

/** The centre that an organisation reports to; the prefecture's has none above it. */
export function centreAbove({ world, org }: Who) {
  let above = organisations(world).get(org.parentId)
  while (above && above.properties > 3) above = organisations(world).get(above.parentId)
  return above
}

export default play(disputesApi, {
  getTransmitOrgList: below(({ parentId, properties }, { id }) => parentId === id && properties >= 4),
  handlejiaoxiebancydw: below(({ parentId, properties }, { id }) => parentId === id && properties === 6),
  handlejiaoxiebanzzzx: below(
    ({ properties, regionCode }, own) =>
      properties === own.properties + 1 && properties <= 3 && liesIn(regionCode, own.regionCode),
  ),
  getSubmitOrgList: (_, who) => [centreAbove(who)].flatMap((org) => (org ? toTarget(org) : [])),
})
