import { computed, shallowReactive } from 'vue'
import type { OrgLevel } from '@/backend/records'
import { storage } from '@/kit/storage'
import { isInOutreachGroup } from '../actingUser'
import type { DashboardOf } from '../dashboard'

const files = {
  state: () => import('./state'),
  city: () => import('./city'),
  town: () => import('./town'),
  village: () => import('./village'),
  grid: () => import('./grid'),
  member: () => import('./member'),
  pfqj: () => import('./pfqj'),
  syzl: () => import('./syzl'),
}
export type DashboardName = keyof typeof files

const ofLevel: Record<OrgLevel, DashboardName> = {
  1: 'state',
  2: 'city',
  3: 'town',
  4: 'village',
  5: 'grid',
  6: 'member',
}

/** The signed-in user's dashboards. A unit with a special task sees that of the task, or of both, in place of its own. */
export const ownDashboards = computed((): DashboardName[] => {
  const level = storage.get('orgJCZL')?.properties
  if (!level) return []
  if (level !== 6) return [ofLevel[level]]
  const special = [isInOutreachGroup.value && 'pfqj', storage.get('userIdSYZL') && 'syzl'] as const
  const found = special.filter((name) => name) as DashboardName[]
  return found.length ? found : ['member']
})

const loaded = shallowReactive(new Map<DashboardName, DashboardOf>())
export const dashboardNamed = (name: DashboardName) => loaded.get(name)
export async function loadDashboard(name: DashboardName) {
  if (!loaded.has(name)) loaded.set(name, (await files[name]()).default)
}
