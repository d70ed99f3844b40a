/*
 * Answers the backend's calls for dictionaries, the organisation tree, users and roles from the
 * state of one world. The handlers mostly check and shape a request, then leave the work to the
 * tree and people modules, which read the same organisations and users. A refusal stops a handler
 * where it stands, so the checks come before anything is written.
 */
import { backStageDictApi, dictApi } from '@/backend/dictApi'
import { orgApi, systemUserApi } from '@/backend/userApi'
import { registerLogApi } from '@/backend/logApi'
import { organisations, type Organisation } from '../prefecture/organisations'
import { residents } from '../prefecture/residents'
import { paged, play, refuse } from '../machinery/play'
import { allRegions, liesIn } from '../prefecture/regions'
import { roleOf, roles, users } from '../prefecture/users'
import type { World } from '../machinery/world'
import { dictionaries } from './dictionaries'
import { childrenOf, nodeOf, nodesNamed } from './organisationTree'
import { addPerson, peopleOf, profileOf, servingGrid } from './people'

const getDictionaries = ({ dictSubjectId }: { dictSubjectId: string }) =>
  dictionaries[dictSubjectId] ?? refuse('字典不存在')

/** How the roles that an organisation can give begin, by its level. */
const roleFamilies = {
  1: /^zhouji/,
  2: /^xianshi/,
  3: /^xiangji/,
  4: /^cun_/,
  5: /^wg_/,
  6: /^(chengyuandanwei|pfqj|dckpzx)_/,
}

/** Whether an organisation is another one or stands somewhere below it. */
function isPartOf(world: World, org: Organisation | undefined, whole: Organisation): boolean {
  // Climbs from parent to parent until it meets the whole or runs out of organisations, which
  // gives false. The comparison is by object, so both must come from the same world's map.
  return Boolean(org) && (org === whole || isPartOf(world, organisations(world).get(org!.parentId), whole))
}

export default [
  ...play(dictApi, {
    getDictionaries,
    // The caller gets a list even though there is a single root.
    getDictRegionTree: ({ rootId }, { world }) => [allRegions(world).get(rootId) ?? refuse('区划不存在')],
  }),
  ...play(backStageDictApi, { getDictionaries }),
  ...play(registerLogApi, { dataBuryingPoint: () => null }),

  ...play(orgApi, {
    getOrgDetail: ({ orgId }, { world }) => nodeOf(world, orgId),
    // The level arrives as text and is compared as text: '5' keeps grids and '0' keeps divisions,
    // while an empty value keeps every node.
    fetchOrgListByOrgId: ({ parentId, name = '', properties }, { world }) =>
      childrenOf(world, parentId).filter(
        (node) => node.name.includes(name) && (!properties || String(node.properties) === properties),
      ),
    fetchOrgByQuery: ({ name }, { world }) => nodesNamed(world, name),
  }),

  ...play(systemUserApi, {
    // Whoever asks for a role alone means his own organisation.
    getCurrentUserListByOrgId: ({ orgId, name, roleId }, { world, org }) =>
      peopleOf(world, { name, roleId, orgId: orgId || (roleId && org.id) }),
    getAppUserList: (search, { world }) => peopleOf(world, search),
    getSystemUserList(search, { world }) {
      const found = peopleOf(world, search)
      // The page is as long as the result, so everybody found fits on the first one.
      return paged(found, { limit: found.length })
    },
    getSystemUserPageList: (search, { world }) => paged(peopleOf(world, search), search),
    getUserByRoleIdAndOrgID: ({ roleId, orgId }, { world }) => servingGrid(world, roleId, orgId),
    // Undoes the prefix that personOf puts before the id: im-user-7 leads to user-7.
    getUserInfoByIm: ({ imId }, { world }) =>
      profileOf(world, users(world).get(imId.replace('im-', '')) ?? refuse('用户不存在')),
    fetchRolesListByOrgId({ orgId }, { world }) {
      const { properties } = organisations(world).get(orgId) ?? refuse('单位不存在')
      // The level of the organisation picks the pattern. A grid has 5, so it offers the ids that
      // begin with wg_, in the order of the roles map.
      return [...roles.keys()].filter((id) => roleFamilies[properties].test(id)).map(roleOf)
    },
    addUser(user, { world, org }) {
      const target = organisations(world).get(user.orgId) ?? refuse('单位不存在')
      // An organisation counts as part of itself, so a village may add people to itself and to its
      // grids, but not to a neighbouring village.
      if (!isPartOf(world, target, org)) refuse('您只能添加本单位的用户')
      if (!user.roleIds.every((id) => roles.has(id) && roleFamilies[target.properties].test(id)))
        refuse('该单位没有所选的角色')
      // An empty list of roles passes the check above and is refused here, as are a taken account
      // and a weak password.
      addPerson(world, user)
      return null
    },
    getSystemOrgListByRegion({ regionCode, name = '', ...page }, { world }) {
      const levelOf = (code: string) => allRegions(world).get(code)!.level
      // The values are spread into a new array, so sorting leaves the world's map alone.
      // Organisations of equal level keep the order they had there.
      const found = [...organisations(world).values()]
        .filter((org) => liesIn(org.regionCode, regionCode) && org.name.includes(name))
        .sort((a, b) => levelOf(a.regionCode) - levelOf(b.regionCode))
      return paged(found, page)
    },
    getLUMOUserInfoByIdCard({ idCard }, { world }) {
      const resident = residents(world).get(idCard)
      return resident ? { photoFile: `face-${resident.mobile}` } : null
    },
  }),
]
