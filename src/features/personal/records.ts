/** What somebody has earned, and his places among the others. */
export interface MyPointsStat {
  all: number
  stateRank: number
  orgRank: number
}

/** What gave points or took them away. */
export interface PointsDetailEntry {
  createdDate: string
  score: number
  itemName: string
}

export interface StateRank {
  userName: string
  orgName: string
  score: number
}
export interface OrgRank {
  name: string
  score: number
}

/** Rules come in groups. */
export interface PointType {
  typeCode: string
  typeName: string
  typeLimit: number
  effectStatus: string
}
export interface PointItem {
  typeCode: string
  itemCode: string
  itemName: string
  value: number
  description: string
}

/** The user's account in the points mall. */
export interface MallUser {
  id: string
  /** What he can spend, and all he ever earned. */
  moneybag: number
  points: number
  /** The carrier of his number: 0 China Telecom, 1 China Mobile, 2 China Unicom. */
  mobileMno: number
}
export interface ExchangeRecord {
  id: string
  mobileMno: number
  memberMobile: string
  memberName: string
  changeNo: string
  createdDate: string
  moneybag: number
}

/** A picture that the back office keeps; `param` tells as JSON which app it opens. */
export interface GeneralFile {
  id: string
  fileId: string
  param?: string | null
}
