import type { CurrentOrg, OrgLevel } from '@/backend/records'

/** An entry of a dictionary: `innerId` is stored, `text` is shown. */
export interface DictItem {
  innerId: string
  text: string
}

/** A region with what lies below it; the lowest ones have no `children`. */
export interface RegionNode {
  /** 12 digits. */
  id: string
  pid: string
  name: string
  shortName: string
  children?: RegionNode[]
}

/** A user's role in one organisation. */
export interface UserOrgRole {
  orgId: string
  orgName: string
  roleId: string
  roleName: string
  userId: string
  userName: string
}

/** A user as the user lists give him; `account` is his mobile number. */
export interface SystemUser {
  id: string
  name: string
  account: string
  organization: { name: string }
  currentOrgRoles: UserOrgRole[]
}

export interface SelectedOrg {
  id: string
  name: string
  regionCode: string
}

/** One user with his organisations and all his roles. */
export interface UserDetail {
  name: string
  roles: { name: string }[]
  orgSet: CurrentOrg[]
  allRoles: { orgId: string; roleName: string }[]
  organization: { id: string; name: string }
}

/** An entry of the organisation tree. `properties` 0 is a division of the region, 6 a member unit. */
export interface OrgNode {
  id: string
  name: string
  properties: OrgLevel | 0
  propertiesDesc: string
  parentOrg: { id: string } | null
  /** 0 or an empty list when nothing lies below. */
  children: number | OrgNode[]
  /** 5 for a village. */
  regionLevel?: number
}

/** What the search knows of one user. */
export interface UserSummary {
  agreementRecord: number
  disputesInfo: number
  eventReport: number
  pointsAll: number
  pointsMonth: number
  pointsToday: number
  pointsYear: number
  responsiblePerson: number
}
