import { defineApi, get, type Row } from '@/backend/api'
import type {
  AreaRankItem,
  Course,
  MemberUnitCounts,
  RegionBrief,
  RegionCaseCount,
  RegionCaseSummary,
  RegionDisputeCount,
  RegionDisputeSummary,
  RegionEventCount,
  RegionEventSummary,
  RegionGridCount,
  RegionGridSummary,
  RegionNeedHelpSummary,
  RegionResidentSummary,
  RegionTableEntry,
  TypeCount,
  TypeCountItem,
  Usage,
} from './records'

type Params = Record<string, string | number | undefined>
interface Region {
  regionCode: string
}
/** Statistics of a region, whose code travels in the path and in the query. */
const ofRegion = <Data = unknown>(path: string, options: { counts?: string[] } = {}) =>
  get<Region, Data>(path, { query: ['regionCode'], ...options })

/** Queries that no page asks so far, by the ends of their paths. */
const others = <Name extends string>(base: string, paths: Record<Name, string>) =>
  Object.fromEntries(
    Object.entries<string>(paths).map(([name, path]) => [
      name,
      get<Params>(base + path, path.includes(':') ? { query: ['regionCode'] } : {}),
    ]),
  ) as Record<Name, Row<Params, unknown>>

const secretary = '/command-centre/secretary-data-query'
/** A region by the name or the code that is asked for, and each region directly below it. */
const table = (path: string) =>
  get.list<{ regionCode?: string; keyWords: string }, RegionTableEntry>(secretary + path)

/** Figures of a region and of each region directly below it. */
export const secretaryDataApi = defineApi('loginJCZL', {
  secretaryOrg: table('/org'),
  secretaryGridInf: table('/grid'),
  secretaryGridResident: table('/grid-resident'),
  secretaryNeedHelpResident: table('/need-help-resident'),
  secretaryCaseInf: table('/case-inf'),
  secretaryDisputes: table('/disputes'),
  secretaryEvent: table('/event'),

  secretaryDisputesAll: get.list<Params, RegionDisputeSummary>(`${secretary}/query-disputes`),
  secretaryDisputesType: get.list<Params, TypeCount>(`${secretary}/query-disputes-type`),
  secretaryEventAll: get.list<Params, RegionEventSummary>(`${secretary}/query-event`),
  secretaryEventType: get.list<Params, TypeCount>(`${secretary}/query-event-type`),
  secretaryGridAll: get.list<Params, RegionGridSummary>(`${secretary}/query-grid`),
  secretaryGridResidentAll: get.list<Params, RegionResidentSummary>(`${secretary}/query-grid-resident`),
  secretaryNeedHelpResidentAll: get.list<Params, RegionNeedHelpSummary>(
    `${secretary}/query-need-help-resident`,
  ),
  /** Persons needing help by what they are. */
  secretaryNeedHelpResidentType: get.list<Params, TypeCount>(`${secretary}/query-need-help-resident-type`),
  secretaryCaseInfAll: get.list<Params, RegionCaseSummary>(`${secretary}/query-case-inf`),
  queryRegionData: get<Region, RegionBrief>(`${secretary}/query-region-code/:regionCode`),
})

