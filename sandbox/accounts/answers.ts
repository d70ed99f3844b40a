import { loginDecrypt } from '@/backend/ciphers'
import { imAccountApi } from '@/backend/imAccountApi'
import { borderAuthApi, loginApi, tobaccoAuthApi } from '@/features/accounts/api'
import { systemUserApi } from '@/backend/userApi'
import { profileOf } from '../directory/people'
import { organisations } from '../prefecture/organisations'
import { play, refuse, type Who } from '../machinery/play'
import { identityOf } from '../machinery/session'
import { createToken } from '../machinery/tokens'
import { isSafe, userByAccount, users, type User } from '../prefecture/users'
import { MINUTE, type World } from '../machinery/world'
import { admit, desk, givePass, grant, messagingToken, take, takePass, TOKEN_LIFE } from './desk'
import { demoPages } from './demoPages'
import { noteSignIn } from './signIns'

const tokenFor = (backend: string, world: World, { id: userId }: User) =>
  createToken({ for: backend, userId, end: world.now() + TOKEN_LIFE * 1000 })

const deciphered = (text: string) => loginDecrypt(Buffer.from(text, 'base64').toString())

/** Signs on with a ticket of the worker backend, and tells the user who he is now. */
function signOn({ token }: { token: string }, { world, request }: Who) {
  const user = users(world).get(takePass(world, 'CENTERMATERIALIZATION', token).userId)!
  const expand = identityOf(world, user)
  desk(world).told.set(user.id, JSON.stringify(expand))
  noteSignIn(world, user, request.headers.get('user-agent') ?? '')
  return { access_token: tokenFor('JCZL', world, user), expand }
}

/** Acts in another of the user's posts from now on. */
function act(user: User, orgId: string, roleId?: string) {
  const roleIds = user.posts.find((post) => post.orgId === orgId)?.roleIds ?? refuse('不属于该单位')
  if (roleId && !roleIds.includes(roleId)) refuse('没有该角色')
  user.current = { orgId, roleId: roleId ?? roleIds[0]! }
}

const tobaccoUnit = (world: World, user: User) =>
  user.posts
    .map(({ orgId }) => organisations(world).get(orgId)!)
    .find(({ properties, name }) => properties === 6 && name.includes('烟草'))

/** What somebody may do on the tobacco backend follows from his post in the bureau. */
const tobaccoRoles: Record<string, string> = {
  chengyuandanwei_01: 'general_manager',
  chengyuandanwei_02: 'fen_guan_head',
  chengyuandanwei_03: 'business_user',
}

