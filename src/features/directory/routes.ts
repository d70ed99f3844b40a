import { defineRoutes } from '@/kit/pages'

// Rows are added well before the user gets to the last one.
const reachBottomDistance = 1000

export default defineRoutes({
  '/grassrootsGovernance/components/organization': {
    title: '选择单位',
    reachBottomDistance,
    page: () => import('./Organization.vue'),
  },
  '/grassrootsGovernance/components/selectUser': {
    title: '选择人员',
    reachBottomDistance,
    page: () => import('./SelectUser.vue'),
  },
  '/grassrootsGovernance/components/radioSelectUser': {
    title: '选择人员',
    reachBottomDistance,
    page: () => import('./RadioSelectUser.vue'),
  },
  '/grassrootsGovernance/components/selectOrg': {
    title: '选择单位',
    reachBottomDistance,
    page: () => import('./SelectOrg.vue'),
  },
})
