/*
 * Declares the tobacco endpoints as typed groups: handling reports, supervising late ones, the
 * organisation tree, a reporter's own reports, and permits. Each group names its backend: `worker`
 * serves the reporter's own view, `loginSYZL` all the others. The declarations pair a path with
 * its request and reply types, and `step` and `permitStep` shorten those that differ only in the
 * end of their path.
 */
import { defineApi, get, post } from '@/backend/api'
import type {
  CaseStepBody,
  CertApprove,
  NewPermit,
  NewTobaccoReport,
  PermitStepBody,
  PermitTimelineEntry,
  Rating,
  SentFile,
  TobaccoDudaoRecord,
  TobaccoEventReport,
  TobaccoOrgNode,
  TobaccoQuery,
  TobaccoTimelineEntry,
} from './records'

type Id = { id: string }

const reports = '/biz/tobacco/tobacco-event-report'
/**
 * Builds one handling step: all of them post a `CaseStepBody` and get no data back. The path has
 * to be looked up and not derived from the method's name: `handleWFWGHuiFu` ends in `fan-kui`,
 * where the other two reply steps end in `hui-fu`.
 */
const step = (path: string) => post<CaseStepBody, null>(`/biz/tobacco/${path}`)

/** Reports as the bureaus handle them. */
export const tobaccoHandleApi = defineApi('loginSYZL', {
  queryAllList: get.page<TobaccoQuery, TobaccoEventReport>(`${reports}/query-all`),
  /** What waits for the user: consultations and suggestions, complaints and offences. */
  queryZXJYHandleList: get.page<TobaccoQuery, TobaccoEventReport>(`${reports}/query-todo-zxjy`),
  queryTXJBHandleList: get.page<TobaccoQuery, TobaccoEventReport>(`${reports}/query-todo-jbts`),
  queryDealHistoryList: get.page<TobaccoQuery, TobaccoEventReport>(`${reports}/query-history`),
  getHandleTimelines: get.list<Id, TobaccoTimelineEntry>(
    '/biz/tobacco/tobacco-event-report-flow/:id/timelines',
  ),

  handleFenLiu: step('zxjy-flow/fen-liu'),
  handleZhenBie: step('zxjy-flow/zhen-bie'),
  handleShenHe: step('zxjy-flow/shen-he'),
  handleHuiFu: step('zxjy-flow/hui-fu'),

  handleXSJChuHe: step('xs-flow/chu-he'),
  handleXSJDiaoCha: step('xs-flow/diao-cha'),
  handleXSJShenPi: step('xs-flow/shen-pi'),
  handleXSJHuiFu: step('xs-flow/hui-fu'),

  handleWFWGChuHe: step('wfwg-flow/chu-he'),
  handleWFWGDiaoCha: step('wfwg-flow/diao-cha'),
  handleWFWGShenPi: step('wfwg-flow/shen-pi'),
  handleWFWGHuiFu: step('wfwg-flow/fan-kui'),
})

/**
 * Reads one report through the handling backend; `tobaccoReportDetail` returns the same type from
 * the reporter's side, under another path.
 */
export const tobaccoCaseApi = defineApi('loginSYZL', {
  viewTobaccoReportDetail: get<Id, TobaccoEventReport>(`${reports}/view-detail/:id`),
})

/** Reports not accepted within three days and not finished within seven, and what was said about them. */
export const tobaccoSuperviseApi = defineApi('loginSYZL', {
  queryThreeNotList: get.page<TobaccoQuery, TobaccoEventReport>('/biz/tobacco/tobacco-dudao/query-3day'),
  querySevenNotList: get.page<TobaccoQuery, TobaccoEventReport>('/biz/tobacco/tobacco-dudao/query-7day'),
  handleDuDao: post<{ reportId: string; content: string; type: string; duDaoFileList: SentFile[] }, null>(
    '/biz/tobacco/tobacco-dudao/dudao',
  ),
  queryDuDaoHistoryList: get.page<TobaccoQuery, TobaccoDudaoRecord>('/biz/tobacco/tobacco-dudao/query'),
  viewDuDaoDetail: get<Id, TobaccoDudaoRecord>('/biz/tobacco/tobacco-dudao/:id/view'),
})

/**
 * Takes no parameters, so the caller gets the tree as a whole and narrows it down himself.
 */
export const tobaccoOrgApi = defineApi('loginSYZL', {
  querySystemOrgList: get.list<void, TobaccoOrgNode>('/sys/platform/sys-org/org-tree'),
})

/**
 * Prefix for the reporter's endpoints. It differs from `reports`, and the two are not
 * interchangeable, since each goes with its own backend.
 */
const own = '/back-stage-server/api/tobacco-worker/v1/tobacco-event-report'

/** Reports as whoever made them sees them. */
export const tobaccoReportApi = defineApi('worker', {
  addTobaccoReport: post<NewTobaccoReport, null>(`${own}/add`),
  getMyTobaccoReportList: get.page<TobaccoQuery, TobaccoEventReport>(`${own}/query-myself`),
  tobaccoReportDetail: get<Id, TobaccoEventReport>(`${own}/view-detail/:id`),
  tobaccoReportPJ: post<Rating, null>(`${own}/ping-jia`),
})

/**
 * The permit counterpart of `step`, with its own body type and prefix. Here too names and paths
 * differ: `handleSDSH` posts to `sdhc`, and `handleZMSH` to `zmbmsh`.
 */
const permitStep = (path: string) => post<PermitStepBody, null>(`/biz/cert-approve/cert-approve-flow/${path}`)

/**
 * Two timelines exist under the name `getHandleTimelines`: this one returns permit entries, the
 * one in `tobaccoHandleApi` report entries, so an id must go to the group it came from.
 */
export const tobaccoPermitApi = defineApi('loginSYZL', {
  /** The newest first. */
  queryPermissonList: get.page<void, CertApprove>('/biz/cert-approve/query'),
  /** What waits for the user, and what he has handled. */
  queryHandleList: get.page<TobaccoQuery, CertApprove>('/biz/cert-approve/query-todo'),
  queryDealHistoryList: get.page<TobaccoQuery, CertApprove>('/biz/cert-approve/query-history'),
  viewPermissonDetail: get<Id, CertApprove>('/biz/cert-approve/:id/view'),
  getHandleTimelines: get.list<Id, PermitTimelineEntry>('/biz/cert-approve/cert-approve-flow/:id/timelines'),
  handleXKSQ: post<NewPermit, null>('/biz/cert-approve/save-cert-approve'),
  handleSDSH: permitStep('sdhc'),
  handleZMSH: permitStep('zmbmsh'),
  handleFZSH: permitStep('fzsh'),
  handleDWFZRSH: permitStep('dwfzrsh'),
})
