import { defineApi, get, post } from './api'
import type { PageQuery } from './envelope'
import type {
  NewUser,
  OrgDetail,
  OrgNode,
  SelectedOrg,
  SystemUser,
  UserDetail,
  UserRole,
  UserSummary,
} from './records'

type Params = Record<string, string | number | undefined>

export const systemUserApi = defineApi('loginJCZL', {
  /** A token that works once, for `selectOrgCheck`. */
  selectOrgAuthid: get<{ userId: string; orgId: string }, string>('/system/select-org/authid/:userId/:orgId'),
  /** Whether the user's organisation or role has changed since his last sign-on. */
  checkChangeStatus: get<{ userId: string; orgId: string }, boolean>(
    '/system/platform-user/check-change/:userId/:orgId',
  ),
  getUserInfo: get<{ userId: string; orgId: string }, UserDetail>(
    '/system/user/config/user-org/:userId/:orgId',
  ),
  getUserInfoByIm: get<{ imId: string }, UserDetail>('/system/user/config/user/imid/:imId'),
  getCurrentUserListByOrgId: get.list<{ orgId?: string; name?: string; roleId?: string }, SystemUser>(
    '/system/user/config/user',
  ),
  getAppUserList: get.list<{ orgId: string }, SystemUser>('/system/user/config/user-app-list'),
  /** Searches all organisations with an empty `orgId` and `izGlobal` 0. */
  getSystemUserList: get.page<
    { name?: string; orgId: string; roleId?: string; izGlobal?: number },
    SystemUser
  >('/system/user/config/user-all-admin'),
  getSystemUserPageList: get.page<PageQuery & { name?: string; orgId?: string }, SystemUser>(
    '/system/user/config/user-all-page',
  ),
  getSystemOrgListByRegion: get.page<PageQuery & { name?: string; regionCode: string }, SelectedOrg>(
    '/system/org/config/organization/query-by-region-code',
  ),
  selectRoleChange: post<{ roleId: string }, null>('/system/user/config/select-role/:roleId', {
    state: true,
  }),
  /** Roles that may be given to a new user of the organisation. */
  fetchRolesListByOrgId: get.list<{ orgId: string }, UserRole>('/system/user/config/user/org/:orgId'),
  addUser: post<NewUser, null>('/system/user/config/user'),
  getLUMOUserInfoByIdCard: get<{ idCard: string }, { photoFile: string } | null>(
    '/lumo/rw/query-resident-idcard/:idCard',
  ),
  /** Who holds a role in a grid. */
  getUserByRoleIdAndOrgID: get.list<{ roleId: string; orgId: string }, SystemUser>(
    '/system/user/config/user/by-grid-id/:roleId/:orgId',
  ),

  getSystemRole: get<Params>('/system/role/query'),
  getCurrentUserList: get<Params>('/system/user/config/user-all'),
  getAllUserList: get<Params>('/system/user/config/user-all'),
  getCurrentUserListByRoleId: get<{ roleId: string; orgId: string }>(
    '/system/user/config/user/by-roleid-orgid/:roleId/:orgId',
  ),
  getUserInfoNew: get<{ userId: string }>('/system/user/config/user/:userId'),
  getSystemOrgList: get<Params>('/system/org/config/organization/query-for-task'),
  viewSubTaskDetail: get<{ regionCode: string }>(
    '/system/org/config/organization/query-xiangzx-by-regioncode/:regionCode',
  ),
  queryCountOrgid: get<Params>('/system/user/config/user/query-count-orgid'),
})

export const orgApi = defineApi('loginJCZL', {
  getOrgDetail: get<{ orgId: string }, OrgDetail>('/system/org/config/organization/:orgId', {
    query: ['orgId'],
  }),
  fetchOrgDetailById: get<{ orgId: string }, OrgDetail>('/system/org/config/organization/:orgId', {
    query: ['orgId'],
  }),
  fetchOrgListByOrgId: get.list<{ name?: string; parentId: string; properties?: number }, OrgNode>(
    '/system/org/config/organization/child',
  ),
  fetchOrgByQuery: get.list<{ name: string }, OrgNode>('/system/org/config/organization/query-for-task'),
})

export const afterSearchUserApi = defineApi('loginJCZL', {
  viewUserById: get<{ userId: string }, UserSummary>('/app/after-search-user/view-by-id/:userId', {
    counts: [
      ...['eventReport', 'disputesInfo', 'agreementRecord', 'responsiblePerson'],
      ...['pointsAll', 'pointsYear', 'pointsMonth', 'pointsToday'],
    ],
  }),
})
