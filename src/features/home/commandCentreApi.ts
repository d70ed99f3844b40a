/*
 * Declares the typed GET calls behind the to-do list and the regional statistics, gathered in one
 * object by defineApi. Each entry pairs the type of its parameters with that of its reply, and
 * these types are the only description of the data here. Calls for a region mostly go through
 * ofRegion, which sends the code twice: for regionCode 12,
 * /command-centre/disputes/timeout/area/:regionCode becomes .../area/12 with regionCode=12 in the
 * query. Paths without the placeholder use get directly.
 */
import { defineApi, get } from '@/backend/api'
import type { UniTodoCounts } from '@/backend/todos'
import type { UniTodoItem } from './records'

interface Region {
  regionCode: string
}
/** Statistics of a region, whose code travels in the path and in the query. */
const ofRegion = <Data>(path: string) => get<Region, Data>(path, { query: ['regionCode'] })

/**
 * Shared by the replies that list named amounts, some of them bare arrays and others wrapped in an
 * object under all or data.
 */
interface Count {
  name: string
  ct: number
}
/**
 * Labels and values come as two separate arrays, and nothing in the type makes them equally long.
 */
interface Chart {
  xAxis: string[]
  series: number[]
}
/**
 * Unlike the other regional calls, the comparison wants the region's name and the period besides
 * its code, so it cannot use ofRegion.
 */
interface Compared {
  regionCode: string
  region: string
  type: 'day' | 'week' | 'month'
}
type CaseKinds = Record<'case_type_01' | 'case_type_02' | 'case_type_03', number>
/**
 * These amounts sit in the same row as vis_time, one field for each kind of client, so a row has
 * to be split to draw one series per client.
 */
type Clients = Record<'cnt_andriod' | 'cnt_ios' | 'cnt_desktop' | 'cnt_miniapp', number>

/**
 * The entries at the end that call ofRegion without a type argument have a reply of type unknown;
 * whoever reads one must give it a type first.
 */
export const commandCentreApi = defineApi('loginJCZL', {
  handleGetUniTodoList: get<{ currentRoleId: string | undefined }, UniTodoItem[]>(
    '/uni-todo-list/uni-todo-list',
  ),
  QueryUniTodoIconNumCount: get<{ currentRoleId: string | undefined }, UniTodoCounts>(
    '/uni-todo-list/uni-todo-icon-num',
  ),

  queryDisputesType: ofRegion<Count[]>('/command-centre/disputes/type-rank/area/:regionCode/10'),
  queryDisputesMonthCompare: get<
    Compared,
    { lastArray: { name: string; value: number }[]; currentArray: { value: number }[] }
  >('/command-centre/disputes/v2/month-on-month-compare'),
  queryCaseInfMonthTrendChart: ofRegion<{
    /**
     * Two levels deep: each month holds its own list of kinds with their ct, so a series per kind
     * has to be collected across the months.
     */
    caseInfMonthTrendChart: { month: string; data: { _text_: string; ct: number }[] }[]
  }>('/command-centre/case-inf-data/:regionCode/case-inf-month-trend-chart'),
  queryCaseInfAreaTypeData: ofRegion<{ data: ({ name: string; region: string } & CaseKinds)[] }>(
    '/command-centre/stability-data/:regionCode/case-inf-data/area-type',
  ),
  queryHomicideCaseData: ofRegion<Chart>('/command-centre/homicide-case/homicide-case-data/area/:regionCode'),
  queryNeedHelpMonthTrendChart: ofRegion<{ monthTrendChart: { data: { ct: number }[] }[] }>(
    '/command-centre/need-help-data/:regionCode/month-trend-chart',
  ),
  queryHelpCountByArea: ofRegion<Chart>('/command-centre/need-help/help-count/area/:regionCode'),
  queryNeedhelpInoroutYear: get<
    Region,
    { xAxis: string[]; yAxis: { id: string; name: string; addData: number; removeData: number }[] }
  >('/data-ccp/mdjf/query-needhelp-inorout-year'),
  queryNeedHelpResidentAreaType: ofRegion<{ linkList: { source: string; target: string; value: number }[] }>(
    '/command-centre/data-view/need-help-resident-area-type/:regionCode',
  ),
  queryEventReportMonthTrendChartNoType: ofRegion<{ month: string; value: number }[]>(
    '/command-centre/event-report-data/:regionCode/eventReport-month-trend-chart-no-type',
  ),
  queryEventReportType: ofRegion<{ all: Count[] }>('/command-centre/event-report-data/:regionCode/type'),
  querySystemUserLoginStatus: get<void, ({ vis_time: string } & Clients)[]>('/data-ware/query/daily-vis'),
  queryIndustryPlaceArea: ofRegion<{ czf: { name: string; czf: number }[]; hycs: { hycs: number }[] }>(
    '/command-centre/data-view/industry-place-area/:regionCode',
  ),
  queryIndustryPlaceResident: ofRegion<{ data: Count[] }>(
    '/command-centre/:regionCode/industry-place-resident',
  ),
  queryPointsMonthTrendData: ofRegion<{ month: string; ct: number }[]>(
    '/command-centre/points-data/:regionCode/points-month-trend-data',
  ),

  queryDisputesMonthStatus: ofRegion('/command-centre/disputes/month-status/area/:regionCode'),
  queryDisputesSumDisposeTime: ofRegion('/command-centre/disputes-data/:regionCode/sum-dispose-time'),
  queryDisputesTimeoutData: ofRegion('/command-centre/disputes/timeout/area/:regionCode'),
  queryDisputesRiskLevel: ofRegion('/command-centre/:regionCode/disputes-info'),
  queryCaseInfMonthCount: ofRegion('/command-centre/homicide-case/case-inf-month-count/area/:regionCode'),
  queryNeedHelpMonthTrendChartNoType: ofRegion(
    '/command-centre/need-help-data/:regionCode/month-trend-chart-no-type',
  ),
  queryHelpCountRankByArea: ofRegion('/command-centre/need-help/help-count-rank/:regionCode'),
  queryNeedHelpResidentDetail: ofRegion('/command-centre/:regionCode/need-help-resident'),
  queryTaskRate: ofRegion('/command-centre/task-accept-data/:regionCode/task-rate'),
  queryPointsScoreGroupDelay: get<Region>('/points-management/stat/score-group-delay'),
  queryPointSourceData: ofRegion('/command-centre/points-data/:regionCode/points-source-data'),
})
