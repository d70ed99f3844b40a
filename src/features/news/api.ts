import { defineApi, get, post } from '@/backend/api'
import type { PageQuery } from '@/backend/envelope'
import type {
  AssemblyFileDetail,
  AssemblyFileRow,
  Manual,
  ManualRow,
  NamedValue,
  NewsDetail,
  NewsItem,
  NewsQuery,
  NewWorkReport,
  ReportComment,
  ReportLike,
  WorkReport,
  WorkReportQuery,
  WorkReportTally,
} from './records'

type Id = { id: string }
type Region = { regionCode: string }

const reports = '/back-stage-server/api/work-report/v1'
const reactions = { counts: ['zansNum', 'commentsNum'] }
const tally = { counts: ['total', 'today', 'audienceCount', 'audienceCountToday', 'ct'] }

export const workReportApi = defineApi('worker', {
  getWorkList: get.page<WorkReportQuery, WorkReport>(`${reports}/query`, reactions),
  /** Those of the law-popularisation action. */
  getWorkListByPfqj: get.page<WorkReportQuery, WorkReport>(`${reports}/stat/query-pfqj`, reactions),
  getWorkView: get<Id, WorkReport>(`${reports}/detail/:id`, reactions),
  addWorkReport: post<NewWorkReport>(`${reports}/up-workreport`),
  deleteWorkReport: post<Id>(`${reports}/cancle-workreport/:id`),
  /** `commentType` 1 answers the comment `commentsId`. */
  addComment: post<{ commentType: 0 | 1; commentsId: string; content: string; wrId: string }, ReportComment>(
    `${reports}/add-comments`,
  ),
  delectComment: post<Id>(`${reports}/del-comments/:id`),
  /** Likes a report, or takes that back. */
  likeNice: post<{ fromAvatarUrl: ''; wrId: string }, ReportLike | null>(`${reports}/add-or-remove-zans`),
  queryCategoryList: get.list<void, NamedValue>(`${reports}/query-category`),
  getQueryWorkForm: get.list<void, NamedValue>(`${reports}/query-work-form`),

  /** Counts of the law-popularisation action: a region, and those directly below it. */
  queryStaticByRegion: get<Region, WorkReportTally>(`${reports}/stat/query-by-region/:regionCode`, tally),
  queryStaticByParent: get.list<Region, WorkReportTally>(
    `${reports}/stat/query-by-parent/:regionCode`,
    tally,
  ),
  /** The same of all categories. */
  queryWorkReportByRegion: get<Region, WorkReportTally>(
    `${reports}/stat/gobal-query-by-region/:regionCode`,
    tally,
  ),
  queryWorkReportByParent: get.list<Region, WorkReportTally>(
    `${reports}/stat/gobal-query-by-parent/:regionCode`,
    tally,
  ),
})
/** The user's own reports as a PDF. */
export const REPORTS_PDF = `${reports}/export-pdf`

export const newsApi = defineApi('worker', {
  getListNoContent: get.page<NewsQuery, NewsItem>('/register-server/api/mess-news/v1/'),
  viewDetail: get<Id, NewsDetail>('/register-server/api/mess-news/v1/:id'),
  /** Of the tobacco offices. */
  getXYListNoContent: get.page<NewsQuery, NewsItem>('/tobacco-server/api/mess-news/v1/public-news/'),
  viewXYDetail: get<Id, NewsDetail>('/tobacco-server/api/mess-news/v1/:id'),
  getAssemblyFileList: get.page<PageQuery & { fenLei: '汇编文件'; status: 2 }, AssemblyFileRow>(
    '/back-stage-server/api/news/v1',
  ),
  viewAssemblyFileDetail: get<Id, AssemblyFileDetail>('/back-stage-server/api/news/v1/:id'),
})

/** Authoritative releases, a kind of news with its own address. */
export const authorityReleaseApi = defineApi('worker', {
  viewDetail: get<Id, NewsDetail>('/register-server/api/authoritative-release/v1/:id'),
})

export const helpManualApi = defineApi('loginJCZL', {
  queryListNoContent: get.page<PageQuery & { status: 1; title?: string }, ManualRow>(
    '/help-manual/list-no-content/user',
  ),
  viewDetail: get<Id, Manual>('/help-manual/:id'),
})
