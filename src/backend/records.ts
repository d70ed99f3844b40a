/** A file of a file service, as lists of attachments keep it. */
export interface StoredFile {
  id: string
  /** Tells its kind where nothing else does; pictures may come without. */
  name: string
  /** What the button or the list that it came from says: people and backends name files as they like. */
  kind?: 'picture' | 'video' | 'sound' | 'document'
}

/** Levels of organisations: prefecture, county, township, village, grid, member unit. */
export type OrgLevel = 1 | 2 | 3 | 4 | 5 | 6

export interface CurrentOrg {
  id: string
  name: string
  properties: OrgLevel
  region: string
  /** 12 digits; "000000" at the end marks a county or the prefecture. */
  regionCode: string
  parentOrg?: { id: string }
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
  org: CurrentOrg
  parentOrgId?: string
  roles: UserRole[]
  /** The role he acts in, once he has one. */
  lastLoginRoles?: { roleId: string; roleName: string }
}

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
interface UserOrgRole {
  orgId: string
  orgName: string
  roleId: string
  roleName: string
  userId: string
  userName: string
}

/** A user as the user lists give him. */
export interface SystemUser {
  id: string
  name: string
  /** The mobile number he signs in with. */
  account: string
  mobile: string
  idCard?: string
  /** Empty when he has chosen none. */
  avatarUrl: string
  /** Empty when he takes no part in messaging. */
  imId: string
  /** The organisation that the list was asked for, with his roles in it. */
  organization: { id: string; name: string; shortName: string }
  roles: UserRole[]
  currentOrgRoles: UserOrgRole[] | null
}

/** A user as forms keep him: with the first role of the organisation he was picked in. */
export interface SelectedUser {
  id: string
  name: string
  /** The mobile number he signs in with. */
  account: string
  orgId: string
  orgName: string
  roleId: string
  roleName: string
  /** What his unit is called where others have its name. */
  unit?: string
}

export interface SelectedOrg {
  id: string
  name: string
  regionCode: string
  /** The township of a village or grid, where the user chooses among several. */
  unit?: string
}

/** One user with his organisations and all his roles. */
export interface UserDetail {
  name: string
  /** The mobile number he signs in with. */
  account?: string
  idCard?: string
  birthday?: string
  gender?: string
  nation?: string
  avatarUrl?: string
  roles?: { name: string }[]
  orgSet?: (CurrentOrg & { propertiesDesc?: string })[]
  allRoles?: { orgId: string; roleName: string }[]
  organization?: { id: string; name: string; propertiesDesc?: string; region?: string }
}

/**
 * An entry of the organisation tree. `properties` 0 is a division of the region, 6 a member unit;
 * 99 is an entry of the app's own that stands for all member units of a level.
 */
export interface OrgNode {
  id: string
  name: string
  properties: OrgLevel | 0 | 99
  propertiesDesc: string
  parentOrg: { id: string } | null
  /** 0 or an empty list when nothing lies below. */
  children: number | OrgNode[]
  /** 5 for a village. */
  regionLevel?: number
}

export interface OrgDetail extends OrgNode {
  shortName: string
  typeDesc: string
  region: string
  regionCode: string
}

export interface NewUser {
  name: string
  /** The mobile number that he will sign in with. */
  account: string
  idCard: string
  orgId: string
  password: string
  roleIds: string[]
  hideContact: number
  hideMobile: number
  sort: number
  izStaff: number
  posIdList: string[]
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

/** One entry of a record's handling timeline: a step that is open somewhere (2101), or what was done. */
export interface TimelineEntry {
  status: number
  nodeId: string
  /** Of an open step: who sent it, what kind it is, how it stands, what was written, who has it, until when. */
  sourceOrgName?: string
  nodeFeatureDesc?: string
  openStatusDesc?: string
  overtimeDesc?: string
  note?: string
  targetOrgName?: string
  targetUserName?: string
  limitTime?: string
  /** Since when it waits. Of what was done: when, by whom, and what was written. */
  recordTime?: string
  description?: string
  content?: string
}

/** Somebody whom an event or a dispute is about: a person, a legal person or another organisation. */
export interface Party {
  /** Empty until the party is stored. */
  id: string
  /** 0 a natural person, 1 a legal person, 2 another organisation. */
  partiesType: 0 | 1 | 2
  partiesTypeName: string
  /** 1 an identity card, 2 a business licence, 3 an organisation code, or an entry of the dictionary. */
  certificateType: number | string
  certificateTypeName: string
  certificateCode: string
  name: string
  mobile: string
  gender?: string
  genderId: string
  /** "YYYY-MM-DD" */
  birthday: string
  nation: string
  nationId: string
  occupation: string
  responsiblePerson: string
  address: string
  /** Ids of pictures of the identity card. */
  files: string[]
}
