/*
 * Maps the paths for people and units, the photo check, the pages about the app and the points to
 * titles and pages. Each component stands behind a function, so its code is loaded when the page
 * is first asked for. The paths begin in three ways, with /user, /watermark or /rivelMall, so a
 * prefix does not tell which feature owns a path.
 */
import { defineRoutes } from '@/kit/pages'

const routes = defineRoutes({
  '/user/userinfo/userinfo': { title: '个人信息', page: () => import('./people/MyInformation.vue') },
  '/user/userinfo/searchUserInfoDetail': {
    title: '用户信息',
    // Opened with `userId` and `orgId` in the address, for instance `?userId=7&orgId=1`.
    page: () => import('./people/UserCard.vue'),
  },
  '/user/userinfo/userinfoDetail': { title: '用户信息', page: () => import('./people/UserByIm.vue') },
  '/user/organization/organization': { title: '单位信息', page: () => import('./people/Unit.vue') },
  '/user/organization/orgUserList': { title: '单位用户管理', page: () => import('./people/UnitUsers.vue') },
  '/user/organization/addOrgUser': { title: '用户添加', page: () => import('./people/AddUser.vue') },
  '/watermark/watermark': { title: '防伪验证', page: () => import('./people/PhotoCheck.vue') },

  '/user/about/index': { title: '关于系统', page: () => import('./about/About.vue') },
  '/user/about/versionHistory': { title: '功能介绍', page: () => import('./about/Versions.vue') },
  '/user/about/versionDetail': { title: '功能介绍', page: () => import('./about/Version.vue') },
  '/user/about/share': { title: '分享', page: () => import('./about/Share.vue') },

  '/user/integral/index': { title: '我的积分', page: () => import('./points/MyPoints.vue') },
  '/user/integral/integralRecord': { title: '积分历史', page: () => import('./points/PointsHistory.vue') },
  '/user/integral/integralShort': { title: '积分排行榜', page: () => import('./points/PointsRanking.vue') },
  '/user/integral/integralRule': { title: '积分规则', page: () => import('./points/PointsRules.vue') },
  '/rivelMall/exchangeHistory/exchangeHistory': {
    title: '兑换历史',
    page: () => import('./points/Exchanges.vue'),
  },
  '/rivelMall/integralExchangeRules/integralExchangeRules': {
    title: '兑换规则',
    page: () => import('./points/ExchangeRules.vue'),
  },
})
export default routes

declare module '@/kit/pages/address' {
  interface PageTables {
    /**
     * Taken from the table itself, so a path that is added above is part of the type without a
     * second edit. The key must not be used by another feature.
     */
    personal: typeof routes
  }
}