export default [
  ...demoPages,

  ...play(loginApi, {
    getYzm({ mobile }, { world }) {
      if (!userByAccount(world, mobile)) refuse('该手机号未注册')
      const code = String(crypto.getRandomValues(new Uint32Array(1))[0]! % 1_000_000).padStart(6, '0')
      desk(world).codes.set(mobile, { value: code, end: world.now() + 5 * MINUTE })
      if (!process.env.VITEST) console.log(`短信 ${mobile}：验证码 ${code}，5分钟内有效`)
    },
    verificationLogin({ account, code }, { world }) {
      const user = userByAccount(world, account) ?? refuse('账号不存在')
      const sent = desk(world).codes.get(account)
      if (sent?.value !== code) refuse('验证码错误')
      if (sent.end <= world.now()) refuse('验证码已过期')
      desk(world).codes.delete(account)
      return admit(world, user)
    },
    accountlogin({ account, password, encipher, deptId }, { world }) {
      const sent = encipher ? deciphered(password) : password
      const user = userByAccount(world, (encipher ? deciphered(account) : account) ?? '')
      // Whoever was asked for his organisation has just proved who he is.
      const isChoosing = deptId && user && take(world, desk(world).choosing, user.account)
      if (!user || !(isChoosing || sent === user.password)) refuse('账号或密码错误')
      return admit(world, user, deptId)
    },
    deviceIdLogin({ deviceId }, { world }) {
      const user = users(world).get(desk(world).devices.get(deviceId) ?? '') ?? refuse('本机未绑定账号')
      return user.refused ? admit(world, user) : grant(world, user)
    },
    /** Only the device that was bound last signs its user in. */
    updateDeviceId({ deviceId }, { world, user }) {
      const { devices } = desk(world)
      for (const [known, userId] of devices) if (userId === user.id) devices.delete(known)
      devices.set(deviceId, user.id)
    },
    updateLoginType: () => null,
    getLoginStatus({ systemSign }, { world, user }) {
      if (systemSign === 'TOBACCO_APP' && !tobaccoUnit(world, user)) refuse('没有烟草平台账号')
      return { token: givePass(world, systemSign, user.id) }
    },
    loginJCZLSSO: signOn,
    selectOrgCheck({ token }, { world }) {
      const { userId, orgId } = takePass(world, 'organisation', token)
      act(users(world).get(userId)!, orgId!)
    },
    modifyUserPasswordById({ oldPassword, newPassword, againNewPwd }, { user }) {
      if (oldPassword !== user.password) refuse('旧密码错误')
      if (newPassword !== againNewPwd) refuse('两次新密码不一致')
      if (!isSafe(newPassword)) refuse('新密码应为数字、字母、特殊字符混合组合')
      user.password = newPassword
    },
  }),

  ...play(systemUserApi, {
    checkChangeStatus: (_, { world, user }) =>
      desk(world).told.get(user.id) !== JSON.stringify(identityOf(world, user)),
    getUserInfo: ({ userId, orgId }, { world }) =>
      profileOf(world, users(world).get(userId) ?? refuse('用户不存在'), orgId),
    selectOrgAuthid: ({ orgId }, { world, user }) => givePass(world, 'organisation', user.id, orgId),
    selectRoleChange({ roleId }, { user }) {
      act(user, user.current.orgId, roleId)
      return null
    },
  }),

  ...play(imAccountApi, {
    getIMUserSig: (_, { world, user }) => messagingToken(world, user),
    getIMUserFaceUrl: ({ userID }, { world }) => users(world).get(userID.replace('im-', ''))?.face ?? '',
    setAvatar({ faceURL }, { user }) {
      user.face = faceURL
    },
  }),

  ...play(borderAuthApi, {
    /** A number alone proves nothing, and this authority gets to see no token of the worker backend. */
    getOtpToolCode({ mobile }, { world }) {
      const user = userByAccount(world, mobile)
      if (!user?.borderRoles) refuse('没有强边固防账号')
      if (!user.isSignedIn) refuse('请先登录')
      return { code: givePass(world, 'border', user.id) }
    },
    borderOtplogin({ account, otpCode }, { world }) {
      const user = users(world).get(takePass(world, 'border', otpCode).userId)!
      if (user.account !== account) refuse('验证码错误')
      const { id, name } = user
      return {
        token: tokenFor('QBGF', world, user),
        expiresTime: TOKEN_LIFE,
        expand: { id, name, mobile: account },
      }
    },
    getCurrentUserInfo(_, { org, user }) {
      const { id, name, regionCode, region: regionName } = org
      const roles = (user.borderRoles ?? []).map((code) => ({ code }))
      return { currentOrg: { id, name, regionCode, regionName }, roles }
    },
  }),

  ...play(tobaccoAuthApi, {
    tobaccoSSOlogin({ token }, { world }) {
      const user = users(world).get(takePass(world, 'TOBACCO_APP', token).userId)!
      const currentOrgId = tobaccoUnit(world, user)!.id
      return { token: tokenFor('SYZL', world, user), expand: { id: user.id, currentOrgId } }
    },
    getCurrentUserInfo(_, { world, user }) {
      const unit = tobaccoUnit(world, user)!
      const { roleIds } = user.posts.find(({ orgId }) => orgId === unit.id)!
      return { currentOrg: unit, roleCodeList: roleIds.map((id) => tobaccoRoles[id] ?? id) }
    },
    modifyPassword: () => null,
  }),
]
