import type { DisputeQuery } from '@/features/disputes/records'
import { paged, type Who } from '../play'
import { liesIn } from '../regions'
import { disputes, type Dispute } from './records'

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

/** The same for a region; a grid's users see their grid. */
export const inRegion = (query: Conditions, { world, org }: Who) =>
  listed(
    disputes(world).filter(({ happenGridId, happenRegionCode }) =>
      org.properties === 5
        ? happenGridId === org.id
        : liesIn(happenRegionCode, query.regionCode || org.regionCode),
    ),
    query,
  )
