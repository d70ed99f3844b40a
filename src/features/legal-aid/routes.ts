/*
 * Ties each page address of legal aid to a title and to a loader for its component, for those who
 * ask and for the lawyers who answer. The loaders are functions around dynamic imports, so a
 * page's code is fetched when its loader is called and not when this table is read.
 */
import { defineRoutes } from '@/kit/pages'

/**
 * Two addresses share each of these loaders: the plain one and its NoOrg twin open the same
 * component, so a change to it shows at both.
 */
const ask = () => import('./Ask.vue')
const question = () => import('./LawyerQuestion.vue')

const routes = defineRoutes({
  '/application/legalServices/serviceStation/stationList': {
    title: '社区法律服务站',
    page: () => import('./StationList.vue'),
  },
  '/application/legalServices/serviceStation/stationDetail': {
    title: '社区法律服务站',
    page: () => import('./StationDetail.vue'),
  },
  '/application/legalServices/serviceStation/lawyerDetail': {
    title: '律师简介',
    page: () => import('./LawyerDetail.vue'),
  },
  '/application/legalServices/consultation/consulting': { title: '法律咨询', page: ask },
  '/application/legalServices/consultation/consultingNoOrg': { title: '法律咨询', page: ask },
  '/application/legalServices/consultation/consulRecords': {
    title: '我的咨询',
    page: () => import('./MyQuestions.vue'),
  },
  '/application/legalServices/consultation/consulDetail': {
    title: '咨询详情',
    page: () => import('./MyQuestion.vue'),
  },

  '/application/legalServices/lawyer/index': {
    title: '法律服务',
    titleBar: false,
    page: () => import('./LawyerHome.vue'),
  },
  '/application/legalServices/lawyer/consulList': {
    title: '咨询记录',
    page: () => import('./LawyerQuestions.vue'),
  },
  '/application/legalServices/lawyer/viewDetail': { title: '咨询详情', page: question },
  '/application/legalServices/lawyer/viewDetailNoOrg': { title: '咨询详情', page: question },
  '/application/legalServices/lawyer/information': {
    title: '个人信息',
    page: () => import('./LawyerInformation.vue'),
  },
  '/application/legalServices/lawyer/integral': {
    title: '积分管理',
    page: () => import('./LawyerPoints.vue'),
  },
})
export default routes

/**
 * Declaration merging adds this table's type to the page kit. Since it is taken from `routes`, an
 * address added above needs no second entry here.
 */
declare module '@/kit/pages/address' {
  interface PageTables {
    'legal-aid': typeof routes
  }
}
