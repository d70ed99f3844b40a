import type { PageQuery } from '@/backend/envelope'
import type { DictItem, Party, StoredFile } from '@/backend/records'
import type { Coordinate } from '@/ui/usePlace'

/** One dispute, as lists show it. */
export interface DisputesInfo {
  id: string
  registNo: string
  name: string
  type: DictItem
  /** The name of the type, in lists that don't tell more of it. */
  typeDesc?: string
  /** 1 high, 2 medium, 3 low. */
  riskLevel: number
  riskLevelDesc: string
  /** -1 saved for later, 1 waits for its triage, 2 while it is being mediated, 0 when it is closed. */
  status: number
  statusDesc: string
  /** 1 under mediation, 2 settled, 3 failed, 0 not accepted. */
  flowStatus: number
  flowStatusDesc: string
  registDate: string
  orgName: string
  /** Whom to ask about it; without him whoever has registered it. */
  linkman: string
  userName: string
  happenRegionCode: string
  happenGridId: string
  /** The stage of its handling; empty before the first. */
  currFlowStageDesc: string
  /** "10003" came in through the public channel. */
  reportStatusCategory: string
}

/** How every opinion about a dispute begins. */
export const OPENING = '依据《岚江州矛盾纠纷排查化解分级分类管理办法》之规定，该类纠纷'

/** An attachment of a dispute: its own name, and the one with its extension. */
export interface DisputeFile extends StoredFile {
  recordName: string
}

/** Attachments under the name that tells their kind. */
export const namedFiles = (files: DisputeFile[] | null | undefined): StoredFile[] =>
  (files ?? []).map(({ id, name, recordName }) => ({ id, name: name?.includes('.') ? name : recordName }))

const riskTones: Record<string, 'bad' | 'warn'> = { 高: 'bad', 中: 'warn' }
const riskTone = (level = '') => riskTones[level[0] ?? '']
export const riskFact = (dispute: { riskLevelDesc?: string }, label = '级别') => ({
  label,
  value: dispute.riskLevelDesc,
  tone: riskTone(dispute.riskLevelDesc),
})

/** How the outcome of a dispute looks, by its `flowStatus`. */
export const outcomeTones: Record<number, 'warn' | 'good' | 'bad'> = { 1: 'warn', 2: 'good', 3: 'bad' }

/** A dispute with all that is known of it. */
export interface DisputeDetail extends DisputesInfo {
  address: string
  /** Longitude and latitude. */
  geometryWktX: number | ''
  geometryWktY: number | ''
  /** The county there. */
  regionCode?: string | undefined
  regionName?: string | undefined
  happenGridName: string
  happenRegionName: string
  mobile: string
  sourceType: number
  sourceTypeDesc: string
  /** What the last triage found: "0" belongs here, "1" not to the township, "2" not to the county. */
  ownerShipBelong: string
  applyContent: string
  applicantPartiesList: Party[]
  files: DisputeFile[]
  /** Why it could not be settled; empty until it was reported up. */
  failureResolveCause: string
  failureResolveCauseImageList: StoredFile[]
  failureResolveCauseVideoList: StoredFile[]
  failureResolveCauseAudioList: StoredFile[]
  /** Who has reported it through the public channel. */
  publicName: string
  publicMobile: string
}

/** A dispute as forms send it: parties and files by their ids, the type by its code. */
export interface DisputeDraft {
  /** Empty until it is stored. */
  id: string
  address: string
  coordinate: Coordinate
  regionCode?: string | undefined
  regionName?: string | undefined
  applicantIdList: string[]
  respondentIdList: string[]
  applyContent: string
  files: string[]
  failureResolveCause: string
  /** File ids joined by ",". */
  failureResolveCauseImages: string
  failureResolveCauseVideos: string
  failureResolveCauseAudios: string
  happenGridId: string
  happenGridName: string
  happenRegionCode: string
  happenRegionName: string
  level: string
  linkman: string
  mobile: string
  mapType: number
  name: string
  operatorName: string
  operatorMobile: string
  operatorNobile: string
  responsiblePersonVOS: []
  riskLevel: number
  riskLevelDesc: string
  riskLevelName?: string
  levelName?: string
  sourceType: number | ''
  type: string
  typeName: string
}

/** A mediation that ended in an agreement. */
export interface MediateSuccess {
  address: string
  agreementContent: string
  agreemnetDate: string
  amount: number | string
  disputesInfoId: string
  files: string[]
  finishDate: string
  limitDate: string
  mediateDate: string
  mediateOrg: string
  mediatePeople: string
  mediateResult: string
  /** The step that it belongs to, where a member unit has mediated. */
  operationNodeId: string
  participant: string
  parties: string
  partiesRespondent: string
  performAdd: string
  performTypeValue: string
  performTypeValueDesc: string
  performTypeValues: string[]
  recorder: string
  result: string
  transformSituation: string
}

/** A mediation without an agreement. */
export interface MediateFail {
  address: string
  disputesInfoId: string
  files: string[]
  mediateDate: string
  mediateResult: string
  operationNodeId: string
  participant: string
  parties: string
  partiesRespondent: string
  recorder: string
  responsiblePersonVOS: []
  result: string
}

