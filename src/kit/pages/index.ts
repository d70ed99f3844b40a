export * from './address'
export * from './page'
export { defineRoutes, isTab, usePageTable, type PageRoute, type TitleButton } from './route'
export {
  back,
  livePages,
  open,
  pressBack,
  relaunch,
  replace,
  stack,
  startPages,
  switchTab,
  topPage,
  type Page,
} from './stack'
