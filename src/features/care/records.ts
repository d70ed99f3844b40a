/** A person needing help, as lists show him. */
export interface NeedHelpResident {
  id: string
  name: string
  mobile: string
  levelName: string
  /** His classes within the level. */
  detailSet: { id: string; name: string }[]
  regionCode: string
  /** Empty while he belongs to no grid. */
  reGridId: string
  reGridName: string
  createdDate: string
  /** Empty while nobody has helped him yet. */
  firstHelpTime: string
}

/** What the classification knows: persons needing help, key places … */
export interface StabilityType {
  id: string
  name: string
}
/** A class of such a type. */
export interface StabilityDetail {
  id: string
  name: string
}

/** The class of those who petition outside the normal channels. */
export const PETITIONER = '0c2d672d-463d-41a7-bb9d-8714dc63b457'

/** One responsible person of a grid or of a person needing help, in a numbered slot. */
export interface ResponsiblePerson {
  id?: string
  /** The slot: 1 to 4, or 31 for the assessor. */
  targetUserSort: number
  /** The slot's label as the add form sets it. */
  targetUserSortName?: string
  /** The slot's label as the service returns it. */
  targetUserSortDesc?: string
  targetUserId: string
  targetUserName: string
  targetUserMobile?: string
  targetOrgId: string
  targetOrgName: string
  targetRoleId: string
  targetRoleName: string
  requirement?: string
}

/** A whole list: it replaces the one stored for its owner. */
export interface ResponsibleList {
  /** "10001" for a grid, "10002" for a person needing help. */
  bizCode: '10001' | '10002'
  bizId: string
  responsiblePersonVOS: ResponsiblePerson[]
}

/** The slots of responsible persons; grids have the first three. */
export const responsibleSlots = [
  { value: 1, text: '第一责任人' },
  { value: 2, text: '第二责任人' },
  { value: 3, text: '第三责任人' },
  { value: 4, text: '第四责任人' },
  { value: 31, text: '帮扶成效评估员' },
]
