import type { FlowNode, ReleasedTask } from '@/backend/flowNode'
import type { NeedHelpResident } from '@/features/care/records'

/** A new warning: somebody in care can't be found, or threatens to become violent. */
export interface WarningLaunch {
  bizId: string
  warnContentCode: string
  /** Only of a reason that isn't in the list. */
  warnContent: string
  /** The entries of all who answer for the person, not their users. */
  targetUserIds: string[]
}

export interface NeedHelpWarn {
  id: string
  /** The person. */
  bizId: string
  bizName: string
  levelName: string
  /** Nothing once the person has left the ledger. */
  needHelpResident: NeedHelpResident | null
  /** Who raised it, and for which organisation. */
  userName: string
  orgName: string
  warnTime: string
  warnContent: string
  currFlowNodeId: string
}

/** A step of a warning. */
export type WarnNode = FlowNode<NeedHelpWarn>

export interface WarnTaskRelease extends ReleasedTask {
  /** The receivers' names. */
  userName: string
}
