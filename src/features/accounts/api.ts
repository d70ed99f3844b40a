import { defineApi, get, post, put } from '@/backend/api'
import type { LoginType } from '@/backend/session'
import type { BorderGrant, BorderUser, GovernanceGrant, TobaccoUser, TokenGrant } from './records'

type Params = Record<string, string | number | undefined>

/** Sign-in calls bring the authorisation of one of the app's clients. */
const workerSignIn = { flag: 'login', client: 'wechat-worker', form: true } as const
const governanceSignOn = { flag: 'login', backend: 'JCZL', client: 'andriod', form: true } as const
const borderSignOn = { flag: 'login', backend: 'QBGF', client: 'desktop' } as const
const tobaccoSignOn = { flag: 'login', backend: 'SYZL', client: 'desktop', form: true } as const

/** Sign-in, single sign-on and the sign-ins on other screens that the app confirms. */
export const loginApi = defineApi('worker', {
  getYzm: get<{ mobile: string }>('/worker-auth/api/verification-code/v1/create-code/:mobile', {
    flag: 'publish',
    query: ['mobile'],
  }),
  verificationLogin: post<{ account: string; deviceId: string; password: string; code: string }, TokenGrant>(
    '/worker-auth/api/desktop/v1/auth/verification-code',
    { ...workerSignIn, state: false },
  ),
  /** The second sign-in of an account with several organisations names one of them. */
  accountlogin: post<
    { account: string; password: string; encipher: 'YES'; deviceId?: string; deptId?: string },
    TokenGrant
  >('/worker-auth/api/desktop/v1/auth/account', workerSignIn),
  deviceIdLogin: post<{ deviceId: string }, TokenGrant>(
    '/worker-auth/api/desktop/v1/auth/device',
    workerSignIn,
  ),
  updateDeviceId: post<{ deviceId: string; userId: string }>(
    '/worker-auth/api/user-device/v1/device/update-device-id',
  ),
  getLoginTypeByDeviceId: get<{ deviceId: string }, { type: LoginType } | null>(
    '/worker-auth/api/app-auth-type/v1/type/get-by-device-id/:deviceId',
  ),
  updateLoginType: post<{ deviceId: string; mobile: string; type: LoginType; userId: string }>(
    '/worker-auth/api/app-auth-type/v1/type/update-type',
    { state: true },
  ),
  /** A ticket that signs on to another system, once. */
  getLoginStatus: get<{ systemSign: 'CENTERMATERIALIZATION' | 'TOBACCO_APP' }, { token?: string } | null>(
    '/worker-auth/api/sso/v1/create-auth/:systemSign',
  ),
  loginJCZLSSO: post<{ token: string }, GovernanceGrant>('/auth/sso', governanceSignOn),
  loginJCZLSSOAndRefresh: post<{ token: string; refresh: 'YES' }, GovernanceGrant>(
    '/auth/sso',
    governanceSignOn,
  ),
  /** Takes the token of `selectOrgAuthid`; the next sign-on answers for the new organisation. */
  selectOrgCheck: post<{ token: string }>('/auth/select_org', governanceSignOn),
  modifyUserPasswordById: post<{ oldPassword: string; newPassword: string; againNewPwd: string }>(
    '/back-stage-server/api/account/v1/change-password',
  ),
  /** Confirms the sign-in that waits on the screen whose code was scanned. */
  confirmLogin: put<{ code: string }>('/worker-auth/api/account/v1/scan-qr-code-login/confirm-login/:code'),
  confirmLoginJczl: post<{ uuid: string }>('/scan-qr-code-login/confirm-login/:uuid', { flag: 'loginJCZL' }),

  userBind: post<Params>('/account/bind-user', { flag: 'publish' }),
  userOpenIdLogin: post<{ openId: string }>('/auth/openid', workerSignIn),
  getUserBindType: get<{ id: string }>('/account/bind-type/:id', { flag: 'publish' }),
  getToken: post<Params>('/api/login/enterprise-wechat/code', {
    flag: 'login',
    client: 'gate-guest',
    form: true,
  }),
  getTokenByDeviceId: get<{ id: string }>('/worker-auth/api/user-device/v1/device/get-by-device-id/:id'),
  oauthLogin: post<Params>('/worker-auth/api/desktop/v1/auth/wechat', workerSignIn),
  getWechatOpenId: get<{ code: string }>('/worker-auth/api/wechat/v1/code2session/:code', {
    flag: 'publish',
  }),
  bindAccount: get<{ mobile: string; openid: string }>(
    '/worker-auth/api/wechat/v1/bind-account/:mobile/:openid',
    { flag: 'publish' },
  ),
  saveMediateAdvisory: post<Params>('/worker-auth/api/wechat/v1/user-info', { flag: 'publish' }),
  getOrganizationInfoById: get<{ id: string }>('/back-stage-server/api/organization/v1/:id'),
  getUserInfoById: get<{ id: string }>('/back-stage-server/api/account/v1/:id'),
  modifyUserInfoById: post<Params & { id: string }>('/back-stage-server/api/account/v1/:id'),
  getOurOrgUserList: get<Params>('/back-stage-server/api/account/v1/config/user'),
  getOurUserRoleList: get<Params>('/back-stage-server/api/account/v1/config/user/roles'),
  addUserWechatInfo: post<Params>('/back-stage-server/api/user-wechat-info/v1'),
  viewWechatUserInfo: get<{ residentId: string; openId: string }>(
    '/masses-auth/api/v1/qr-code/user-info/:residentId/:openId',
  ),
})

/** Sign-ins to the points mall on another screen. */
export const mallQrLoginApi = defineApi('MallLoginApi', {
  markLoginQrcode: get<{ uuid: string }>('/qr-code/scanned/:uuid'),
  confirmLogin: post<{ uuid: string; rvUserId: string }>('/qr-code/confirmLogin/:uuid'),
  cancelLogin: get<{ uuid: string }>('/qr-code/cancel/:uuid'),
})

/** The border-defence backend keeps accounts of its own. */
export const borderAuthApi = defineApi('loginQBGF', {
  getOtpToolCode: post<{ mobile: string }, { code: string }>('/sys/platform/otp-tool/code', borderSignOn),
  borderOtplogin: post<{ account: string; otpCode: string }, BorderGrant>('/auth/otp/login', {
    ...borderSignOn,
    form: true,
  }),
  getCurrentUserInfo: get<void, BorderUser>('/sys/platform/sys-user/current-user'),

  borderAccountlogin: post<Params>('/auth/pc/account', { ...borderSignOn, form: true }),
  selectOrgAuthid: get<{ userId: string; orgId: string }>('/system/select-org/authid/:userId/:orgId'),
  getUserInfo: get<{ userId: string }>('/system/user/config/user/:userId'),
})

/** The tobacco backend keeps accounts of its own. */
export const tobaccoAuthApi = defineApi('loginSYZL', {
  tobaccoSSOlogin: post<{ token: string }, { token: string; expand: { id: string; currentOrgId: string } }>(
    '/auth/sso/login',
    tobaccoSignOn,
  ),
  getCurrentUserInfo: get<void, TobaccoUser>('/sys/platform/sys-user/current-user'),
  modifyPassword: post<{ userId: string; newPwd: string; newPwdconfirm: string; okdPwd: string }>(
    '/sys/platform/sys-user/change-password',
  ),

  tobaccoAccountLogin: post<{ token: string }>('/auth/sso/login', tobaccoSignOn),
  getUserInfo: get<{ userId: string }>('/sys/platform/sys-user/view/:userId'),
})
