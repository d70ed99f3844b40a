import { defineRoutes } from '@/kit/pages'

export default defineRoutes({
  '/grassrootsGovernance/gridManagement/grid/index': {
    title: '网格管理',
    watermark: true,
    page: () => import('./GridList.vue'),
  },
})
