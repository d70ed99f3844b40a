import { computed, shallowReactive } from 'vue'
import { me } from '@/backend/me'
import { storage } from '@/kit/storage'
import type { DashboardOf } from '../dashboard'

const files = {
  prefecture: () => import('./prefecture'),
  county: () => import('./county'),
  township: () => import('./township'),
  village: () => import('./village'),
  grid: () => import('./grid'),
  unit: () => import('./unit'),
  pfqj: () => import('./pfqj'),
  syzl: () => import('./syzl'),
}
export type DashboardName = keyof typeof files

/** The staff of a tobacco bureau counts as known to its backend until that has answered. */
function isTobaccoUser() {
  const id = storage.get('userIdSYZL')
  return id === undefined ? me.isInTobaccoBureau : Boolean(id)
}

/** The signed-in user's dashboards. A unit with a special task sees that of the task, or of both, in place of its own. */
export const ownDashboards = computed((): DashboardName[] => {
  const { level } = me
  if (!level) return []
  if (level !== 'unit') return [level]
  const special = [me.isInOutreachGroup && 'pfqj', isTobaccoUser() && 'syzl'] as const
  const found = special.filter((name) => name) as DashboardName[]
  return found.length ? found : ['unit']
})

const loaded = shallowReactive(new Map<DashboardName, DashboardOf>())
export const dashboardNamed = (name: DashboardName) => loaded.get(name)
export async function loadDashboard(name: DashboardName) {
  if (!loaded.has(name)) loaded.set(name, (await files[name]()).default)
}
