/*
 * Maps the addresses of the news pages to their titles and components. Pages of this feature are
 * imported when first opened, while article pages are built here from a source whose `read`
 * fetches the article. Sources differ in where they read from; the pages made from them are
 * shared. The type of the table is also given to the address module, so a new entry is known there
 * without further work.
 */
import { replyOrLast } from '@/backend/replyOrLast'
import { defineRoutes } from '@/kit/pages'
import { articlePage, webArticlePage, type ArticleSource } from '@/ui/articlePages'
import { authorityReleaseApi, helpManualApi, newsApi } from './api'

const title = '新闻资讯'
const manuals: ArticleSource = {
  async read({ id }) {
    // The key holds the id, as in 'manual 7', so that one chapter is not mistaken for another.
    const { data, ...reply } = await replyOrLast(`manual ${id}`, helpManualApi.viewDetail({ id }))
    const { publishOrgName = '', publishTime = '' } = data ?? {}
    // The code and the rest of the reply pass through unchanged, and missing data stays missing
    // instead of becoming an article with an empty heading.
    return {
      ...reply,
      data: data && { ...data, publishTime: `发布单位：${publishOrgName} 发布时间：${publishTime}` },
    }
  },
}
/**
 * One source for two routes: the article itself and the one shown as a web page.
 */
const releases = { read: authorityReleaseApi.viewDetail }

const routes = defineRoutes({
  '/pages/newsCenter/index': { title: '新闻', page: () => import('./NewsTab.vue') },
  '/application/news/newsDetail': {
    title,
    page: articlePage({ read: newsApi.viewDetail, usage: 'application/news/newsDetail' }),
  },
  '/application/news/newsUrlDetail': {
    title,
    titleButton: 'more',
    scrollDisabled: true,
    page: webArticlePage({ read: newsApi.viewDetail, usage: 'application/news/newsUrlDetail' }),
  },
  '/application/news/authorityDetail': { title, page: articlePage(releases) },
  '/application/news/authorityUrlDetail': {
    title,
    titleButton: 'more',
    scrollDisabled: true,
    page: webArticlePage(releases),
  },

  '/pages/workInformation/infoList': {
    title: '工作动态',
    titleButton: 'add',
    page: () => import('./reports/ReportFeed.vue'),
  },
  '/pages/workInformation/viewDetail': {
    title: '工作动态详情',
    page: () => import('./reports/ReportDetail.vue'),
  },
  '/pages/workInformation/addReport': {
    title: '发表工作动态',
    page: () => import('./reports/ReportForm.vue'),
  },
  '/pages/workInformation/addPfcjReport': {
    title: '工作动态',
    // The same form as for a plain report, under another address.
    page: () => import('./reports/ReportForm.vue'),
  },
  '/application/pfqj/workingPerformList': {
    title: '工作动态',
    page: () => import('./reports/RegionFeed.vue'),
  },
  '/application/pfqj/workingPerformDetail': {
    title: '工作动态',
    page: articlePage({ read: newsApi.viewDetail }),
  },

  '/application/assemblyFile/index': { title: '汇编文件', page: () => import('./files/AssemblyFiles.vue') },
  '/application/assemblyFile/fileDetail': {
    title: '汇编文件',
    page: () => import('./files/AssemblyFile.vue'),
  },
  '/grassrootsGovernance/helpCenter/operationManual/index': {
    title: '帮助中心',
    page: () => import('./files/Manuals.vue'),
  },
  '/grassrootsGovernance/helpCenter/operationManual/detail': {
    title: '帮助中心',
    page: articlePage(manuals),
  },
})

declare module '@/kit/pages/address' {
  interface PageTables {
    news: typeof routes
  }
}
export default routes
