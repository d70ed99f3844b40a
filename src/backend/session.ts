import { uuid } from '@/kit/device'
import { storage } from '@/kit/storage'
import type { CurrentOrg, JCUserInfo, UserRole } from './records'

/** How the user signs in on this phone, which also decides how long he stays signed in. */
export type LoginType = 'SMS' | 'PASSWORD' | 'FORCE' | 'NEVER'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** The worker backend's token, and the moment it stops being trusted. */
    token: string
    tokenexp: number
    /** The last sign-in by code or password. */
    signInTime: number
    loginType: LoginType
    /** The phone, as the worker backend knows it; outlives every session. */
    deviceId: string
    /** The signed-in mobile number. */
    account: string
    userid: string
    username: string
    avatarUrl: string
    /** Organisation, region and roles on the worker backend; "legal-advice" marks a lawyer. */
    organizationId: string
    organizationName: string
    regionCode: string
    roles: { id: string }[]
    tokenJCZL: string
    JCUserInfo: JCUserInfo
    /** The current organisation, the user's roles in it, and all his organisations. */
    orgJCZL: CurrentOrg
    orgJCZLRoles: UserRole[]
    orgJCZLSet: CurrentOrg[]
    JCZLBusinessRoleId: string
    JCZLBusinessRoleName: string
    statisRegion: string
    statisRegionCode: string
    tokenSYZL: string | null
    userIdSYZL: string | null
    orgIdSYZL: string | null
    /** The account on the border-defence backend; empty for users without one. */
    tokenQBGF: string
    qbgfUesrId: string
    qbgfUserName: string
    qbgfUserMobile: string
    qbgfOrgId: string
    qbgfOrgName: string
    qbgfRegionCode: string
    qbgfRegionName: string
    qbgfRoles: { code: string }[]
    /** The stored messaging session. */
    IMToken: string
    IMUserID: string
    tencent_im_id: string
    /** The information-security reminder has been shown today. */
    izTip: boolean
    /** Ends the addresses of stored files: see `addressEnd`. */
    fileSession: string
  }
}

const MONTH = 30 * 86_400_000

/** The token that the session stands on; whoever has never been a worker has nothing but the border defence. */
const ownRenewal = () => (storage.get('qbgfUesrId') && !storage.get('userid') ? 'border' : 'worker')

/** Until when a token that ran out may be replaced without the user, as he chose. */
function renewableUntil() {
  // Nobody asks the staff of the border defence how they sign in: they stay as long as most others.
  if (ownRenewal() === 'border') return storage.get('tokenQBGF') ? storage.get('tokenexp')! + MONTH : 0
  if (!storage.get('token') || !storage.get('deviceId')) return 0
  switch (storage.get('loginType')) {
    case 'NEVER':
      return Infinity
    case 'FORCE':
      return (storage.get('signInTime') ?? 0) + MONTH
    case 'SMS':
    case 'PASSWORD':
      // Whoever uses the app renews its token, so the last one tells when that was.
      return storage.get('tokenexp')! + MONTH
    default:
      return 0
  }
}

/**
 * Tells at once whether the session has ended, and drops its tokens when it has.
 * The caller then leads to the sign-in page.
 */
export function isLoginExpired() {
  const end = storage.get('tokenexp')
  if (end && Date.now() <= Math.max(end, renewableUntil())) return false
  storage.remove('token', 'IMToken', 'IMUserID')
  return true
}

/** Gets new tokens. The governance backend's follows from the worker's, by calls that carry no other. */
interface Renewals {
  worker: () => Promise<unknown>
  governance: () => Promise<unknown>
  /** Signs the user on to the border defence again. */
  border: () => Promise<unknown>
  /** Signs the staff of tobacco units on to their backend. */
  tobacco: () => Promise<unknown>
  /** The session is over: leads to the sign-in page. */
  ended: () => unknown
  /** Messaging has lost it, for instance to another device. */
  lost: (reason: string) => unknown
}
export type Renewal = 'worker' | 'governance' | 'border' | 'tobacco'
let renewals: Renewals | undefined
/** Those under way in this session: whoever signs in after it waits for none of them. */
let running: Partial<Record<Renewal, Promise<unknown>>> = {}

/** The room that signs users in also renews their tokens. */
export const renewTokensBy = (given: Renewals | undefined) => void (renewals = given)

/** Tells why the session can't go on, and asks to sign in again. */
export const loseSession = (reason: string) => renewals?.lost(reason)

/** Gets a token for which the requests that need it wait, and no others. */
export function renew(name: Renewal) {
  const own = running
  return (own[name] ??= renewals?.[name]().finally(() => delete own[name]))
}

/** Whether the session goes on; if not, the user sees the sign-in page. */
function goesOn() {
  const isOver = Boolean(storage.get('tokenexp')) && isLoginExpired()
  if (isOver) renewals?.ended()
  return !isOver
}

/** What a request has to wait for: the renewal of its token, when that ran out while the session goes on. */
export function tokenRenewal(name: Renewal) {
  const end = storage.get('tokenexp')
  const now = Date.now()
  const first = ownRenewal()
  const own = running
  if (renewals && end && now > end && now <= renewableUntil() && !own[first]) {
    const renewed = (own[first] = renewals[first]().finally(() => {
      delete own[first]
      goesOn()
    }))
    renewed.catch(() => undefined)
    if (first === 'worker') {
      own.governance ??= renewed.then(renewals.governance).finally(() => delete own.governance)
      own.governance.catch(() => undefined)
    }
  }
  return own[name]
}

/**
 * A backend refuses the token that it gave before its time. Answers whether there will be a new one. The other tokens
 * follow from the worker's, so that only its refusal can end the session.
 */
export function tokenRefused(name: Renewal) {
  if (name !== 'worker' && renewals && storage.get('token')) {
    void renew(name)
    return true
  }
  if (!storage.get('token') && name !== 'border') return false
  storage.set('tokenexp', Date.now() - 1)
  return goesOn()
}

/** Users of the border defence have an account of their own there; everybody else only reads along. */
export const isBorderUser = () => Boolean(storage.get('qbgfUesrId'))

/** Who acts, and in which post: what he sees and counts belongs to it. */
export const currentPost = () => {
  const org = storage.get('orgJCZL')
  return org && [storage.get('account'), org.id, storage.get('JCZLBusinessRoleId')].join(' ')
}

/**
 * Browsers keep stored files by their address. With this at its end nobody who uses the phone later finds them, and each
 * asks the backend himself.
 */
export function addressEnd() {
  if (!storage.get('fileSession')) storage.set('fileSession', uuid())
  return `?session=${storage.get('fileSession')}`
}

/** Removes the session when a user signs out or a sign-in fails; names and caches stay. */
export async function clearStorage() {
  running = {}
  storage.remove('token', 'tokenJCZL', 'tencent_im_id', 'tokenexp', 'IMToken', 'izTip', 'tokenSYZL')
  storage.remove('fileSession')
  storage.clear((key) => !/^(tokenQBGF|qbgf|border)/.test(key))
}
