/*
 * Declares the operations of the legal-advice service in three groups: the lawyer's work, his
 * points, and what the public may ask. Each entry ties a method and a path to the types of its
 * request and, where one is read, its answer, so callers are checked against records.ts. Both
 * sides of a consultation work on the same AdviceRecord, but through paths of their own: those of
 * the public carry a "mass" segment. Names such as getAdviceRecordList therefore occur in two
 * groups and aren't interchangeable.
 */
import { defineApi, del, get, post } from '@/backend/api'
import type { PageQuery } from '@/backend/envelope'
import type {
  AdviceRecord,
  Answer,
  LegalDictItem,
  LegalOrg,
  LegalUser,
  LegalUserChange,
  PointsEntry,
  PointsSummary,
  Question,
  QuestionToLawyer,
  Transfer,
} from './records'

/**
 * The key has to be called `id` as the paths with `:id` name it. The query for a station's firms
 * takes the same type although its path has no such placeholder.
 */
type Id = { id: string }
/**
 * The status is a text in the query, whereas the records that come back carry it as a number from
 * 0 to 3.
 */
type AdviceQuery = PageQuery & { status: string }

/**
 * Stands without a slash at its end, because each path below begins with its own.
 */
const service = '/back-stage-server/api/legal-advice'

/** What lawyers do. */
export const lawyerAdviceApi = defineApi('worker', {
  getAdviceRecordList: get.page<AdviceQuery, AdviceRecord>(`${service}/advice-record/query`),
  /** Asked of nobody, and not taken yet. */
  getAdviceRecordListNoOrg: get.page<AdviceQuery, AdviceRecord>(`${service}/advice-record/query-no-org`),
  viewAdviceDetail: get<Id, AdviceRecord>(`${service}/advice-record/view/:id`),
  workerReply: post<Answer>(`${service}/reply-record/worker-reply`),
  workerSelectAndReply: post<Answer>(`${service}/reply-record/worker-select-and-reply`),
  queryCurrentOrgUser: get.list<void, LegalUser>(`${service}/legal-user/query-current-org-user`),
  replyRecordTransfer: post<Transfer>(`${service}/reply-record/transfer`),
  replyRecordRejection: post<Answer>(`${service}/reply-record/rejection`),
  workerSelectAndRejection: post<Answer>(`${service}/reply-record/worker-select-and-rejection`),
  queryDictItem: get.list<{ dictCode: string }, LegalDictItem>(
    `${service}/sys-dict/sys/dict/item-list-dictcode/:dictCode`,
  ),
  viewLegalUserDetail: get<Id, LegalUser>(`${service}/legal-user/view/:id`),
  updateLegalUser: post<LegalUserChange>(`${service}/legal-user/edit/:id`),
})

/**
 * The names under `counts` are number fields of the answer: `score` in each entry of the list,
 * `all` and `today` in the summary. Renaming one of them in the types means renaming it here as
 * well.
 */
export const lawyerPointsApi = defineApi('worker', {
  queryMypointsList: get.page<PageQuery & { startTime: string; endTime: string }, PointsEntry>(
    `${service}/points/myself/detail`,
    { counts: ['score'] },
  ),
  queryMyselfContent: get<void, PointsSummary>(`${service}/points/myself/content`, {
    counts: ['all', 'today'],
  }),
})

/** What everybody may ask. */
export const publicLegalAdviceApi = defineApi('worker', {
  /** `type` 7 are the service stations. */
  queryLegalOrgList: get.page<PageQuery & { type: 7; name?: string }, LegalOrg>(`${service}/legal-org/query`),
  viewLegalOrgDetail: get<Id, LegalOrg>(`${service}/legal-org/view/:id`),
  /** The law firms linked to a station. */
  queryServiceOrgList: get.page<Id, { org: LegalOrg }>(`${service}/service-org/query`),
  queryAllUser: get.page<{ orgId: string }, LegalUser>(`${service}/service-tool/mass/query-all-user`),
  queryDictItem: get.list<{ dictCode: string }, LegalDictItem>(
    `${service}/service-tool/mass/query-dict-item/:dictCode`,
  ),
  saveAdvice: post<QuestionToLawyer>(`${service}/advice-record/mass/add`),
  saveAdviceNoOrg: post<Question>(`${service}/advice-record/mass/add-no-org`),
  getAdviceRecordList: get.page<AdviceQuery, AdviceRecord>(`${service}/advice-record/mass/query`),
  viewAdviceDetail: get<Id, AdviceRecord>(`${service}/advice-record/mass/view/:id`),
  deleteByMasses: del<Id>(`${service}/advice-record/mass/delete-by-masses/:id`),
  publicReply: post<Answer>(`${service}/reply-record/mass/public-reply`),
  publicFinish: post<Id>(`${service}/reply-record/mass/public-finish/:id`),
})
