/*
 * Names the pages for calls and dispatching by path, with their titles and screen behaviour, and
 * loads each component by a dynamic import when its page is asked for.
 */
import { defineRoutes } from '@/kit/pages'

const routes = defineRoutes({
  '/pages/common/livePage/index': {
    title: '通话',
    titleBar: false,
    scrollDisabled: true,
    swipeBackDisabled: true,
    page: () => import('./LivePage.vue'),
  },
  '/emergencycommand/index2': {
    title: '指挥调度',
    scrollDisabled: true,
    page: () => import('./command/CommandMap.vue'),
  },
  '/emergencycommand/create-group/create': {
    title: '创建调度工作组',
    page: () => import('./command/CreateDispatchGroup.vue'),
  },
  '/emergencycommand/index': {
    title: '指挥调度',
    titleBar: false,
    scrollDisabled: true,
    keyboardResize: true,
    page: () => import('./command/DispatchGroup.vue'),
  },
  '/emergencycommand/chat/chat': {
    title: '',
    scrollDisabled: true,
    keyboardResize: true,
    page: () => import('./command/DispatchChat.vue'),
  },
})
export default routes

/**
 * Declaration merging adds this table's type to `PageTables`, so a route added above needs no
 * second entry here.
 */
declare module '@/kit/pages/address' {
  interface PageTables {
    calls: typeof routes
  }
}
