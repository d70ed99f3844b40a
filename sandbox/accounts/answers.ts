import { loginApi } from '@/features/accounts/api'
import { play, refuse, type Played } from '../play'
import { sessionOf } from '../session'
import { userByAccount, userByRole } from '../users'

/** The session that the app starts with while it has no sign-in page. */
const demoSession: Played = {
  method: 'GET',
  path: '/sandbox/session',
  name: 'demoSession',
  flag: 'publish',
  backend: 'worker',
  answer(request, _, { world }) {
    const account = new URL(request.url).searchParams.get('account')
    const user = account ? userByAccount(world, account) : userByRole(world, 'xiangjizongzhizhongxin_06')
    return user ? sessionOf(world, user) : refuse('账号不存在')
  },
}

export default [
  demoSession,
  ...play(loginApi, {
    modifyUserPasswordById({ oldPassword, newPassword, againNewPwd }, { user }) {
      if (oldPassword !== user.password) refuse('旧密码错误')
      if (newPassword !== againNewPwd) refuse('两次新密码不一致')
      if (!/\d/.test(newPassword) || !/[a-z]/i.test(newPassword) || !/[^\da-z]/i.test(newPassword))
        refuse('新密码应为数字、字母、特殊字符混合组合')
      user.password = newPassword
    },
  }),
]
