import type { StoredFile } from '@/backend/records'
import type { Coordinate } from '@/ui/usePlace'

/** Somebody who came from elsewhere and has lived in a grid for a month or more. */
export interface Migrant {
  id: string
  name: string
  /** 1 man, 2 woman. */
  genderCode: number
  genderName: string
  idCard: string
  birthday: string
  mobile: string
  /** Where he is registered: province, city and county in one word, and the county's id. */
  birthPlace: string
  birthPlaceCode?: string
  address: string
  inFlowDate: string
  gridId: string
  gridName: string
  gridRegion: string
  gridRegionCode: string
  /** Why he stays; each column of reasons has a field of its own. */
  inFlowReasonCode: string
  inFlowReason: string
  inFlowReasonCodeOne?: string
  inFlowReasonCodeTwo?: string
  /** Whom he has joined. */
  contactsName: string
  /** Whether he has a residence permit: 0 yes, 1 no. */
  izPermit?: number | ''
  /** 1 residence permit, 9 another one. */
  certificateType?: number | ''
  certificateCode: string
  certificateExpireDate: string
  /** His companions: one text, sent as a list and answered as it is; "null" means none. */
  fellowTravelerList?: string[]
  fellowTravelers?: string | null
  /** When he means to leave. */
  outFlowDate: string
  /** 1 still there, 2 gone. */
  confirmStatus: number
  confirmStatusDesc: string
  /** Whether the police station was told. */
  sendFlag: 'YES' | 'NO'
  /** That station. */
  orgId?: string | undefined
  orgName?: string | undefined
  sourceTypeDesc?: string
  entryUserId: string
  createdDate: string
}

/** What the app writes of a migrant. */
export type MigrantForm = Omit<
  Migrant,
  'id' | 'confirmStatus' | 'confirmStatusDesc' | 'sendFlag' | 'entryUserId' | 'createdDate'
> & {
  /** Only once a station was told from the form itself. */
  sendFlag?: Migrant['sendFlag'] | undefined
}

/** Who checked or changed a record, and when. */
export interface MigrantLogEntry {
  createdDate: string
  entryOrgName: string
  entryUserName: string
}

/** Whether a migrant is still there. Two fields are misspelt in the backend as well. */
export interface MigrantConfirmation {
  mainId: string
  confirmStatus: number
  confirmStatusName: string
  outFlowDate: string
  concent: string
  opFIleIdList: string[]
}

/** What a police station was told about a migrant. */
export interface MigrantSendLog {
  id: string
  mainId: string
  name: string
  mobile: string
  idCard: string
  entryUserId: string
  /** "NO" until the station has looked at it. */
  receiveFlag: string
  sendOrgName?: string
  sendUserName?: string
  sendDate: string
}

export interface PoliceStation {
  id: string
  name: string
  shortName: string
}

/** Provinces, their cities, and the counties of those. */
export interface AreaNode {
  id: string
  shortName: string
  children?: AreaNode[]
}

interface Tenant {
  name: string
  mobile: string
  idCard: string
}

/** A house or a flat that is let, with its owner. */
export interface RentalHouse {
  id: string
  /** 1 let for long, 2 booked online. */
  categoryCode: number
  categoryName: string
  name: string
  houseOwnerName: string
  houseOwnerMobile: string
  houseOwnerIdCard: string
  houseOwner?: HouseOwner
  address: string
  addressPlus?: string
  roomCount: number
  /** Whether its owner has told the police himself: 0 yes, 1 no. */
  izReport: number
  izReportDesc: string
  files?: StoredFile[]
  regionCode: string
  regionName: string
  gridId: string
  gridName: string
  houseRecordList?: RentalRecord[]
  /** How it came into the register. */
  registrationMethodDesc?: string
  createdById: string
  createdDate: string
}
interface HouseOwner {
  houseOwnerMobile?: string
  houseOwnerIdCard?: string
  houseOwnerIdCardImageId?: string
}

/** Who lived in a house, and when. */
export interface RentalRecord {
  id: string
  tenant: Tenant
  rentalDateStart: string
  rentalDateEnd: string
}

/** A house as it is registered; the fields that no form asks for go along with fixed values. */
export interface HouseToRegister {
  name: string
  categoryCode: number
  houseOwnerName: string
  houseOwnerIdCard: string
  houseOwnerMobile: string
  houseOwnerIdCardImageId: string
  address: string
  addressPlus: string
  coordinate: Coordinate
  mapType: number
  regionCode: string
  regionName: string
  gridId: string
  gridName: string
  roomCount: number
  izReport: number
  fileIdList: string[]
  securityReportFileIdList: string[]
  /** The police stations that are told. */
  sendLogVO: { orgIdList: string[] }
  pcsId: string
  pcsName: string
}

/** A tenant moves in, with those who live with him. */
export interface RentalToSave {
  houseId: string
  purposes: string
  remark: string
  rentAmount: number
  rentalDateStart: string
  rentalDateEnd: string
  rentalTenantVO: Tenant & {
    remark: string
    residenceAddress: string
    rentalDateStart: string
    rentalDateEnd: string
  }
  withRentManList: Tenant[]
}

/** How a house did in a quarter; the level travels as a text. */
export interface RentalEvaluation {
  mainId: string
  year: number
  quarter: number
  evaluationLevel: string
}
