/*
 * Maps the addresses of the law-outreach feature to their titles and pages. Page components are
 * loaded through functions that import them on demand, and several addresses share one loader, so
 * such a component has to tell its cases apart by itself. Articles of the publicity columns go
 * another way: one source reads them, and the page makers for plain and for web articles both
 * build on it. The finished table is also made known to the type system.
 */
import { defineRoutes } from '@/kit/pages'
import { articlePage, webArticlePage, type ArticleSource } from '@/ui/articlePages'
import { pfqjApi } from './api'

/**
 * One component shows documents, their managed version and work briefs, so a change to it touches
 * three addresses.
 */
const document = () => import('./documents/DocumentDetail.vue')
const column = () => import('./documents/LawColumn.vue')
const advice = () => import('./advice/AdviceDetail.vue')
const figures = () => import('./figures/OutreachFigures.vue')

const law: ArticleSource = {
  // Brings the stored record into the shape of an article and passes the rest of the reply on as
  // it came, so a refusal still reaches the page.
  async read({ id }) {
    const { data, ...reply } = await pfqjApi.viewPopularizeLawDetail({ id })
    // A refused or vanished article may come without data; the defaults then give empty texts
    // instead of an error on destructuring. They fill in for undefined, not for null.
    const { title = '', content = '', createdDate = '' } = data ?? {}
    return { ...reply, data: { id, title, content, publishTime: `发布时间：${createdDate}` } }
  },
}

const routes = defineRoutes({
  '/application/pfqj/zxwj/zxwjList': {
    title: '专项文件',
    page: () => import('./documents/DocumentList.vue'),
  },
  '/application/pfqj/zxwj/zxwjDetail': { title: '详情', page: document },
  '/application/pfqj/zxwj/zxwjManageList': {
    title: '专项文件管理',
    titleButton: 'add',
    page: () => import('./documents/ManagedList.vue'),
  },
  '/application/pfqj/zxwj/zxwjManageDetail': { title: '专项文件管理', page: document },
  '/application/pfqj/zxwj/addZxwj': { title: '录入', page: () => import('./documents/DocumentForm.vue') },
  '/application/pfqj/workBriefList': { title: '各地简报', page: () => import('./documents/BriefList.vue') },
  '/application/pfqj/workBrieDetail': { title: '简报详情', page: document },

  '/application/legalServices/lawPublicity/lawColumnKdsList': { title: '案例库', page: column },
  '/application/legalServices/lawPublicity/lawColumnZykList': { title: '法律资源库', page: column },
  '/application/legalServices/lawPublicity/lawColumnList': { title: '简报动态、宣传视频库', page: column },
  '/application/legalServices/lawPublicity/lawColumnDetail': {
    title: '普法强基补短板',
    page: articlePage(law),
  },
  '/application/legalServices/lawPublicity/lawColumnUrlDetail': {
    title: '普法强基补短板',
    titleButton: 'more',
    scrollDisabled: true,
    page: webArticlePage(law),
  },

  '/application/pfqj/zxwtlz/flowList': {
    title: '群众诉求研判',
    page: () => import('./advice/AppealList.vue'),
  },
  '/application/pfqj/zxwtlz/viewDetail': { title: '群众诉求研判', page: advice },
  '/application/pfqj/flzx/consulList': {
    title: '法律服务咨询',
    page: () => import('./advice/ConsultationList.vue'),
  },
  '/application/pfqj/flzx/viewDetail': { title: '法律服务咨询', page: advice },

  '/application/pfqj/sjtjfx/index': { title: '数据统计分析', watermark: true, page: figures },
  '/application/pfqj/sjtjfx/gzdt': { title: '工作动态统计', page: figures },
  '/application/pfqj/sjtjfx/zxwj': { title: '专项文件统计', page: figures },
  '/application/pfqj/sjtjfx/pfdw': { title: '普法队伍', page: figures },
})
export default routes

/**
 * Merges the addresses above into the shared PageTables interface under this feature's key. Being
 * taken from `typeof routes`, the entry follows each change of the table by itself.
 */
declare module '@/kit/pages/address' {
  interface PageTables {
    'law-outreach': typeof routes
  }
}
