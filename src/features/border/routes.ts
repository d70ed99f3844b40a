/*
 * Ties the addresses of the border pages to their titles and components, for damages, daily work,
 * check points and seized people. Every component sits behind a dynamic import, so it is loaded
 * when its page is asked for and not together with this table. Some components serve two
 * addresses, and a change to one of them shows in both places. The declaration at the end hands
 * the table's type to the page kit.
 */
import { defineRoutes } from '@/kit/pages'

/**
 * The keys are the full addresses. The report tests put the same prefix together themselves, so a
 * changed path has to be changed there too.
 */
const routes = defineRoutes({
  '/strongBoderProtection/damageReport/report': {
    title: '损坏上报',
    titleButton: 'records',
    page: () => import('./damage/DamageForm.vue'),
  },
  '/strongBoderProtection/damageReport/index': {
    title: '损坏上报',
    page: () => import('./damage/DamageList.vue'),
  },
  '/strongBoderProtection/damageReport/reportList': {
    title: '上报记录',
    // The same component as the entry above; the two differ only in address and title.
    page: () => import('./damage/DamageList.vue'),
  },
  '/strongBoderProtection/damageReport/statistics': {
    title: '上报统计',
    page: () => import('./damage/DamageStatistics.vue'),
  },
  '/strongBoderProtection/damageReport/reportDetail': {
    title: '详情',
    page: () => import('./damage/DamageDetail.vue'),
  },

  '/strongBoderProtection/workDaily/index': { title: '工作日报', page: () => import('./work/WorkList.vue') },
  '/strongBoderProtection/workDaily/report': { title: '工作日报', page: () => import('./work/WorkForm.vue') },
  '/strongBoderProtection/workDaily/reportList': {
    title: '填报记录',
    page: () => import('./work/WorkList.vue'),
  },
  '/strongBoderProtection/workDaily/reportDetail': {
    title: '详情',
    page: () => import('./work/WorkDetail.vue'),
  },

  '/strongBoderProtection/workDaily/statistics': {
    title: '日报统计',
    page: () => import('./work/WorkStatistics.vue'),
  },
  '/strongBoderProtection/workDaily/dailyReport': {
    title: '每日统计',
    page: () => import('./work/DayList.vue'),
  },
  '/strongBoderProtection/workDaily/dailyReportDetail': {
    title: '每日详情',
    page: () => import('./work/DayDetail.vue'),
  },
  '/strongBoderProtection/workDaily/alreadyReportList': {
    title: '已报送名单',
    page: () => import('./work/UnitList.vue'),
  },
  '/strongBoderProtection/workDaily/notReportList': {
    title: '未报送名单',
    // Shares its component with the list of units that have reported.
    page: () => import('./work/UnitList.vue'),
  },

  '/strongBoderProtection/pointDailyReport/report/index': {
    title: '查缉点日报',
    page: () => import('./points/PointForm.vue'),
  },
  '/strongBoderProtection/pointDailyReport/statistic/reportTotal': {
    title: '日报统计',
    page: () => import('./points/PointStatistics.vue'),
  },
  '/strongBoderProtection/pointDailyReport/statistic/reportList': {
    title: '日报记录',
    page: () => import('./points/PointList.vue'),
  },
  '/strongBoderProtection/pointDailyReport/statistic/index': {
    title: '日报统计',
    // Borrowed from the daily work: what changes in that list of days changes here as well.
    page: () => import('./work/DayList.vue'),
  },
  '/strongBoderProtection/pointDailyReport/report/viewModel': {
    title: '详情',
    page: () => import('./points/PointDetail.vue'),
  },

  '/strongBoderProtection/verifyPerson/submit/index': {
    title: '查获人员录入',
    page: () => import('./seized/SeizedForm.vue'),
  },
  '/strongBoderProtection/verifyPerson/statistic/verifyPersonTotal': {
    title: '查获人员统计',
    page: () => import('./seized/SeizedStatistics.vue'),
  },
  '/strongBoderProtection/verifyPerson/statistic/verifyPersonList': {
    title: '查获人员记录',
    page: () => import('./seized/SeizedList.vue'),
  },
  '/strongBoderProtection/verifyPerson/submit/viewModel': {
    title: '详情',
    page: () => import('./seized/SeizedDetail.vue'),
  },
})
export default routes

/**
 * Merges into an interface of the page kit. The key `border` must stay unique among the tables, as
 * TypeScript rejects a second property of that name with another type.
 */
declare module '@/kit/pages/address' {
  interface PageTables {
    border: typeof routes
  }
}
