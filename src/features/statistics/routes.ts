/*
 * Maps the paths of the statistics pages to their titles and to loaders that import a page when
 * they are called. Pages with a component of their own are imported directly; three factories, for
 * rankings, groups of people and tables by region, wrap one shared page in a small component that
 * fixes which data it shows. The names these factories take are typed by the modules of the shared
 * pages, so a misspelt ranking, analysis or table does not compile. The type of the finished table
 * is also merged into the address module of the page kit.
 */
import { defineComponent, h } from 'vue'
import { defineRoutes } from '@/kit/pages'
import type { AnalysisName, Query } from './analyses/analyses'
import type { RankingName } from './rankings/rankings'
import type { TableName } from './tables/tables'

/** Pages that many routes share: some rankings, people in groups, a table by region. */
const rankingPage =
  (...names: [RankingName, ...RankingName[]]) =>
  async () => {
    // Importing inside the loader keeps the shared page out of this module's own imports. Of the
    // rankings, analyses and tables only types are imported at the top, and those leave nothing
    // behind at run time.
    const { default: RankingPage } = await import('./rankings/RankingPage.vue')
    const page = defineComponent({
      props: { regionCode: String, showType: String, statisticType: String },
      // The props are spread inside the render function and not in setup, where they would be read
      // once: read here they are tracked, so another `regionCode` renders the ranking again.
      setup: (query) => () => h(RankingPage, { ...query, names }),
    })
    // The same shape as an imported module, with the component under `default`, so that `page` can
    // be given either this or a plain `import()`.
    return { default: page }
  }
const analysisPage = (of: AnalysisName) => async () => {
  const { default: AnalysisPage } = await import('./analyses/AnalysisPage.vue')
  // A condition must be declared here to reach `query`; Vue puts what is not declared into
  // `attrs`. A new condition in an address therefore needs its name in this list too.
  const page = defineComponent({
    props: {
      regionCode: String,
      happenRegionCode: String,
      caseTypeId: String,
      helpLevel: String,
      happenTimeS: String,
      happenTimeE: String,
      createTimeS: String,
      createTimeE: String,
    },
    // The props go down as one object, and a condition that was not given is undefined in it. The
    // cast only persuades TypeScript; nothing checks the values at run time.
    setup: (query) => () => h(AnalysisPage, { of, query: query as Query }),
  })
  return { default: page }
}
const regionTable = (name: TableName) => async () => {
  const { default: TablePage } = await import('./tables/TablePage.vue')
  // `defineComponent` takes a bare function as setup: the outer arrow runs once for each instance,
  // the inner one at each rendering. No props are declared, as the route alone decides on the
  // table.
  return { default: defineComponent(() => () => h(TablePage, { name })) }
}

/**
 * Titles are not unique: a subject and its ranking can share one, as `disStatistic` and
 * `disSortStatistic` do, so only the path tells them apart. The entries made by the three
 * factories go without `watermark`.
 */
const routes = defineRoutes({
  '/grassrootsGovernance/dataCenter/index': {
    title: '统计分析',
    watermark: true,
    page: () => import('./DataCentre.vue'),
  },
  '/grassrootsGovernance/dataCenter/userLogin/index': {
    title: '机构用户使用情况',
    watermark: true,
    page: () => import('./usage/UserLogin.vue'),
  },
  '/grassrootsGovernance/statistical/index': {
    title: '数据全貌',
    watermark: true,
    page: () => import('./DataLandscape.vue'),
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

  '/grassrootsGovernance/statistical/thirdCaseStatistic': {
    title: '三类案件数据实时统计',
    watermark: true,
    page: () => import('./cases/CaseInfIndex.vue'),
  },
  '/grassrootsGovernance/statistical/thirdCaseXZStatistic': {
    title: '三类案件发案绝对值',
    page: () => import('./cases/TownshipCases.vue'),
  },
  '/grassrootsGovernance/statistical/thirdCasePCSStatistic': {
    title: '派出所三类案件录入情况',
    page: () => import('./cases/StationCases.vue'),
  },
  '/grassrootsGovernance/statistical/thirdCasePersonStatistic': {
    title: '人员分析',
    page: analysisPage('caseParties'),
  },

  '/grassrootsGovernance/statistical/needHelpPersonStatistic': {
    title: '帮扶对象数据实时统计',
    watermark: true,
    page: () => import('./persons/NeedHelpPersonStatistic.vue'),
  },
  '/grassrootsGovernance/statistical/needHelpPersonXZStatistic': {
    title: '帮扶对象数据实时统计',
    page: rankingPage('bfryrjbl', 'bfryjdz'),
  },
  '/grassrootsGovernance/statistical/needHelpPersonFenXi': {
    title: '人员分析',
    page: analysisPage('helped'),
  },

  '/grassrootsGovernance/statistical/gridStatistic': {
    title: '网格全貌',
    watermark: true,
    page: () => import('./grids/GridStatistic.vue'),
  },
  '/grassrootsGovernance/statistical/gridXZShortStatistic': {
    title: '网格数据实时统计',
    page: rankingPage('wgsxz', 'wgjmsxz'),
  },
  '/grassrootsGovernance/statistical/gridCSQShortStatistic': {
    title: '网格数据实时统计',
    page: rankingPage('wgscsq', 'wgjmscsq'),
  },
  '/grassrootsGovernance/statistical/gridMemberPersonFenXi': {
    title: '网格员分析',
    page: analysisPage('gridMembers'),
  },
  '/grassrootsGovernance/statistical/gridRegistPersonFenXi': {
    title: '网格居民分析',
    page: analysisPage('gridResidents'),
  },
  '/grassrootsGovernance/statistical/gridRenovate': {
    title: '网格整治统计',
    watermark: true,
    page: () => import('./grids/GridRenovate.vue'),
  },
  '/grassrootsGovernance/statistical/gridTownRankList': {
    title: '重点及关注网格乡镇排名',
    page: rankingPage('wgzdgz'),
  },

  '/grassrootsGovernance/statistical/workReportStatistic': {
    title: '工作动态数据实时统计',
    watermark: true,
    page: () => import('./WorkReportStatistic.vue'),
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

/**
 * This merges with the interface in the address module and exists for the compiler only. Through
 * `typeof` it follows the table above, so a path added or renamed there needs no second edit here.
 */
declare module '@/kit/pages/address' {
  interface PageTables {
    statistics: typeof routes
  }
}
