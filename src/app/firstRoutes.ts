import { usePageTable, type PageRoute } from '@/kit/pages'
import { frame } from './tabs'

/**
 * A start leads to the home tab or to the sign-in. The tables of all other rooms follow once that stands, or when one
 * of their pages opens.
 */
const rooms = import.meta.glob<Record<string, PageRoute>>('../features/{home,accounts}/routes.ts', {
  eager: true,
  import: 'default',
})
const routes = new Map(Object.values(rooms).flatMap((table) => Object.entries(table)))

usePageTable({ ...frame, route: (path) => routes.get(path), others: () => import('./routes') })
