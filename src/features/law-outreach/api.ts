/*
 * Declares the requests for briefs, legal texts, staff figures and advice records, all on the
 * `loginJCZL` backend. The type arguments give what a request takes and what it answers; a name
 * after a colon in an address is filled from the field of that name. Figures by region come in
 * pairs: by parent gives a list of tallies, by region a single one.
 */
import { defineApi, get, post } from '@/backend/api'
import type { PageQuery } from '@/backend/envelope'
import type { DisputeDraft } from '@/features/disputes/records'
import type {
  BriefCategory,
  BriefReport,
  BriefType,
  NewBriefReport,
  PfqjAdviceRecord,
  PopularizeLaw,
  RegionTally,
} from './records'

/**
 * The field name has to stay equal to the `:id` in the addresses.
 */
type Id = { id: string }
/**
 * Fills `:regionCode` where the address has it; the paged lists of briefs take it as an ordinary
 * parameter.
 */
type Region = { regionCode: string }

const briefs = '/pfqj/brief-report'
const law = '/pfqj/pfqj-popularize-law'

/**
 * Names the fields of a `RegionTally` that are counts in the answers on briefs and legal texts.
 */
const tally = { counts: ['total', 'today', 'ct'] }
/**
 * The staff figures share the type `RegionTally`, but only `total` is named as a count here.
 */
const staff = { counts: ['total'] }

/**
 * Under `manage` are the requests for editing and publishing, under `app` those for reading. Their
 * filters differ: the managed list needs `categoryCodes` as one string, the published list takes a
 * single numeric `categoryCode` or a `typeCode`.
 */
export const pfqjApi = defineApi('loginJCZL', {
  getTypeList: get.list<void, BriefType>(`${briefs}/manage/type-list`),
  getCategoryList: get.list<void, BriefCategory>(`${briefs}/manage/category-list`),
  getManageBriefReportList: get.page<PageQuery & Region & { categoryCodes: string }, BriefReport>(
    `${briefs}/manage/query-page`,
  ),
  addBriefReport: post<NewBriefReport>(`${briefs}/manage/add`),
  publishBriefReport: post<Id>(`${briefs}/manage/publish/:id`),
  unPublishBriefReport: post<Id>(`${briefs}/manage/unpublish/:id`),
  /** What is published, by type or by category. */
  getBriefReportList: get.page<
    PageQuery & Region & { typeCode?: string; categoryCode?: number },
    BriefReport
  >(`${briefs}/app/query-page`),
  viewBriefReportDetail: get<Id, BriefReport>(`${briefs}/app/preview/:id`),
  briefReportZan: get<Id>(`${briefs}/app/zan/:id`),
  /** Counts all categories, or the one that is asked for. */
  getBriefReportListByParent: get.list<Region & { categoryCode?: number }, RegionTally>(
    `${briefs}/app/query-by-parent/:regionCode`,
    tally,
  ),
  getBriefReportListByRegion: get<Region, RegionTally>(`${briefs}/app/query-by-region/:regionCode`, tally),

  /** `type` 01 are cases, 02 laws, 03 briefs and films. */
  queryNoContentList: get.page<PageQuery & { type: string }, PopularizeLaw>(`${law}/query-no-content`),
  viewPopularizeLawDetail: get<Id, PopularizeLaw>(`${law}/view/:id`),
  queryFLZYKByParent: get.list<Region, RegionTally>(`${law}/query-by-parent/:regionCode`, tally),
  queryFLZYKByRegion: get<Region, RegionTally>(`${law}/query-by-region/:regionCode`, tally),

  queryPFDWByParent: get.list<Region, RegionTally>('/pfqj/user-stat/query-by-parent/:regionCode', staff),
  queryPFDWByRegion: get<Region, RegionTally>('/pfqj/user-stat/query-by-region/:regionCode', staff),
})

export interface AdviceQuery extends PageQuery {
  /** State codes, empty for all. */
  status?: string
  /**
   * "1" asks for open records and "0" for finished ones, as in `advice/states.ts`.
   */
  bjStatus?: string
  /**
   * "0" asks for records handed over as disputes, "1" for those that were not.
   */
  mdjfStatus?: string
  /** "DONE" asks for what the user has replied to. */
  myselfStatus?: string
  name?: string
}

/**
 * Reply and closing name the record as `adviceRecordId` in the body, not in the address. Closing
 * also has to send the fixed `handleType` "BJ".
 */
export const pfqjAdviceApi = defineApi('loginJCZL', {
  getAdviceRecordList: get.page<AdviceQuery, PfqjAdviceRecord>('/pfqj/advice-record/query'),
  /** Complaints, which the centres sort. */
  getAdviceRecordListByzzzx: get.page<AdviceQuery, PfqjAdviceRecord>('/pfqj/advice-record/query-zzzx'),
  viewAdviceRecordDetail: get<Id, PfqjAdviceRecord>('/pfqj/advice-record/view/:id'),
  workerReply: post<{ adviceRecordId: string; content: string; fileVOList: string[]; profile: string }>(
    '/pfqj/advice-reply-record/worker-reply',
  ),
  workerBanJie: post<{ adviceRecordId: string; content: string; handleType: 'BJ' }>(
    '/pfqj/advice-reply-record/worker-banjie',
  ),
  /** The dispute's `id` is that of the complaint. */
  workerToMDJF: post<DisputeDraft>('/pfqj/advice-reply-record/worker-to-mdjf/:id'),
})
