/** Levels of organisations: prefecture, county, township, village, grid, member unit. */
export type OrgLevel = 1 | 2 | 3 | 4 | 5 | 6

export interface CurrentOrg {
  id: string
  name: string
  properties: OrgLevel
  region: string
  /** 12 digits; "000000" at the end marks a county or the prefecture. */
  regionCode: string
}

/** A business role of the user in an organisation. */
export interface UserRole {
  id: string
  name: string
  code: string
}

/** The governance backend's record of the signed-in user. */
export interface JCUserInfo {
  id: string
  name: string
  account: string
  tencent_im_id: string
  org: CurrentOrg & { parentOrg?: { id: string } }
  /** Where a user of a grid or a member unit starts to look for other organisations. */
  parentOrgId?: string
  roles: UserRole[]
  lastLoginRoles: { roleId: string; roleName: string }
}
