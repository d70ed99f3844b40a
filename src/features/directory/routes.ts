/*
 * Lists the pages for picking, maps, documents and web links, with the way each behaves. A
 * component is loaded by its `import` only when its page is called for.
 */
import { defineRoutes } from '@/kit/pages'

// Rows are added well before the user gets to the last one.
const reachBottomDistance = 1000

/**
 * The map pages switch off scrolling and the swipe back, which would compete with dragging the
 * map. The web page has no title here, as it shows the host of its address.
 */
const routes = defineRoutes({
  '/grassrootsGovernance/components/organization': {
    title: '选择单位',
    reachBottomDistance,
    page: () => import('./Organization.vue'),
  },
  '/grassrootsGovernance/components/selectUser': {
    title: '选择人员',
    reachBottomDistance,
    page: () => import('./SelectUser.vue'),
  },
  '/grassrootsGovernance/components/radioSelectUser': {
    title: '选择人员',
    reachBottomDistance,
    page: () => import('./RadioSelectUser.vue'),
  },
  '/grassrootsGovernance/components/selectOrg': {
    title: '选择单位',
    reachBottomDistance,
    page: () => import('./SelectOrg.vue'),
  },

  '/map/xmap': {
    title: '选择地址',
    scrollDisabled: true,
    swipeBackDisabled: true,
    page: () => import('./MapPicker.vue'),
  },
  '/pages/common/map': {
    title: '位置信息',
    scrollDisabled: true,
    swipeBackDisabled: true,
    page: () => import('./PlaceMap.vue'),
  },
  '/pages/common/plugin_android_reader': {
    title: '文档预览',
    titleButton: 'more',
    scrollDisabled: true,
    page: () => import('./DocumentReader.vue'),
  },
  '/pages/common/webviewWrapper/index': {
    title: '',
    titleButton: 'more',
    scrollDisabled: true,
    page: () => import('./WebPage.vue'),
  },
})
export default routes

/**
 * `typeof routes` follows the table, so a new address is typed without a second list.
 */
declare module '@/kit/pages/address' {
  interface PageTables {
    directory: typeof routes
  }
}
