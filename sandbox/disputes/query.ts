import type { DisputeQuery } from '@/features/disputes/records'
import { secretaryDataApi } from '@/features/statistics/api'
import { industryOf } from '../prefecture/industries'
import { paged, play, type Who } from '../machinery/play'
import { asListed, regionFigures, typeFigures } from '../machinery/regionFigures'
import type { World } from '../machinery/world'
import { detailsOf, disputeTypes, type Dispute } from './records'
import rows from './rows'

export type Conditions = { [Field in keyof DisputeQuery]?: string | undefined }

/** What a query asks of a dispute; an empty condition asks nothing. */
export function fits(world: World, dispute: Dispute, query: Conditions) {
  const is = (asked: string | undefined, value: string | number) => !asked || asked === String(value)
  const has = (asked = '', ...texts: string[]) => texts.some((text) => text.includes(asked))
  const { name, registNo, linkman, userName, registDate } = dispute
  const tells = (asked = '') => detailsOf(world, dispute).applyContent.includes(asked)
  return (
    // A dispute's name tells its parties.
    (has(query.keyWord, name, registNo) || tells(query.keyWord)) &&
    (has(query.name, name) || tells(query.name)) &&
    has(query.partyKeySearch, name) &&
    has(query.registNo, registNo) &&
    has(query.linkman, linkman, userName) &&
    is(query.status, dispute.status) &&
    is(query.flowStatus, dispute.flowStatus) &&
    is(query.riskLevel, dispute.riskLevel) &&
    is(query.typeId, dispute.type.innerId) &&
    is(query.happenGridId, dispute.happenGridId) &&
    (!query.reportTimeS || registDate >= query.reportTimeS) &&
    (!query.reportTimeE || registDate <= query.reportTimeE)
  )
}

/** A page of the disputes that fit, the newest first. */
export const listed = (world: World, rows: Dispute[], { page, limit, ...query }: Conditions) =>
  paged(
    rows.filter((dispute) => fits(world, dispute, query)),
    { page, limit, sorts: '-registDate' },
  )

/** By the name, the mobile number or the identity number of a party. */
const concerns = (world: World, dispute: Dispute, word: string) =>
  dispute.name.includes(word) ||
  (/\d{3}/.test(word) &&
    detailsOf(world, dispute).applicantPartiesList.some(({ mobile, certificateCode }) =>
      [mobile, certificateCode].some((text) => text.includes(word)),
    ))

/** The disputes of a region that fit; a grid's users see their grid. */
function count({ partyKeySearch, industryUnit, status, ...query }: Conditions, { world, org }: Who) {
  const code = query.regionCode || org.regionCode
  const here = rows.count(world).in(org.properties === 5 ? org : code)
  return (query.izOwnLevel === '0' ? here.own(code) : here).where(
    (dispute) =>
      (!industryUnit || industryOf(dispute.orgName) === industryUnit) &&
      (!partyKeySearch || concerns(world, dispute, partyKeySearch)) &&
      // What has neither succeeded nor failed is under mediation, wherever it lies.
      fits(world, dispute, status === '2' ? { ...query, flowStatus: '1' } : { ...query, status }),
  )
}

/** A page of them. */
export const inRegion = ({ page, limit, ...query }: Conditions, who: Who) =>
  listed(who.world, count(query, who).rows, { page, limit })

export default play(secretaryDataApi, {
  secretaryDisputesAll: (query, who) =>
    regionFigures(query.regionCode, who, count(asListed(query), who), (found) => ({
      allCount: found.total,
      doingCount: found.inState(1).total,
      success: found.inState(2).total,
      fail: found.inState(3).total,
    })),
  secretaryDisputesType: (query, who) => typeFigures(disputeTypes, count(asListed(query), who)),
})
