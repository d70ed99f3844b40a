import type { Coordinate } from '@/ui/usePlace'
import type { ResponsiblePerson } from '@/features/responsible/records'

/** The three types of grids; a type's number is its place, its `field` holds its count in summaries. */
export const gridTypes = [
  { label: '常态网格', tone: 'good', color: '#18B566', field: 'grid_type_01' },
  { label: '关注网格', tone: 'warn', color: '#F1A532', field: 'grid_type_02' },
  { label: '重点网格', tone: 'bad', color: '#E45656', field: 'grid_type_03' },
] as const

export const typeOf = (gridType: number | string) => gridTypes[Number(gridType)] ?? gridTypes[0]

/** One grid, as lists, the detail and the grid picker hand it on. */
export interface Grid {
  /** Also the id of the grid's own organisation. */
  id: string
  name: string
  code: string
  region: string
  regionCode: string
  /** 0 normal, 1 attention, 2 key grid; some forms carry it as text. */
  gridType: number | string
  gridTypeDesc?: string
  gridResidentCount?: number
  /** Cases that occurred in the grid. */
  caseNo?: number
  needHelpPersonNo?: number
  /** Police alerts of the three kinds of criminal cases. */
  caseInfNo?: number
  createdDate: string
  lastTurnTime?: string
  /** Grids linked to the user come with their responsible persons. */
  responsiblePeopleList?: ResponsiblePerson[]
}

declare module '@/kit/pages/pick' {
  interface PickerAnswers {
    '/grassrootsGovernance/wenkong/needHelPersonnel/gridList': Grid
  }
}

/** What one grid has on record; what is absent counts 0. */
export interface GridRelatedInfo {
  /** Cases of the three kinds, and the police alerts of those. */
  caseInf?: number
  caseInfWarn?: number
  eventAll?: number
  disputesAll?: number
  disputesFail?: number
  needHelpResident?: number
  /** Persons of abnormal petitioning. */
  needHelpResidentType2?: number
  /** Persons involved in several cases. */
  moreCaseCount?: number
  /** Group petitions. */
  eventType12?: number
  homicide?: number
}

/** Somebody who lives in a grid. */
export interface GridResident {
  id: string
  name: string
  idcard?: string
  mobile?: string
  gridName: string
  /** The village or community, by name. */
  region: string
}

/** Somebody who looks after a grid. */
export interface GridMember extends GridResident {
  typeDesc: string
}

type Sex = 'man' | 'woman'
export type AgeBand = 'below20' | 'between2035' | 'between3560' | 'surpass60'

/** Which residents are looked for; an empty text means all. */
export interface ResidentQuery {
  sex: Sex | ''
  sexName: string
  age: AgeBand | ''
  ageName: string
  name: string
  idCard: string
  mobile: string
  regionCode: string
  region: string
}

/** A place of business in a grid. */
export interface IndustryPlace {
  id: string
  name: string
  legalPersonName: string
  legalPersonMobile: string
  /** Who runs the place. */
  contactName: string
  contactMobile: string
  /** The text of an entry of the dictionary "enterprise_type". */
  type: string
  gridId: string
  gridName: string
  region?: string
  address: string
  coordinate: Coordinate
  mapType: number
  sort: number
  /** Whether it is a key place: 0 yes, 1 no. */
  izFocusOnIndustryPlace: number | null
  /** The category of a key place. */
  focusOnDetaillId: string
  focusOnDetaillName: string
  evaluationLevel?: number | null
  createdDate?: string
  /** null: not evaluated in this quarter yet. */
  currentQuarter?: unknown
}

/** How a place did in a quarter. */
export interface PlaceEvaluation {
  mainId: string
  year: number
  quarter: number
  /** 1 good, 2 medium, 3 poor. */
  evaluationLevel: number
  /** The grounds. */
  evaluationBaseOn: string
  /** What should be corrected. */
  suggestContent: string
}