/** Counts of a region and of each region directly below it. */
export const homeLiveDataApi = defineApi('loginJCZL', {
  queryEventInputCountByCode: ofRegion<RegionEventCount[]>(
    '/command-centre/event-input-count-all/:regionCode',
    { counts: ['baosong', 'banjie', 'guidang', 'yzmdjf'] },
  ),
  queryDisputesCountByCode: ofRegion<RegionDisputeCount[]>(
    '/command-centre/disputes-info-count-all/:regionCode',
  ),
  queryGridCountByCode: get<Params & Region, RegionGridCount[]>(
    '/command-centre/grid-info-count-all/:regionCode',
    { query: ['regionCode'], counts: ['gridCount', 'gridGeoCount'] },
  ),
  queryFocusCaseByCode: ofRegion<RegionCaseCount[]>(
    '/command-centre/case-inf-data/case-inf-count-all/:regionCode',
  ),
  queryGridNumber: ofRegion<Record<'type1' | 'type2' | 'type3', number | string>>(
    '/command-centre/grid-reform-data/grid/current-level/:regionCode',
  ),
  queryChildGridNumber: ofRegion<
    ({ regionName: string } & Record<'type1' | 'type2' | 'type3', number | string>)[]
  >('/command-centre/grid-reform-data/grid/low-level/:regionCode'),
  /** Townships by their attention and key grids. */
  queryGridTownRank: get.list<void, { regionName: string; type23: number | string }>(
    '/command-centre/grid-reform-data/grid/town-rank',
  ),
  queryRenovateOneYearTrend: get.list<Region, { month: string; data: number | string }>(
    '/command-centre/grid-reform-data/one-year-trend/:regionCode',
  ),

  ...others('', {
    getEventTransToDoList: '/event/event-report/list/daiyanpan',
    queryEventList: '/event/event-report/query/org',
    queryDisputesList: '/disputes/disputes-info/query/org',
    getMediateRegistList: '/disputes/car/query',
    queryMergeOne: '/grid/data-stat-report/query-merge-one',
    queryOrganizationCount: '/system/org/config/organization/count/:regionCode',
    regionalBorderCrossing: '/regional-border-crossing/rv/query-report/:regionCode',
    listCountByRegionCode: '/volunteer-game/count_activities/list-count-region-code',
    qfqzQueryTroops: '/qfqz/troops/:regionCode/query-count-pid',
    qfqzQueryManage: '/qfqz/manage/:regionCode/query-count-pid',
    queryHelpDynamicsList: '/level/need-help-resident/query',
    queryCaseList: '/case-inf/manage/query',
    queryIndustryPlaceList: '/level/focus-on-industry-place/query',
    queryGridInfoStat: '/grid/query-grid-info-stat',
  }),
  ...others('/command-centre', {
    queryTodayData: '/today-data/count/:regionCode',
    queryOrgInputCount: '/org-input-count',
    queryOrgInputCountByCode: '/org-input-count-all/:regionCode',
    queryUserInputCount: '/user-input-count',
    queryUserInputCountByCode: '/user-input-count-all/:regionCode',
    queryEventInputCount: '/event-input-count',
    queryNeedHelpCoverList: '/need-help-data/:regionCode/query-cover-list',
    queryNeedHelpByCode: '/need-help-data/:regionCode/query-count',
    focusOnIpData: '/focus-on-ip-data/:regionCode/query-count',
    eventTodoCountAll: '/event-todo-count-all/:regionCode',
    disputesTodoCountAll: '/disputes-todo-count-all/:regionCode',
  }),
  ...others('/app/home-live-data/detail', {
    getEventReportInHP: '/event-report/:regionCode',
    getDisputesInHP: '/disputes-info/:regionCode',
    getCaseInfoInHP: '/case-info/:regionCode',
    getGridInHP: '/grid/:regionCode',
    getNeedHelpResidentInHP: '/need-help-resident/:regionCode',
  }),
})

interface Clients extends Record<'cnt_andriod' | 'cnt_ios' | 'cnt_desktop' | 'cnt_miniapp', number> {
  vis_time: string
}
type CaseKinds = Record<'case_type_01' | 'case_type_02' | 'case_type_03', number | string>

export const commandCentreApi = defineApi('loginJCZL', {
  queryDisputesType: ofRegion<TypeCountItem[]>('/command-centre/disputes/type-rank/area/:regionCode/10'),
  queryDisputesMonthCompare: get<
    Region & { region: string; type: 'day' | 'week' | 'month' },
    { lastArray: { name: string; value: number | string }[]; currentArray: { value: number | string }[] }
  >('/command-centre/disputes/v2/month-on-month-compare'),
  queryCaseInfMonthTrendChart: ofRegion<{
    caseInfMonthTrendChart: { month: string; data: { _text_?: string; ct: number | string }[] }[]
  }>('/command-centre/case-inf-data/:regionCode/case-inf-month-trend-chart'),
  queryCaseInfAreaTypeData: ofRegion<{ data: ({ name: string; region: string } & CaseKinds)[] }>(
    '/command-centre/stability-data/:regionCode/case-inf-data/area-type',
  ),
  queryHomicideCaseData: ofRegion<Course>(
    '/command-centre/homicide-case/homicide-case-data/area/:regionCode',
  ),
  queryNeedHelpMonthTrendChart: ofRegion<{ monthTrendChart: { data: { ct: number }[] }[] }>(
    '/command-centre/need-help-data/:regionCode/month-trend-chart',
    { counts: ['ct'] },
  ),
  queryHelpCountByArea: ofRegion<Course>('/command-centre/need-help/help-count/area/:regionCode'),
  queryNeedhelpInoroutYear: get<
    Region,
    { xAxis: string[]; yAxis: { id: string; name: string; addData: number[]; removeData: number[] }[] }
  >('/data-ccp/mdjf/query-needhelp-inorout-year'),
  queryNeedHelpResidentAreaType: ofRegion<{
    linkList: { source: string; target: string; value: number | string }[]
  }>('/command-centre/data-view/need-help-resident-area-type/:regionCode'),
  queryEventReportMonthTrendChartNoType: ofRegion<{ month: string; value: number | string }[]>(
    '/command-centre/event-report-data/:regionCode/eventReport-month-trend-chart-no-type',
  ),
  queryEventReportType: ofRegion<{ all: TypeCountItem[] }>(
    '/command-centre/event-report-data/:regionCode/type',
  ),
  querySystemUserLoginStatus: get.list<void, Clients>('/data-ware/query/daily-vis'),
  /** Rental houses and industry places, area by area in the same order. */
  queryIndustryPlaceArea: ofRegion<{
    czf: { name: string; czf: number | string }[]
    hycs: { hycs: number | string }[]
  }>('/command-centre/data-view/industry-place-area/:regionCode'),
  queryIndustryPlaceResident: ofRegion<{ data: TypeCountItem[] }>(
    '/command-centre/:regionCode/industry-place-resident',
  ),
  queryPointsMonthTrendData: ofRegion<{ month: string; ct: number | string }[]>(
    '/command-centre/points-data/:regionCode/points-month-trend-data',
  ),

  queryPointsScoreGroupDelay: get<Region>('/points-management/stat/score-group-delay'),
  ...others('/command-centre', {
    queryDisputesMonthStatus: '/disputes/month-status/area/:regionCode',
    queryDisputesSumDisposeTime: '/disputes-data/:regionCode/sum-dispose-time',
    queryDisputesTimeoutData: '/disputes/timeout/area/:regionCode',
    queryDisputesRiskLevel: '/:regionCode/disputes-info',
    queryCaseInfMonthCount: '/homicide-case/case-inf-month-count/area/:regionCode',
    queryNeedHelpMonthTrendChartNoType: '/need-help-data/:regionCode/month-trend-chart-no-type',
    queryHelpCountRankByArea: '/need-help/help-count-rank/:regionCode',
    queryNeedHelpResidentDetail: '/:regionCode/need-help-resident',
    queryTaskRate: '/task-accept-data/:regionCode/task-rate',
    queryPointSourceData: '/points-data/:regionCode/points-source-data',
  }),
})

