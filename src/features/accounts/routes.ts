/*
 * Gives the sign-in page and the user's own settings their addresses and titles. Each component is
 * imported only when its page function is called, and the type merged into PageTables follows the
 * table by itself.
 */
import { defineRoutes } from '@/kit/pages'

const routes = defineRoutes({
  '/pages/login/index': {
    title: '登录',
    titleBar: false,
    endsSession: true,
    page: () => import('./Login.vue'),
  },
  '/pages/my/index2': { title: '设置', titleBar: false, page: () => import('./Settings.vue') },
  '/pages/my/avatar': { title: '设置头像', page: () => import('./Avatar.vue') },
  '/pages/my/changePassword': { title: '修改密码', page: () => import('./ChangePassword.vue') },
  '/pages/my/changeOrg': { title: '切换单位', page: () => import('./ChangeOrg.vue') },
  '/pages/my/changeRole': { title: '切换角色', page: () => import('./ChangeRole.vue') },
})
export default routes

declare module '@/kit/pages/address' {
  interface PageTables {
    accounts: typeof routes
  }
}
