import { usePageTable, type PageRoute } from '@/kit/pages'
import { frame } from './tabs'
import './typing'
// Whoever reads a record once more is asked about his words as he leaves it, also where the app was closed meanwhile.
import '@/ui/leaving'

/** Every room's pages, gathered from its `routes.ts`. */
const rooms = import.meta.glob<Record<string, PageRoute>>('../features/*/routes.ts', {
  eager: true,
  import: 'default',
})
const routes = new Map(Object.values(rooms).flatMap((table) => Object.entries(table)))

/** Shown for a path that no page has. */
const missing: PageRoute = { title: '澄川', page: () => import('./MissingPage.vue') }

usePageTable({ ...frame, route: (path) => routes.get(path) ?? missing })