export const commandCentreV2Api = defineApi('loginJCZL', {
  disputesTrendChartType: get<
    { region: string; startTime: string; endTime: string; type: 'day' | 'week' | 'month' },
    Course
  >('/command-centre/disputes/v2/trend-chart-type'),

  ...others('/command-centre/event-report/v2', {
    eventReportCountCurrent: '/count-current',
    eventReportCountChild: '/count-child',
    eventReportTrendChart: '/trend-chart',
    eventReportTypeRank: '/type-rank/area',
    eventReportUserProp: '/count-by-user-prop',
    eventReportMemberUnits: '/member-units',
  }),
  ...others('/command-centre/disputes/v2', {
    disputesCountCurrent: '/count-current',
    disputesCountChild: '/count-child',
    disputesTrendChart: '/trend-chart',
    disputesFlowStatus: '/flow-status',
    disputesTypeRank: '/type-rank/area',
    disputesOrgProp: '/count-by-org-prop',
    disputesMemberUnits: '/member-units',
    disputesOverdue: '/overdue',
  }),
})

const ranked = { counts: ['value'] }
/** Rankings and types of a region. */
export const dataQueryApi = defineApi('loginJCZL', {
  getDisputesAreaRank: ofRegion<AreaRankItem[]>(
    '/command-centre/data-view/disputes-area-rank/:regionCode',
    ranked,
  ),
  getDisputesAreaType: ofRegion<{ finsh: TypeCountItem[] }>('/command-centre/disputes-data/:regionCode/type'),
  getMemberUnitsDisputes: ofRegion<MemberUnitCounts>('/command-centre/disputes/member-units/:regionCode'),
  queryEventReportAreaRank: ofRegion<AreaRankItem[]>(
    '/command-centre/data-view/event-report-area-rank/:regionCode',
    ranked,
  ),
  getEventReportAreaType: ofRegion<{ all: TypeCountItem[] }>(
    '/command-centre/event-report-data/:regionCode/type',
  ),
  getIndustryPlaceArea: ofRegion<{ hycs: { hycs: number | string }[]; czf: { czf: number | string }[] }>(
    '/command-centre/data-view/industry-place-area/:regionCode',
  ),

  ...others('', {
    queryEventReportDataType: '/app/query-event-report/type',
    queryEventReportInfo: '/app/query-event-report/eventReport-info',
    queryEventReportStatus: '/app/query-event-report/status',
    queryEventInputCountAll: '/app/query-event-report/event-input-count-all',
    queryDisputesDataType: '/app/query-dispute/type',
    queryDisputesInfo: '/app/query-dispute/disputes-info',
    queryDisputeStatus: '/app/query-dispute/status',
    queryDisputesCountByCode: '/app/query-dispute/disputes-info-count-all',
    queryNeedHelpTypeByCode: '/command-centre/data-view/need-help-resident-type-area/:regionCode',
  }),
})

export const usageApi = defineApi('loginJCZL', {
  queryUsage: ofRegion<Usage>('/data-ware/query/org-vis/:regionCode', {
    counts: ['users', 'today', 'month', 'total', 'activity'],
  }),
})
