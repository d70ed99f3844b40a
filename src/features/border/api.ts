import { defineApi, get, post } from '@/backend/api'
import type { PageQuery } from '@/backend/envelope'
import type { RegionNode } from '@/backend/records'
import type {
  BorderCard,
  BorderDictItem,
  CheckPointCounts,
  CheckPointReport,
  DailyWorkReport,
  DailyWorkSummary,
  DailyWorkSums,
  DamageReport,
  FigureQuery,
  NamedCount,
  NewCheckPointReport,
  NewDailyWork,
  NewDamage,
  NewSeizedPerson,
  ReportQuery,
  SeizedPerson,
  SeizedPersonRow,
} from './records'

/** Users without an account of the border defence read these, too. */
const shared = { flag: 'readsQBGF', form: true } as const

const totals = { counts: ['total', 'personTotal'] }

export const damageReportApi = defineApi('loginQBGF', {
  queryDamageReportList: get.page<
    ReportQuery & { categoryCode: string; damageDegreeCode: string },
    DamageReport
  >('/biz/strong-border/damage-report/query-page'),
  addDamageReport: post<NewDamage>('/biz/strong-border/damage-report/up-damage-report'),
  viewDamageReportDetail: get<{ id: string }, DamageReport>('/biz/strong-border/damage-report/view/:id'),

  queryTotal: get<FigureQuery, { total: number; personTotal: number }>(
    '/biz/strong-border/damage-report/stat/query-total',
    totals,
  ),
  queryGroupDamageDegree: get.list<FigureQuery, NamedCount>(
    '/biz/strong-border/damage-report/stat/query-group-damage-degree',
  ),
  queryGroupDamageCategory: get.list<FigureQuery, NamedCount>(
    '/biz/strong-border/damage-report/stat/query-group-damage-category',
  ),
  /** Who reports most. */
  queryOrgHasReport: get.list<FigureQuery, NamedCount>(
    '/biz/strong-border/damage-report/stat/query-org-has-report',
  ),
  queryPersonHasReport: get.list<
    FigureQuery,
    { userId?: string; userName: string; orgName: string; ct: number }
  >('/biz/strong-border/damage-report/stat/query-person-has-report'),
})

/** Days as "YYYY-MM-DD", both included. */
type DayQuery = PageQuery & { regionCode?: string; lxdzXZ?: string; slrqq?: string; slrqz?: string }

export const dailyWorkReportApi = defineApi('loginQBGF', {
  /** "0" asks for reports with problems, or with a need for help, "1" for those without. */
  queryDailyWorkReportList: get.page<ReportQuery & { izFound: string; izNeedHelp: string }, DailyWorkReport>(
    '/biz/strong-border/daily-work-report/query-page',
  ),
  addDailyWorkReport: post<NewDailyWork>('/biz/strong-border/daily-work-report/up-report'),
  viewDailyWorkReportDetail: get<{ id: string }, DailyWorkReport>(
    '/biz/strong-border/daily-work-report/view/:id',
  ),

  queryTotal: get<FigureQuery, { total: number; personTotal: number } & Partial<DailyWorkSums>>(
    '/biz/strong-border/daily-work-report/stat/query-total',
    totals,
  ),
  queryDailyPage: get.page<DayQuery, DailyWorkSummary>(
    '/biz/strong-border/daily-work-report/stat/query-daily-page',
  ),
  queryDailyDetail: get<{ settleDate: string; regionCode?: string | undefined }, DailyWorkSummary>(
    '/biz/strong-border/daily-work-report/stat/query-daily-detail',
  ),
  /** `izUpThis` 0 asks for the units that have reported (`orgName`), 1 for the others (`name`). */
  queryIzHasOrgPage: get.page<
    PageQuery & { izUpThis: 0 | 1; settleDate: string; regionCode?: string | undefined },
    { id?: string; orgName?: string; name?: string }
  >('/biz/strong-border/daily-work-report/stat/query-iz_has_org_page'),
})

