import type { ReplyEnvelope } from '@/backend/envelope'
import { tierOf } from '@/backend/me'
import { levelApi } from '@/features/care/api'
import { focusCase } from '@/features/cases/api'
import { gridApi } from '@/features/grids/api'
import type { PageAddress } from '@/kit/pages'
import { commandCentreApi, dataQueryApi, homeLiveDataApi } from '../api'
import { rankStations } from '../cases/stations'
import {
  openCases,
  openCasesOfStation,
  openDisputes,
  openDisputeType,
  openEvents,
  openEventType,
  openGrids,
  openPersons,
  openResidents,
} from '../lists'
import { asRanked } from '../records'
import { rankTownships } from '../townships'

interface Ranked {
  name: string
  value: number | string
  /** Of a region or an organisation. */
  code?: string
}
interface RankingKind {
  title: string
  unit: string
  /** With the whole ranking. */
  page: PageAddress
  /** Counties are ranked apart as well. */
  byCounty?: true
  load: (regionCode: string, limit: number) => Promise<ReplyEnvelope<Ranked[] | undefined>>
  /** Its first places alone, where the whole ranking need not begin with them. */
  first?: (regionCode: string) => Promise<ReplyEnvelope<Ranked[] | undefined>>
  open?: (row: Ranked) => unknown
}

/** Makes places of what a backend has ranked. */
const ranked =
  <Data>(
    load: (regionCode: string, limit: number) => Promise<ReplyEnvelope<Data>>,
    make: (data: Data) => Ranked[],
  ) =>
  async (regionCode: string, limit = 0) => {
    const reply = await load(regionCode, limit)
    return { ...reply, data: reply.data ? make(reply.data) : undefined }
  }
const inRegion =
  (open: (conditions: Record<string, string>) => unknown, field = 'regionCode') =>
  ({ code = '', name }: Ranked) =>
    open({ [field]: code, region: name })

/** The same of regions, by one of their counts. */
const regions = <Row extends { region: string; regionCode: string }>(
  load: (asked: { code: string; limit: number }) => Promise<ReplyEnvelope<Row[]>>,
  count: (row: Row) => number | string,
) =>
  ranked(
    (code, limit) => load({ code, limit }),
    (rows) => rows.map((row) => ({ name: row.region, code: row.regionCode, value: count(row) })),
  )

const PAGES = '/grassrootsGovernance/statistical'

/** What the reports of a region are ranked by: a township has no townships, but villages. */
export const ranksOf = (regionCode: string) => (tierOf(regionCode) === 'township' ? '村(社区)' : '乡镇')

export type RankingName =
  | ('mdjfReport' | 'mdjfType' | 'asjReport' | 'asjType')
  | ('ajfasj' | 'ajpcs' | 'bfryjdz' | 'bfryrjbl')
  | ('wgsxz' | 'wgjmsxz' | 'wgscsq' | 'wgjmscsq' | 'wgzdgz')

export const rankings: Record<RankingName, RankingKind> = {
  mdjfReport: {
    title: '乡镇报送情况',
    unit: '件',
    page: `${PAGES}/disSortStatistic?showType=mdjfReport`,
    byCounty: true,
    load: rankTownships(dataQueryApi.getDisputesAreaRank),
    open: inRegion(openDisputes),
  },
  mdjfType: {
    title: '纠纷类别数据',
    unit: '件',
    page: `${PAGES}/disSortStatistic?showType=mdjfType`,
    load: ranked(
      (regionCode) => dataQueryApi.getDisputesAreaType({ regionCode }),
      ({ finsh = [] }) => asRanked(finsh),
    ),
    first: ranked((regionCode) => commandCentreApi.queryDisputesType({ regionCode }), asRanked),
    open: openDisputeType,
  },
  asjReport: {
    title: '乡镇报送情况',
    unit: '件',
    page: `${PAGES}/eventSortStatistic?showType=asjReport`,
    byCounty: true,
    load: rankTownships(dataQueryApi.queryEventReportAreaRank),
    open: inRegion(openEvents),
  },
  asjType: {
    title: '案事件类型数据',
    unit: '件',
    page: `${PAGES}/eventSortStatistic?showType=asjType`,
    load: ranked(
      (regionCode) => dataQueryApi.getEventReportAreaType({ regionCode }),
      ({ all = [] }) => asRanked(all),
    ),
    open: openEventType,
  },

  ajfasj: {
    title: '发案绝对值',
    unit: '件',
    page: `${PAGES}/thirdCaseXZStatistic?title=三类案件发案绝对值`,
    load: regions(focusCase.queryRankByXz, ({ ajzs }) => ajzs),
    open: inRegion(openCases),
  },
  ajpcs: {
    title: '派出所案件录入情况',
    unit: '件',
    page: `${PAGES}/thirdCasePCSStatistic`,
    load: (regionCode) => rankStations(regionCode),
    open: openCasesOfStation,
  },

  bfryjdz: {
    title: '帮扶对象人数绝对值',
    unit: '人',
    page: `${PAGES}/needHelpPersonXZStatistic?statisticType=bfryjdz`,
    load: ranked(
      (code, limit) => levelApi.needHelpQueryRankTotalXZ({ code, limit }),
      (rows) => rows.map(({ total, ...place }) => ({ ...place, value: total })),
    ),
    open: inRegion(openPersons),
  },
  bfryrjbl: {
    title: '人均帮扶对象人数比率',
    unit: '%',
    page: `${PAGES}/needHelpPersonXZStatistic?statisticType=bfryrjbl`,
    load: ranked(
      (code, limit) => levelApi.needHelpQueryRankPerXZ({ code, limit }),
      (rows) => rows.map(({ helpAvgPer, ...place }) => ({ ...place, value: helpAvgPer })),
    ),
    open: inRegion(openPersons),
  },

  wgsxz: {
    title: '网格数(乡镇)',
    unit: '个',
    page: `${PAGES}/gridXZShortStatistic?statisticType=wgsxz`,
    load: regions(gridApi.queryGridRankxz, ({ gridCount }) => gridCount),
    open: inRegion(openGrids, 'code'),
  },
  wgjmsxz: {
    title: '网格居民数(乡镇)',
    unit: '人',
    page: `${PAGES}/gridXZShortStatistic?statisticType=wgjmsxz`,
    load: regions(gridApi.queryGRRankxz, ({ grCount }) => grCount),
    open: inRegion(openResidents, 'code'),
  },
  wgscsq: {
    title: '网格数(村、社区)',
    unit: '个',
    page: `${PAGES}/gridCSQShortStatistic?statisticType=wgscsq`,
    load: regions(gridApi.queryGridRankcun, ({ gridCount }) => gridCount),
    open: inRegion(openGrids, 'code'),
  },
  wgjmscsq: {
    title: '网格居民数(村、社区)',
    unit: '人',
    page: `${PAGES}/gridCSQShortStatistic?statisticType=wgjmscsq`,
    load: regions(gridApi.queryGRRankcun, ({ grCount }) => grCount),
    open: inRegion(openResidents, 'code'),
  },
  wgzdgz: {
    title: '重点及关注网格数绝对值',
    unit: '个',
    page: `${PAGES}/gridTownRankList`,
    load: ranked(
      () => homeLiveDataApi.queryGridTownRank(),
      (rows) => rows.map(({ regionName, type23 }) => ({ name: regionName, value: type23 })),
    ),
  },
}
