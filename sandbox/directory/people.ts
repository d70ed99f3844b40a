/*
 * Turns stored users into the shapes that lists and profiles hand out, and adds new ones. A user
 * can hold posts in several organisations, so he is shown from the point of view of one of them,
 * which is his current one unless another is asked for. Lists and profiles both go through
 * personOf, and new users enter the same map that the searches read.
 */
import type { NewUser, SystemUser, UserDetail } from '@/backend/records'
import { IdCard } from '@/ui/idCard'
import { organisations } from '../prefecture/organisations'
import { refuse } from '../machinery/play'
import { isBorderOnly, isSafe, roleOf, userByAccount, users, type User } from '../prefecture/users'
import type { World } from '../machinery/world'
import { nodeOf } from './organisationTree'

/** A user as the lists of one of his organisations show him. */
function personOf(world: World, user: User, orgId = user.current.orgId): SystemUser {
  const { id, name } = organisations(world).get(orgId)!
  // The user must hold a post in this organisation, or the lookup fails. The callers see to that
  // before they pass an id.
  const roles = user.posts.find((post) => post.orgId === orgId)!.roleIds.map(roleOf)
  return {
    id: user.id,
    name: user.name,
    account: user.account,
    mobile: user.account,
    idCard: user.idCard,
    avatarUrl: user.face ?? '',
    imId: `im-${user.id}`,
    organization: { id, name, shortName: name },
    roles,
    currentOrgRoles: roles.map((role) => ({
      orgId: id,
      orgName: name,
      roleId: role.id,
      roleName: role.name,
      userId: user.id,
      userName: user.name,
    })),
  }
}

interface Search {
  /** Empty for the whole prefecture. */
  orgId?: string | undefined
  name?: string | undefined
  /**
   * Judged by the roles in the organisation the person is shown in, not by those of all his posts.
   */
  roleId?: string | undefined
}

/**
 * The role is tested after personOf has chosen the organisation. Somebody whose current post is in
 * A, with a second role in B, is found by that second role when B is given, but not when the
 * organisation is left empty. An empty id becomes undefined so that personOf falls back to the
 * current post.
 */
export const peopleOf = (world: World, { orgId, name = '', roleId }: Search) =>
  [...users(world).values()]
    // Nobody gives work to a closed account, nor to somebody who has no page for it.
    .filter(
      (user) =>
        !user.refused &&
        !isBorderOnly(user) &&
        user.name.includes(name) &&
        (!orgId || user.posts.some((post) => post.orgId === orgId)),
    )
    .map((user) => personOf(world, user, orgId || undefined))
    .filter(({ roles }) => !roleId || roles.some(({ id }) => id === roleId))

/** Who serves a grid in a role: its own people and those of its village. */
export function servingGrid(world: World, roleId: string, gridId: string) {
  const village = organisations(world).get(gridId)?.parentId
  // A grid without a known parent yields just its own people. Somebody who holds the role in both
  // places appears twice.
  return [gridId, village].flatMap((orgId) => (orgId ? peopleOf(world, { orgId, roleId }) : []))
}

/** What is known of a user, with his roles in one of his organisations. */
export function profileOf(world: World, user: User, asked = ''): UserDetail {
  // An organisation in which he has no post is ignored, and his current one is shown instead.
  const isHis = user.posts.some(({ orgId }) => orgId === asked)
  const { organization, roles } = personOf(world, user, isHis ? asked : undefined)
  const { region, propertiesDesc } = nodeOf(world, organization.id)
  return {
    name: user.name,
    account: user.account,
    idCard: user.idCard,
    birthday: IdCard(user.idCard, 1),
    gender: IdCard(user.idCard, 2),
    nation: '汉族',
    avatarUrl: user.face ?? '',
    roles,
    organization: { ...organization, region, propertiesDesc },
    orgSet: user.posts.map(({ orgId }) => organisations(world).get(orgId)!),
    allRoles: user.posts.flatMap(({ orgId, roleIds }) =>
      roleIds.map((id) => ({ orgId, roleName: roleOf(id).name })),
    ),
  }
}

/**
 * All checks come before the write, so a refused user leaves no trace.
 */
export function addPerson(world: World, { name, account, idCard, orgId, password, roleIds }: NewUser) {
  if (userByAccount(world, account)) refuse('该手机号已有账号')
  if (!organisations(world).has(orgId)) refuse('单位不存在')
  if (!roleIds[0]) refuse('请选择角色')
  if (!isSafe(password)) refuse('密码应为数字、字母、特殊字符混合组合')
  // Counts on users never being removed: with 40 in the map the next is user-41, and a gap would
  // let an id be given twice.
  const id = `user-${users(world).size + 1}`
  const post = { orgId, roleIds }
  // The first role chosen becomes the one he acts in, which is why at least one is required.
  const current = { orgId, roleId: roleIds[0] }
  users(world).set(id, { id, name, account, password, idCard, posts: [post], current })
}
