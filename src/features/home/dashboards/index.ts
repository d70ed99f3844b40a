import type { CurrentOrg, OrgLevel } from '@/backend/records'

/** The dashboards; only those the user sees are loaded. */
export const dashboards = {
  state: () => import('./state'),
  city: () => import('./city'),
  town: () => import('./town'),
  village: () => import('./village'),
  grid: () => import('./grid'),
  member: () => import('./member'),
  pfqj: () => import('./pfqj'),
  syzl: () => import('./syzl'),
}
export type DashboardName = keyof typeof dashboards

const ofLevel: Record<OrgLevel, DashboardName> = {
  1: 'state',
  2: 'city',
  3: 'town',
  4: 'village',
  5: 'grid',
  6: 'member',
}

/** Member units with a special task see its dashboard, or both of them, in place of their own. */
export function dashboardsOf(org: CurrentOrg, inWorkGroup: boolean, inTobaccoUnit: boolean): DashboardName[] {
  if (org.properties !== 6 || (!inWorkGroup && !inTobaccoUnit)) return [ofLevel[org.properties]]
  return [...(inWorkGroup ? (['pfqj'] as const) : []), ...(inTobaccoUnit ? (['syzl'] as const) : [])]
}
