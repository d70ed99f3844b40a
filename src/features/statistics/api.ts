import { defineApi, get } from '@/backend/api'
import type {
  CaseRegionCount,
  LiveOverview,
  NeedHelpRegionStat,
  RegionDisputeCount,
  RegionEventCount,
  RegionGridCount,
  RegionGridSummary,
  RegionResidentCount,
  TypeCount,
} from './records'

type Params = Record<string, string | number | undefined>

/** Figures of a region and of each region directly below it. */
export const secretaryDataApi = defineApi('loginJCZL', {
  secretaryDisputesAll: get<Params, RegionDisputeCount[]>(
    '/command-centre/secretary-data-query/query-disputes',
  ),
  secretaryDisputesType: get<Params, TypeCount[]>('/command-centre/secretary-data-query/query-disputes-type'),
  secretaryEventAll: get<Params, RegionEventCount[]>('/command-centre/secretary-data-query/query-event'),
  secretaryEventType: get<Params, TypeCount[]>('/command-centre/secretary-data-query/query-event-type'),
  secretaryGridAll: get<Params, RegionGridSummary[]>('/command-centre/secretary-data-query/query-grid'),
  secretaryGridResidentAll: get<Params, RegionResidentCount[]>(
    '/command-centre/secretary-data-query/query-grid-resident',
  ),
  secretaryNeedHelpResidentAll: get<Params, NeedHelpRegionStat[]>(
    '/command-centre/secretary-data-query/query-need-help-resident',
  ),
  /** Persons needing help by what they are. */
  secretaryNeedHelpResidentType: get<Params, TypeCount[]>(
    '/command-centre/secretary-data-query/query-need-help-resident-type',
  ),
  secretaryCaseInfAll: get<Params, CaseRegionCount[]>('/command-centre/secretary-data-query/query-case-inf'),
})

export const homeLiveDataApi = defineApi('loginJCZL', {
  queryAppOverview: get<{ regionCode: string }, LiveOverview>('/app/home-live-data/overview'),
  queryGridCountByCode: get<Params & { regionCode: string }, RegionGridCount[]>(
    '/command-centre/grid-info-count-all/:regionCode',
    { query: ['regionCode'] },
  ),
})
