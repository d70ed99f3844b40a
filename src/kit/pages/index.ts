export * from './address'
export * from './page'
export * from './pick'
export { defineRoutes, isTab, routeOf, usePageTable, type PageRoute, type TitleButton } from './route'
export {
  goBack,
  livePages,
  openPage,
  openPages,
  pressBack,
  relaunch,
  renewPage,
  reopenPage,
  replacePage,
  restart,
  resumePages,
  scene,
  stack,
  startPages,
  switchTab,
  topPage,
  type Entry,
  type Page,
} from './stack'