export const checkPointReportApi = defineApi('loginQBGF', {
  queryPointReportList: get.page<ReportQuery, CheckPointReport>(
    '/biz/strong-border/check-point-report/query-page',
    shared,
  ),
  addPointReport: post<NewCheckPointReport>('/biz/strong-border/check-point-report/up-report'),
  viewPointReportDetail: get<{ id: string }, CheckPointReport>(
    '/biz/strong-border/check-point-report/view/:id',
    shared,
  ),

  queryTotal: get<FigureQuery, CheckPointCounts>(
    '/biz/strong-border/check-point-report/stat/query-total',
    shared,
  ),
  queryDailyPage: get.page<DayQuery, DailyWorkSummary>(
    '/biz/strong-border/check-point-report/stat/query-daily-page',
  ),
})

export interface SeizedCount extends NamedCount {
  code: string
}
/** Whom a figure counts, by its code: kind, direction, transport and age. */
export interface SeizedGroup {
  ryxz: string
  fangXiang: string
  ysfs: string
  ageGroup: string
}
const groupOfSeized = (path: string) =>
  get.list<FigureQuery, SeizedCount>(`/biz/strong-border/cjry-info-stst/${path}`, {
    ...shared,
    counts: ['ct'],
  })

export const seizedPersonApi = defineApi('loginQBGF', {
  /** With `filter` alone it searches everywhere, for somebody who has been entered before. */
  queryVerifyPersonList: get.page<
    Partial<ReportQuery & SeizedGroup & { hjRegionCode: string }>,
    SeizedPersonRow
  >('/biz/strong-border/cjry-info/query-page', shared),
  addVerifyPerson: post<NewSeizedPerson>('/biz/strong-border/cjry-info/entry-info'),
  viewVerifyPersonDetail: get<{ id: string }, SeizedPerson>('/biz/strong-border/cjry-info/view/:id', shared),

  queryTotal: get<FigureQuery, { personTotal: number }>('/biz/strong-border/cjry-info-stst/stat', {
    ...shared,
    counts: ['personTotal'],
  }),
  queryCjryInfoRYXZ: groupOfSeized('stat-ryxz'),
  queryCjryInfoYSFS: groupOfSeized('stat-ysfs'),
  queryCjryInfoYRFX: groupOfSeized('stat-fang-xiang'),
  queryCjryInfoYRHJ: groupOfSeized('stat-hj-region'),
  queryCjryInfoAGE: groupOfSeized('stat-age'),
})

/** Regions as the border defence names them. */
export type BorderRegion = Pick<RegionNode, 'id' | 'shortName'> & { children?: BorderRegion[] }

export const borderDictApi = defineApi('loginQBGF', {
  getChildList: get.list<{ parentId: string; sorts?: string }, BorderDictItem>(
    '/sys/platform/dev-dict/dict-list',
  ),
  getChildListByFatherValue: get.list<{ fatherValue: string }, BorderDictItem>(
    '/sys/platform/dev-dict/dict-child/:fatherValue',
  ),
  /** The regions below one, down to the townships. */
  getAreaList: get.list<{ pid: string }, BorderRegion>('/sys/platform/sys-region/region-tree-town/:pid'),
  /** The region of an identity number, by its first four digits. */
  getAreaListByRegionName: get.list<{ regionCode: string }, BorderRegion>(
    '/sys/platform/sys-region/qery-area-tree-outside',
  ),
  /** Where people are registered, all over the country. */
  getAreaListOutside: get.list<void, BorderRegion>('/sys/platform/sys-region/area-tree-outside', shared),
})

export const borderOcrApi = defineApi('loginQBGF', {
  baiDuOCRByRXM: get<{ fileId: string }, BorderCard>('/biz/baidu/:fileId/rxm-ocr'),
})

export const borderStatApi = defineApi('loginQBGF', {
  /** How many units of each category a region has; 6 are the check points. */
  queryCategoryGroup: get.list<{ regionCode: string }, { id: number; ct: number }>(
    '/sys/platform/sys-org-stat/query-category-group/:regionCode',
    shared,
  ),
})
