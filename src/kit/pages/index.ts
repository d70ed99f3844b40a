export * from './address'
export * from './page'
export * from './pick'
export { defineRoutes, loadPage, routeOf, usePageTable, type PageRoute, type TitleButton } from './route'
export {
  componentOf,
  goBack,
  livePages,
  openAddress,
  openPage,
  openPages,
  pressBack,
  refuseLink,
  relaunch,
  renewPage,
  replacePage,
  restart,
  resumePages,
  returnTo,
  scene,
  stack,
  startPages,
  switchTab,
  topPage,
  type Entry,
  type Page,
} from './stack'