/** What becomes of a dispute that is taken in: finished, reported up, or saved with a mediation. */
export interface IntakeEnvelope {
  disputesInfoVO: DisputeDraft
  mediateSuccessVO: MediateSuccess
  mediateFailVO: MediateFail
  opType: '1' | '2' | '3'
}

/** One mediation of a dispute. */
export interface MediateRecord {
  id: string
  mediateDate: string
  address: string
  recorder: string
  result: string
  /** Older records have their text here. */
  recordContent?: string
  /** 1 ended in an agreement. */
  mediateStatus: number
  mediateStatusDesc: string
}

/** What lists of disputes are asked for; not every list knows all of it. */
export interface DisputeQuery extends PageQuery {
  keyWord?: string | undefined
  name?: string | undefined
  registNo?: string | undefined
  linkman?: string | undefined
  partyKeySearch?: string | undefined
  status?: number | string | undefined
  flowStatus?: number | string | undefined
  riskLevel?: number | string | undefined
  typeId?: string | undefined
  industryUnit?: string | undefined
  reportTimeS?: string | undefined
  reportTimeE?: string | undefined
  region?: string | undefined
  regionCode?: string | undefined
  happenGridId?: string | undefined
  reGrid?: string | undefined
  orgId?: string | undefined
  /** 1 counts what lies below the region too. */
  izOwnLevel?: number | undefined
  /** Whose steps are asked for. */
  currentRoleId?: string | undefined
  /** Of the user's own disputes: 1 mediated but not reported, 2 reported, 3 archived, 0 or empty all. */
  disputesToMeStatus?: string | undefined
}

/** A step that waits, as lists name it. */
export interface DisputeNode {
  id: string
  taskId: string
  bizCode: string
  sourceUserName?: string
  note?: string
}

/** A step that waits, with its dispute. */
export interface DisputeTodoRow {
  eventReport: DisputesInfo
  node: DisputeNode
}

/** An organisation that a dispute can be given to. */
export interface TargetOrg {
  id: string
  name: string
  propertiesDesc: string
}
export interface TargetOrgNode extends TargetOrg {
  /** The level; 99 stands for all member units. */
  properties: number
  parentOrg: { id: string } | null
}

/** Somebody who can get a step, with his organisation. */
export interface TargetUser {
  targetUserId: string
  targetUserName: string
  targetOrgId: string
  targetOrgName: string
}

/** One step of a dispute's way, with the proposal that came along. */
export interface NodeDetail {
  node?: {
    id: string
    note?: string
    sourceOrgId?: string
    sourceUserId?: string
    sourceUserName?: string
    targetOrgId?: string
    targetOrgName?: string
  }
  /** `afterParam` is the text of the proposal that the step before has sent. */
  nodeExtSp?: { afterParam?: string } | null
}

/** What somebody says to a step, and who gets the next one. */
export interface HandlingStep {
  sourceNodeId: string
  targetContent: string
  targetUserId: string
  targetUserName?: string
  targetOrgId: string
  targetOrgIds?: string[]
  targetOrgName?: string
  assistOrgIds?: string[]
  limitTime: string
  publicReplay: string
  files: string[]
}

interface NamedOrg {
  orgId: string
  orgName: string
}
/** What a triage proposes to whoever reviews it. */
export interface Proposal extends TargetUser {
  nextOpType: string
  targetContent?: string
  targetOrgIds?: string[]
  targetOrgList?: NamedOrg[]
  targetRoleId?: string
  targetRoleName?: string
  assistOrgIds?: string[]
  assistOrgList?: NamedOrg[]
  limitTime?: string
}

/** How somebody handles a step: what he confirms of the dispute, the step itself, and what he proposes. */
export interface HandlingEnvelope extends Partial<NodeSource> {
  disputesInfoVO: { ownerShipBelong: string; typeId: string; typeName: string; type?: string }
  controlMdjfBaseVO: HandlingStep
  pendingVO?: Proposal
}

/** Who has sent the step, and who holds it. */
interface NodeSource {
  leaderOrgId: string
  leaderUserId: string
  leaderUserName: string
  mediateOrg: string
}

/** Work that is given to units or lower centres. */
export interface Assignment {
  sourceNodeId: string
  targetContent: string
  targetOrgIds: string[]
  targetOrgName: string
  assistOrgIds: string[]
  assistContent: string
  limitTime: string
  files: string[]
  type?: string
  typeId?: string
  typeName?: string
}

/** A dispute that goes to the centre above. */
export interface Escalation {
  sourceNodeId: string
  targetContent: string
  targetOrgId: string
  targetOrgName: string
  ownerShipBelong: string
  files: string[]
}

/** How a member unit's mediation ended; its leader is the one who gave it the work. */
export type UnitSuccess = MediateSuccess &
  Omit<NodeSource, 'mediateOrg'> & {
    transformSituationDesc: string
  }
export type UnitFailure = Omit<MediateFail, 'responsiblePersonVOS'> & Omit<NodeSource, 'mediateOrg'>

/** A region as somewhere to go: the prefecture, and below it counties, townships and villages. */
export interface PlaceNode {
  regionCode: string
  shortName: string
  children?: PlaceNode[]
}

declare module '@/kit/events' {
  interface AppEvents {
    /** A dispute has changed; who shows one reads it again. */
    refreshDetail: void
  }
}
