/*
 * Maps the addresses of the tobacco pages to their titles and components. Components are given as
 * import functions, so a page's code is loaded when it is needed. Many addresses share one
 * component, which has to tell by the address what to show. The addresses of the forms are also
 * the keys of caseSteps and permitSteps, so they must be changed in both places together.
 */
import { defineRoutes } from '@/kit/pages'
import { articlePage, webArticlePage } from '@/ui/articlePages'
import { newsApi } from '../news/api'

/**
 * One function for the handling lists and for the two lists of late reports.
 */
const cases = () => import('./CaseList.vue')
const oneCase = () => import('./CasePage.vue')
/**
 * Twelve forms share this page and differ in their titles here; their fields and the operation
 * they call are in caseSteps, under the same address. A title needn't equal the button that leads
 * there: "调查" is reached by "填写调查结果".
 */
const step = (title: string) => ({ title, page: () => import('./CaseStepPage.vue') })
const permits = () => import('./permits/PermitList.vue')
const onePermit = () => import('./permits/PermitPage.vue')
/**
 * The same arrangement for the four permit reviews, whose fields and signatures are in
 * permitSteps.
 */
const review = (title: string) => ({ title, page: () => import('./permits/ReviewPage.vue') })
/**
 * Both kinds of article page read through the news feature's operation, not through one of the
 * tobacco backend.
 */
const article = { read: newsApi.viewXYDetail }

/**
 * Kept in a constant so that its type, with the addresses as literal keys, can be used in the
 * declaration below.
 */
const routes = defineRoutes({
  '/application/tobacco/reportComponents/reportModel': {
    title: '涉烟信息填报',
    page: () => import('./ReportPage.vue'),
  },
  '/application/tobacco/reportComponents/viewModel': { title: '详情', page: () => import('./OwnReport.vue') },
  '/application/tobacco/reportComponents/pingjia': { title: '评价', page: () => import('./RateAnswer.vue') },

  '/application/tobacco/handleComponents/handleList': { title: '涉烟治理', page: cases },
  '/application/tobacco/handleComponents/reportList': { title: '填报记录', page: cases },
  '/application/tobacco/handleComponents/historyList': { title: '已处理记录', page: cases },
  '/application/tobacco/handleComponents/dealModel': { title: '涉烟治理', page: oneCase },
  '/application/tobacco/handleComponents/viewDealModel': { title: '详情', page: oneCase },

  '/application/tobacco/dealComponents/fenLiu': step('分流'),
  '/application/tobacco/dealComponents/zhenBie': step('甄别'),
  '/application/tobacco/dealComponents/shenHe': step('审核'),
  '/application/tobacco/dealComponents/huiFu': step('回复'),
  '/application/tobacco/dealComponents/xsjChuHe': step('初核'),
  '/application/tobacco/dealComponents/xsjDiaoCha': step('调查'),
  '/application/tobacco/dealComponents/xsjShenPi': step('审批'),
  '/application/tobacco/dealComponents/xsjHuiFu': step('回复'),
  '/application/tobacco/dealComponents/wfwgChuHe': step('初核'),
  '/application/tobacco/dealComponents/wfwgDiaoCha': step('调查'),
  '/application/tobacco/dealComponents/wfwgShenPi': step('审批'),
  '/application/tobacco/dealComponents/wfwgHuiFu': step('回复'),

  '/application/tobacco/dealComponents/duDao': { title: '督导', page: () => import('./Supervise.vue') },
  '/application/tobacco/supervisoryReview/threeIndex': { title: '三天未受理', page: cases },
  '/application/tobacco/supervisoryReview/sevenIndex': { title: '七天未办结', page: cases },
  '/application/tobacco/supervisoryReview/historyIndex': {
    title: '督导记录',
    page: () => import('./UrgingList.vue'),
  },
  '/application/tobacco/supervisoryReview/dealModel': { title: '督导记录', page: oneCase },
  '/application/tobacco/supervisoryReview/viewModel': { title: '详情', page: oneCase },

  '/application/tobacco/permissonAudit/xuKeShenQing': {
    title: '许可申请',
    page: () => import('./permits/ApplyForPermit.vue'),
  },
  '/application/tobacco/permissonAudit/handleList': { title: '许可申请待办', page: permits },
  '/application/tobacco/permissonAudit/historyList': { title: '已处理记录', page: permits },
  '/application/tobacco/permissonAudit/dealModel': { title: '许可申请审批', page: onePermit },
  '/application/tobacco/permissonAudit/viewModel': { title: '详情', page: onePermit },
  '/application/tobacco/permissonAudit/shiDi': review('实地核查'),
  '/application/tobacco/permissonAudit/zhuanMai': review('专卖部门意见'),
  '/application/tobacco/permissonAudit/faGui': review('法制审核意见'),
  '/application/tobacco/permissonAudit/fuZeRen': review('单位负责人审批'),

  '/application/tobacco/news/zcfg': { title: '政策法规', page: () => import('./NewsList.vue') },
  '/application/tobacco/news/yczx': { title: '烟草资讯', page: () => import('./NewsList.vue') },
  '/application/tobacco/news/newsDetail': { title: '详情', page: articlePage(article) },
  '/application/tobacco/news/newsUrlDetail': {
    title: '详情',
    titleButton: 'more',
    scrollDisabled: true,
    page: webArticlePage(article),
  },
})

/**
 * TypeScript merges this into the PageTables interface of the page kit, which makes the table's
 * type known there. It has no effect at run time; the routes themselves are passed on by the
 * default export.
 */
declare module '@/kit/pages/address' {
  interface PageTables {
    tobacco: typeof routes
  }
}
export default routes
