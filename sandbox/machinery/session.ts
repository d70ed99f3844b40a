/*
 * Builds the identities that backends answer at a sign-in and the stored session that the app
 * starts from. `sessionOf` marks the user as signed in, then returns either the border defence's
 * keys alone or the worker and governance identities merged with their tokens. Each token names in
 * `for` whom it serves, which `Who` compares with the backend called, and its end is counted from
 * the world's clock.
 */
import type { StorageKeys } from '@/kit/storage'
import { organisations } from '../prefecture/organisations'
import { isBorderOnly, roleOf, type User } from '../prefecture/users'
import { createToken } from './tokens'
import { DAY, type World } from './world'

/** The identity that the governance backend answers at a sign-on. */
export function identityOf(world: World, user: User) {
  const { parentId: _, ...org } = organisations(world).get(user.current.orgId)!
  // The user needs a post in the current organisation; without one `post` is undefined and reading
  // its roles throws.
  const post = user.posts.find(({ orgId }) => orgId === org.id)!
  return {
    id: user.id,
    name: user.name,
    account: user.account,
    tencent_im_id: `im-${user.id}`,
    org: { ...org, parentOrg: { id: org.regionCode } },
    parentOrgId: org.regionCode,
    roles: post.roleIds.map(roleOf),
    lastLoginRoles: { roleId: user.current.roleId, roleName: roleOf(user.current.roleId).name },
  }
}

/** The user as the worker backend answers him at a sign-in. */
export function workerIdentityOf(world: World, user: User, orgId = user.posts[0]!.orgId) {
  // Without an `orgId` the first post counts, not the current organisation, so for a user with
  // several posts this may name another organisation than `identityOf` does.
  const { id: organizationId, name: organizationName, regionCode } = organisations(world).get(orgId)!
  const roles = (user.workerRoles ?? []).map((id) => ({ id }))
  return { organizationId, organizationName, regionCode, roles, avatarUrl: user.face ?? '' }
}

/** What a sign-on to the border defence leaves on the phone. */
function borderSessionOf(world: World, user: User): Partial<StorageKeys> {
  const org = organisations(world).get(user.current.orgId)!
  return {
    tokenQBGF: createToken({ for: 'QBGF', userId: user.id, end: world.now() + DAY }),
    qbgfUesrId: user.id,
    qbgfUserName: user.name,
    qbgfUserMobile: user.account,
    qbgfOrgId: org.id,
    qbgfOrgName: org.name,
    qbgfRegionCode: org.regionCode,
    qbgfRegionName: org.region,
    qbgfRoles: user.borderRoles!.map((code) => ({ code })),
  }
}

/** What the app stores after a sign-in; tests start with it. */
export function sessionOf(world: World, user: User): Partial<StorageKeys> {
  // `Who` reads tokens against `world.now()` too, so a world with a shifted clock still accepts
  // them for a DAY.
  const end = world.now() + DAY
  const { account, name: username } = user
  user.isSignedIn = true
  // These users leave here without worker, governance or messaging tokens; they need
  // `borderRoles`, which `borderSessionOf` maps unchecked.
  if (isBorderOnly(user)) return { account, username, tokenexp: end, ...borderSessionOf(world, user) }
  const identity = identityOf(world, user)
  // Both conditions must hold; otherwise the spread of `false` below adds no SYZL keys at all.
  const inTobaccoUnit = identity.org.properties === 6 && identity.org.name.includes('烟草')
  return {
    token: createToken({ for: 'worker', userId: user.id, end }),
    tokenexp: end,
    account,
    userid: user.id,
    username,
    loginType: 'FORCE',
    ...workerIdentityOf(world, user),
    tokenJCZL: createToken({ for: 'JCZL', userId: user.id, end }),
    JCUserInfo: identity,
    orgJCZL: identity.org,
    orgJCZLRoles: identity.roles,
    orgJCZLSet: user.posts.map(({ orgId }) => organisations(world).get(orgId)!),
    JCZLBusinessRoleId: identity.lastLoginRoles.roleId,
    JCZLBusinessRoleName: identity.lastLoginRoles.roleName,
    statisRegion: identity.org.region,
    statisRegionCode: identity.org.regionCode,
    tencent_im_id: identity.tencent_im_id,
    IMUserID: identity.tencent_im_id,
    IMToken: createToken({ for: 'messaging', userId: user.id, end }),
    IMTokenTime: Date.now(),
    ...(inTobaccoUnit && {
      tokenSYZL: createToken({ for: 'SYZL', userId: user.id, end }),
      userIdSYZL: user.id,
      orgIdSYZL: identity.org.id,
    }),
  }
}
