import type { PageQuery } from '@/backend/envelope'
import type { StoredFile } from '@/backend/records'
import type { ResponsiblePerson } from '@/features/responsible/records'

export interface GridTypeData {
  gridType: string | number
  gridTypeDesc: string
}

/** How a responsible person did, as somebody judges who asks for another type. */
export interface Evaluation {
  name: string
  responsiblePersonId: string
  targetUserSortDesc: string
  /** 1 was there, 2 was not. */
  izOnSite: 1 | 2
  /** 1 good, 2 medium, 3 poor. */
  evaluationCode: 1 | 2 | 3
}

/** An application for another type of a grid, as it is sent. */
export interface SentGridTurn {
  applyType: 1
  bizId: string
  gridType: string
  gridTypeDesc?: string
  afterData: GridTypeData
  turnReason: string
  turnReasonFiles: []
  evaluationVOList?: Evaluation[]
}
/** The same as it comes back. */
export interface GridTurnApply {
  id: string
  /** Missing once the grid is gone. */
  grid?: { id: string; name: string }
  applyType: 1
  applyTypeDesc: string
  applyTime: string
  applyUserId: string
  applyUserName: string
  applyOrgName: string
  /** JSON of the type before, and of the one that is asked for. */
  beforeData: string
  afterData: string
  /** The same of the type that was decided last: by the centre for its deputy secretary, then by him. */
  decidedData?: string
  turnReason: string
  turnReasonFileList: StoredFile[]
  /** 1 under approval, 0 done, -1 failed. */
  status: 1 | 0 | -1
  statusDesc: string
  /** "20021" the township's centre, "20031" its deputy secretary. */
  currFlowBizCode: string
  currFlowBizCodeDesc: string
  /** JSON of whom the centre has proposed. */
  responsiblePersonObjJson?: string
}

/** What centre or deputy secretary decide. */
export interface GridTurnDecision {
  note: string
  noteFileIdList: []
  responsiblePersonVOS: ResponsiblePerson[]
  sourceId: string
  izPass: 1
  /** What was applied for. */
  afterData: GridTypeData
  /** What is granted. */
  gridType: string | number
}

/** A key problem of a grid that its township enters by itself. */
export interface GridGradingConfirmed {
  gridId: string
  gridType: number | string
  gridTypeDesc: string
  lastTurnTime: string
  turnReason: ''
  turnReasonFiles: ''
  responsiblePersonObjVO: { responsiblePersonVOS: ResponsiblePerson[] }
}

type Flag = 'YES' | 'NO'

/** Residents whom the comparison of all records has pushed for an assessment. */
export interface PushedPerson {
  id: string
  name: string
  mobile: string
  /** In how many cases the person is involved, in all and by kind. */
  allCount?: number
  caseInfCount?: number
  disputesCount?: number
  eventCount?: number
  /** Whether somebody has judged it, and whether the person was taken into help. */
  handleStatus?: Flag
  needHelpStatus?: Flag
  gridName: string
  region: string
}
/** A grid pushed in the same way. */
export interface PushedGrid {
  id: string
  name: string
  code: string
  region: string
  gridType: number
  gridTypeDesc: string
  handleStatus: 'YES' | 'NO'
}
/** What was pushed in all until the end of a day. */
export interface DayCount {
  statDate: string
  allCount: number
}

/** A grid as the analysis of the prefecture's data marks it; its id is the grid's. */
export interface KeyGridMark extends PushedGrid {
  createdDate: string
  /** 1 awaits the deputy secretary's confirmation, 2 is confirmed. */
  flowStatus?: 1 | 2 | undefined
}
export interface KeyGridMarkView {
  bigDataKeyGridMark: KeyGridMark
  /** The level that the centre proposes. */
  BigDataKeyGridMarkRec: { verifyGridType: number }
  turnHelpVO?: { responsiblePersonVOS?: ResponsiblePerson[] }
}

/** The centre's opinion on a grid. */
export interface GridVerifyRequest {
  id: string
  verifyGridType: number
  verifyGridTypeName: string
  turnHelpVO: { responsiblePersonVOS: ResponsiblePerson[] }
  verifyContent: ''
  verifyStatus: 'YES'
  needManagerment: Flag
}
/** The deputy secretary's confirmation of it. */
export interface KeyGridConfirmation {
  id: string
  verifyGridType: number
  verifyStatus: 'YES'
  gridType: number | ''
  gridTypeDesc?: string
  lastTurnTime: string
  turnHelpVO: { responsiblePersonVOS: ResponsiblePerson[] }
  responsiblePersonObjVO: { responsiblePersonVOS: [] }
}

export interface KeyGridQuery extends Partial<PageQuery> {
  /** The region, with everything below it. */
  code?: string | undefined
  gridType?: string | number | undefined
  handleStatus?: string | undefined
  /** "YES" lists grids that the analysis has not marked too. */
  allNormal?: string | undefined
  filter?: string | undefined
  /** Whose confirmation they await or have. */
  confirmOrgId?: string | undefined
  flowStatus?: 1 | 2 | undefined
}

export interface PushedPersonQuery extends Partial<PageQuery> {
  regionCode?: string | undefined
  handleStatus?: string | undefined
  needHelpStatus?: string | undefined
  /** Exactly as many cases. */
  allCount?: number | undefined
  id?: string | undefined
  mobile?: string | undefined
  name?: string | undefined
}

/** One assessment of a person or a grid. */
export interface VerifyRecord {
  id: string
  verifyOrgName: string
  verifyUserName: string
  verifyDate: string
  verifyStatus: Flag
  verifyContent: string
}

/** Whether somebody is taken into help. */
export interface PersonVerifyRequest {
  id: string
  gridId: string
  gridName: string
  region: string
  regionCode: string
  turnHelpVO: { responsiblePersonVOS: [] }
  verifyContent: string
  verifyStatus: Flag
  responsiblePersonVOS: ResponsiblePerson[]
}
