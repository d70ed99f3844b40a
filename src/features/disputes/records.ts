import type { DictItem } from '@/backend/records'

/** One dispute, as lists show it. */
export interface DisputesInfo {
  id: string
  registNo: string
  name: string
  type: DictItem
  /** 2 while it is being mediated, 0 when it is closed. */
  status: number
  /** 1 under mediation, 2 settled, 3 failed. */
  flowStatus: number
  registDate: string
  orgName: string
  happenRegionCode: string
  happenGridId: string
  /** The stage of its handling; empty before the first. */
  currFlowStageDesc: string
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
  node: {
    id: string
    note: string
    sourceOrgId: string
    sourceUserId: string
    sourceUserName: string
    targetOrgId: string
    targetOrgName: string
  }
  /** `afterParam` is the text of the proposal that the step before has sent. */
  nodeExtSp: { afterParam: string } | null
}

/** How somebody handles a step: what he confirms of the dispute, the step itself, and what he proposes. */
export interface HandlingEnvelope extends Partial<NodeSource> {
  disputesInfoVO: { ownerShipBelong: string; typeId: string; typeName: string; type?: string }
  controlMdjfBaseVO: {
    sourceNodeId: string
    targetContent: string
    targetUserId: string
    targetOrgId: string
    limitTime: string
    publicReplay: string
    files: string[]
  }
  pendingVO?: TargetUser & { nextOpType: string }
}

/** Who has sent the step, and who holds it. */
export interface NodeSource {
  leaderOrgId: string
  leaderUserId: string
  leaderUserName: string
  mediateOrg: string
}
