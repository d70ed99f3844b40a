import { defineRoutes } from '@/kit/pages'
import { rankingPage } from './rankings/rankings'
import { regionTable } from './tables/tables'

const routes = defineRoutes({
  '/grassrootsGovernance/dataCenter/index': {
    title: '统计分析',
    watermark: true,
    page: () => import('./DataCentre.vue'),
  },
  '/grassrootsGovernance/statistical/disStatistic': {
    title: '矛盾纠纷数据实时统计',
    watermark: true,
    page: () => import('./disputes/DisputesIndex.vue'),
  },
  '/grassrootsGovernance/statistical/disSortStatistic': {
    title: '矛盾纠纷数据实时统计',
    page: rankingPage('mdjfReport', 'mdjfType'),
  },
  '/grassrootsGovernance/statistical/eventStatistic': {
    title: '案事件数据实时统计',
    watermark: true,
    page: () => import('./events/EventReportIndexRef.vue'),
  },
  '/grassrootsGovernance/statistical/eventSortStatistic': {
    title: '案事件数据实时统计',
    page: rankingPage('asjReport', 'asjType'),
  },

  '/OnlyView/orgIndex': { title: '单位建设情况', page: regionTable('orgIndex') },
  '/OnlyView/gridStaticIndex': { title: '网格全貌', page: regionTable('gridStaticIndex') },
  '/OnlyView/gridUserIndex': { title: '网格居民', page: regionTable('gridUserIndex') },
  '/OnlyView/disIndex': { title: '矛盾纠纷', page: regionTable('disIndex') },
  '/OnlyView/evenetReportIndex': { title: '案事件', page: regionTable('evenetReportIndex') },
  '/OnlyView/specialIndex': { title: '帮扶对象', page: regionTable('specialIndex') },
  '/OnlyView/thirdCaseIndex': { title: '三类案件', page: regionTable('thirdCaseIndex') },
})

export default routes

declare module '@/kit/pages/address' {
  interface PageTables {
    statistics: typeof routes
  }
}
