/** One responsible person of a grid or of a person needing help, in a numbered slot. */
export interface ResponsiblePerson {
  id?: string
  /** The slot's number. */
  targetUserSort: number
  /** The slot's label as forms set it. */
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

export interface Slot {
  value: number
  text: string
  /** Whoever holds it is followed by somebody else, and never by nobody. */
  isKept?: true
}
/** The slots of a person needing help. */
export const responsibleSlots: Slot[] = [
  { value: 1, text: '第一责任人' },
  { value: 2, text: '第二责任人' },
  { value: 3, text: '第三责任人' },
  { value: 4, text: '第四责任人' },
  { value: 31, text: '帮扶成效评估员' },
]
/** Those of a grid. */
export const gridSlots = responsibleSlots.slice(0, 3)
