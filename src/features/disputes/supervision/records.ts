import type { PageQuery } from '@/backend/envelope'
import type { DisputeFile, DisputesInfo } from '../records'

/** A step of a dispute that is past its time. */
export interface OverdueNodeRow {
  id: string
  /** The dispute, and its step. */
  mainId: string
  fnId: string
  fnTargetOrgId: string
  fnTargetOrgName: string
  fnTargetUserId: string
  fnTargetUserName: string
  name: string
  /** Like "mediate_type_01". */
  typeId: string
  typeDesc: string
  riskLevelDesc: string
  linkman: string
  userName: string
  /** Whole days, and all hours, in decimal text; so is how often the holder was reminded. */
  deffDay: string
  deffHour: string
  remindCt: string
}

/** A step of a dispute with whoever holds it. */
export interface HeldStep extends Receiver {
  id: string
  nodeId: string
}

/** What the pages hand on of a late step. */
export interface OverdueNodeSummary extends HeldStep {
  deffDay: string
  deffHour: string
  remindCt: string
}

/** Whoever holds a step. */
interface Receiver {
  targetOrgId: string
  targetOrgName: string
  targetUserId: string
  targetUserName: string
}

export interface DisputeReminderToSend extends Receiver {
  nodeId: string
  /** What it says. */
  node: string
  /** Until when the step has to be done now, the last second of a day. */
  limitTime: string
  files: string[]
}

/** A reminder about a step of a dispute. */
export interface DisputeReminder {
  id: string
  /** 0 urges, 1 supervises. */
  remindType: number
  nodeId: string
  /** Whether its receivers have opened it, and whether the step is done. */
  openStatus: 'YES' | 'NO'
  izHandle: boolean
  /** Who has sent it, and who holds the step. */
  remindOrgName: string
  sourceUserName: string
  targetOrgName: string
  note: string
  limitTime: string
  createdDate: string
  files: DisputeFile[]
  disputesInfo: DisputesInfo
}

export interface OverdueQuery extends PageQuery {
  keyWord: string
  /** Empty for all, "0" for what waits for its triage, "1" for what waits to be handled. */
  queryType: string
  /** How long it is late; "99" for any time. */
  dateCycle: string
  typeId: string
  currentRoleId: string
}

export interface DisputeReminderQuery extends PageQuery {
  /** Who has sent it, or who holds its step. */
  orgName: string
  remindType: string
  remindTime: string
  limitTime: string
  currentRoleId?: string
}

export function latenessOf({ deffDay, deffHour }: Pick<OverdueNodeRow, 'deffDay' | 'deffHour'>) {
  if (deffHour !== '0' && Number(deffDay) > 1) return `超期${deffDay}天未办理`
  return Number(deffHour) ? `超期${deffHour}小时未办理` : '超过规定时间未办理'
}
