export * from './address'
export * from './page'
export * from './pick'
export { defineRoutes, isTab, routeOf, usePageTable, type PageRoute, type TitleButton } from './route'
export {
  goBack,
  livePages,
  openPage,
  pressBack,
  relaunch,
  reopenPage,
  replacePage,
  restart,
  scene,
  stack,
  startPages,
  switchTab,
  topPage,
  type Page,
} from './stack'
