import type { DisputeQuery } from '@/features/disputes/records'
import { secretaryDataApi } from '@/features/statistics/api'
import { industryOf } from '../prefecture/industries'
import { organisations } from '../prefecture/organisations'
import { paged, play, type Who } from '../machinery/play'
import { regionFigures, typeFigures } from '../machinery/regionFigures'
import { liesIn } from '../prefecture/regions'
import type { World } from '../machinery/world'
import { detailsOf, disputes, disputeTypes, type Dispute } from './records'

export type Conditions = { [Field in keyof DisputeQuery]?: string | undefined }

/** What a query asks of a dispute; an empty condition asks nothing. */
export function fits(dispute: Dispute, query: Conditions) {
  const is = (asked: string | undefined, value: string | number) => !asked || asked === String(value)
  const has = (asked = '', ...texts: string[]) => texts.some((text) => text.includes(asked))
  const { name, registNo, linkman, userName, registDate } = dispute
  return (
    // A dispute's name tells its parties.
    has(query.keyWord, name, registNo) &&
    has(query.name, name) &&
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
export const listed = (rows: Dispute[], { page, limit, ...query }: Conditions) =>
  paged(
    rows.filter((dispute) => fits(dispute, query)),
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
function found({ partyKeySearch, industryUnit, status, ...query }: Conditions, { world, org }: Who) {
  const code = query.regionCode || org.regionCode
  const reporters = new Set(
    [...organisations(world).values()]
      .filter(({ regionCode, properties }) => regionCode === code && properties !== 5)
      .map(({ name }) => name),
  )
  return disputes(world).filter(
    (dispute) =>
      (org.properties === 5 ? dispute.happenGridId === org.id : liesIn(dispute.happenRegionCode, code)) &&
      (query.izOwnLevel !== '0' || reporters.has(dispute.orgName)) &&
      (!industryUnit || industryOf(dispute.orgName) === industryUnit) &&
      (!partyKeySearch || concerns(world, dispute, partyKeySearch)) &&
      // What has neither succeeded nor failed is under mediation, wherever it lies.
      fits(dispute, status === '2' ? { ...query, flowStatus: '1' } : { ...query, status }),
  )
}

/** A page of them. */
export const inRegion = ({ page, limit, ...query }: Conditions, who: Who) =>
  listed(found(query, who), { page, limit })

const having = (rows: Dispute[], outcome: number) =>
  rows.filter(({ flowStatus }) => flowStatus === outcome).length

export default play(secretaryDataApi, {
  secretaryDisputesAll: (query, who) =>
    regionFigures(
      query,
      who,
      (asked) => found(asked, who),
      (rows) => ({
        allCount: rows.length,
        doingCount: having(rows, 1),
        success: having(rows, 2),
        fail: having(rows, 3),
      }),
    ),
  secretaryDisputesType: (query, who) =>
    typeFigures(
      query,
      disputeTypes,
      (asked) => found(asked, who),
      ({ type }) => type.innerId,
    ),
})
