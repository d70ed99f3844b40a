import { isTab, usePageTable, type PageRoute } from '@/kit/pages'
import { frame, tabs } from './tabs'

/** Every room's pages, gathered from its `routes.ts`. */
const rooms = import.meta.glob<Record<string, PageRoute>>('../features/*/routes.ts', {
  eager: true,
  import: 'default',
})
const routes = new Map(Object.values(rooms).flatMap((table) => Object.entries(table)))

/** Paths without a page yet, and paths that are none, show a notice. */
const missing: PageRoute = { title: '澄川', page: () => import('./MissingPage.vue') }

usePageTable({
  ...frame,
  route: (path) =>
    routes.get(path) ??
    (isTab(path) ? { ...missing, title: tabs.find((tab) => tab.path === path)!.text } : missing),
})
