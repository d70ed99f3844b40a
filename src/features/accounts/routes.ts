import { defineRoutes } from '@/kit/pages'

export default defineRoutes({
  '/pages/my/changePassword': { title: '修改密码', page: () => import('./ChangePassword.vue') },
})
