import type { Component } from 'vue'
import type { PagePath } from './address'

/** The buttons a title bar knows: earlier records, a new entry, back to the query form, what else can be done. */
export type TitleButton = 'records' | 'add' | 'query' | 'more'

export interface PageRoute {
  title?: string
  /** false: the page draws its own header. */
  titleBar?: false
  titleButton?: TitleButton
  /** Only the page's own scroll areas scroll. */
  scrollDisabled?: true
  /** The soft keyboard shrinks the page instead of pushing it up. */
  keyboardResize?: true
  swipeBackDisabled?: true
  /** Pixels before the end at which the page's reach-bottom hook runs. */
  reachBottomDistance?: number
  /** The user's name and the time lie over the page, so that a photo of the screen tells who took it. */
  watermark?: true
  /** Only the app itself leads here: an address opens the first tab in its place. */
  endsSession?: true
  page: () => Promise<{ default: Component }>
}

/** A room's pages by path. */
export const defineRoutes = <Table extends Record<string, PageRoute>>(routes: Table) => routes

interface PageTable {
  route: (path: string) => PageRoute | undefined
  /** Brings the rows that the app can start without; `route` knows them from then on. */
  others?: () => Promise<unknown>
  tabs: readonly string[]
  /** Who uses the app now: the browser's history shows nobody the pages of another one. */
  user?: () => string
}

let table: PageTable = { route: () => undefined, tabs: [] }

/** The app hands its routes and tabs to the kit before it starts. */
export function usePageTable(given: PageTable) {
  table = given
}

export const routeOf = (path: string) => table.route(path)

/** A page's row, which may have to come first. */
export async function findRoute(path: string) {
  if (!table.route(path)) await table.others?.()
  return table.route(path)
}
/** Fetches a page ahead of its opening. */
export const loadPage = async (path: PagePath) => (await findRoute(path))?.page()
export const currentUser = () => table.user?.() ?? ''
export const tabPaths = () => table.tabs
export const isTab = (path: string) => table.tabs.includes(path)
