import type { CurrentOrg, JCUserInfo } from '@/backend/records'
import type { ReplyEnvelope } from '@/backend/envelope'
import { me } from '@/backend/me'
import { currentPost, renew } from '@/backend/session'
import { systemUserApi } from '@/backend/userApi'
import { storage } from '@/kit/storage'
import { loginApi, tobaccoAuthApi } from './api'
import type { GovernanceGrant } from './records'
import { answered } from './workerSession'

/** A ticket of the worker backend, which signs on to another system once. */
export async function ticketFor(systemSign: 'CENTERMATERIALIZATION' | 'TOBACCO_APP') {
  const { data } = await answered(loginApi.getLoginStatus({ systemSign }))
  return data?.token
}

/** Messaging is large and comes after the first screen, unless the user has signed out by then. */
async function enterMessaging(userID: string) {
  const { signInMessaging } = await import('@/features/messaging')
  if (storage.get('tencent_im_id') === userID) await signInMessaging(userID)
}

/** What belongs to the phone or to the user himself, and not to the post in which he acts. */
const personal =
  /^(token(exp|QBGF)?|signInTime|loginType|account|user(id|name)|avatarUrl|organization\w+|regionCode|roles|orgJCZLSet|qbgf\w+|borderRegionTreeList|IM\w+|BusinessToken|unreadMessage|workRecordReporterDate|RootFontSize|onlineState|izTip|izSign|today|showListOverlay|clockAhead|shareFile|totalPoints|mallUser\w+|written|device\w+|installationId)$|_/

const postOf = ({ org, lastLoginRoles }: JCUserInfo) => `${org.id} ${lastLoginRoles?.roleId}`

let [lastAsked, lastAnswered] = [0, 0]

/**
 * Signs on to the governance backend and stores who the user is there. Of several sign-ons under way
 * none undoes a later one, and none counts once the user has signed out.
 */
export async function signOnGovernance(send: () => Promise<ReplyEnvelope<GovernanceGrant>>) {
  const turn = ++lastAsked
  const { data } = await send()
  const known = storage.get('JCUserInfo')
  if (!data || !storage.get('token')) return undefined
  if (turn < lastAnswered) return known
  lastAnswered = turn
  const { access_token, expand: user } = data
  if (known && postOf(known) !== postOf(user)) storage.clear((key) => personal.test(key))
  storage.set('tokenJCZL', access_token)
  storage.set('tencent_im_id', user.tencent_im_id)
  if (!storage.get('IMToken')) void enterMessaging(user.tencent_im_id).catch(console.warn)
  storage.set('JCUserInfo', user)
  storage.set('orgJCZL', user.org)
  storage.set('orgJCZLRoles', user.roles)
  storage.set('JCZLBusinessRoleName', user.lastLoginRoles?.roleName ?? '')
  storage.set('JCZLBusinessRoleId', user.lastLoginRoles?.roleId ?? '')
  storage.set('statisRegion', user.org.region)
  storage.set('statisRegionCode', user.org.regionCode)
  // Nobody else waits for tobacco's backend, and its own pages do only where they have no token yet.
  void (storage.get('tokenSYZL') ? signOnTobacco() : renew('tobacco'))
  return user
}

/**
 * Renews the session of the governance backend, so that a new organisation or role takes effect.
 * Answers the user, or nothing when it failed: then the stored session stays as it was.
 */
export async function handleLoginJCZL(): Promise<JCUserInfo | undefined> {
  try {
    const token = await ticketFor('CENTERMATERIALIZATION')
    if (!token) return undefined
    return await signOnGovernance(() => loginApi.loginJCZLSSOAndRefresh({ token, refresh: 'YES' }))
  } catch {
    return undefined
  }
}

/** The organisations the user may act in; those known before when they can't be read. */
export async function fetchOrgSet(): Promise<CurrentOrg[]> {
  const userId = storage.get('JCUserInfo')?.id ?? ''
  const orgId = storage.get('orgJCZL')?.id ?? ''
  const reply = await systemUserApi.getUserInfo({ userId, orgId }).catch(() => undefined)
  if (reply?.code !== 0 || !reply.data?.orgSet) return storage.get('orgJCZLSet') ?? []
  storage.set('orgJCZLSet', reply.data.orgSet)
  return reply.data.orgSet
}

async function tobaccoGrant() {
  if (!me.isInTobaccoBureau) return undefined
  const token = await ticketFor('TOBACCO_APP')
  const reply = token && (await answered(tobaccoAuthApi.tobaccoSSOlogin({ token })))
  return reply && reply.code === 0 ? reply.data : undefined
}

/**
 * Signs the staff of tobacco units on to the tobacco backend; tells whether the user is one of them. Whoever is signed on
 * there stays so, with all his tiles, while no answer comes.
 */
export async function signOnTobacco(): Promise<boolean> {
  const post = currentPost()
  const grant = await tobaccoGrant().catch(() => null)
  if (!storage.get('token')) return false
  if (post !== currentPost()) return signOnTobacco()
  if (grant === null && storage.get('tokenSYZL')) return true
  storage.set('tokenSYZL', grant?.token ?? null)
  storage.set('userIdSYZL', grant?.expand.id ?? null)
  storage.set('orgIdSYZL', grant?.expand.currentOrgId ?? null)
  return Boolean(grant)
}
