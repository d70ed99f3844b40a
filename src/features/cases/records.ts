import type { FlowNode, ReleasedTask } from '@/backend/flowNode'
import type { Party } from '@/backend/records'

/** What somebody, or a grid, can have on record. */
export type RecordKind = '矛盾纠纷' | '案事件' | '三类案件'

/** Somebody who is involved in a case. */
export type CaseParty = Pick<Party, 'name' | 'certificateCode' | 'mobile' | 'address'>

/** A criminal case of the three watched kinds. */
export interface CaseInf {
  id: string
  /** The kind: "01", "02" or "03". */
  caseTypeValue: string
  caseTypeText: string
  /** The same as it is stored: some cases have it without its "0". */
  caseType: string
  happenTime: string
  happenRegion: string
  /** Empty where the case belongs to no grid. */
  happenGridName: string
  happenAddress: string
  caseInfo: string
  /** Who entered it. */
  orgName: string
  userName: string
  createdDate: string
  caseInfPartyList: CaseParty[]
  caseInfFileList: { fileId: string; fileName: string }[]
}

/** A new case. */
export interface CaseToAdd {
  caseTypeId: string
  caseType: string
  /** The last second of the day. */
  happenTime: string
  happenRegion: string
  happenRegionCode: string
  happenGridId: string
  happenGridName: string
  happenAddress: string
  caseInfo: string
  caseInfPartyVOList: Party[]
  caseInfFileList: { id: string; name: string }[]
}

/** A risk that was found in a case, pushed to those who must act. */
export interface CaseWarning {
  id: string
  /** The case. */
  bizId: string
  warnTime: string
  /** Who raised it. */
  orgName: string
  userName: string
  warnContent: string
  /** Where it is now. */
  currFlowBizCodeDesc: string
}

/** A step of a push. */
export type PushNode = FlowNode<CaseWarning & { caseInf?: CaseInf }>
/** What a form about it needs: all else may read otherwise by the time that somebody comes back to the form. */
export interface PushedCase {
  id: string
  withBizObj?: { caseInf?: CaseInf | undefined }
}
export interface PushTask extends ReleasedTask {
  /** Their names, parted by commas. */
  targetUsersName: string
}
/** A party who enters the ledger of persons needing help. */
export interface HelpResident {
  name: string
  mobile: string
  idCard: string
  levelId: string
  levelName: string
  detailId: string
  detailName: string
  reGridId: string
  reGridName: string
  region: string
  regionCode: string
}

/** An alert of the three kinds that the police received. */
export interface PoliceAlert {
  id: string
  policeSituationTime: string
  informantMobile: string
  policeSituationAddress: string
  policeSituationReason: string
  region: string
  happenGridName: string
  handleInfo: string
}

/** Cases and persons involved by region, the most cases first. */
export interface CaseRegionRank {
  region: string
  regionCode: string
  ajzs: number
  ajzsZaxxzs: number
  ajzsDjdo: number
  ajzsGysh: number
  sarsZaxxzs: number
  sarsDjdo: number
  sarsGysh: number
}
