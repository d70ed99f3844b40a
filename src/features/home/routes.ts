import { defineRoutes } from '@/kit/pages'

export default defineRoutes({
  '/pages/home/index2': { title: '首页', titleBar: false, page: () => import('./HomePage.vue') },
})
