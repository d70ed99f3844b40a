import type { PageQuery } from '@/backend/envelope'

/** A step of an event that is past its time. */
export interface OverdueFlow {
  id: string
  eventId: string
  flowId: string
  eventTitle: string
  eventType: string
  eventLevel: string
  /** Who holds it. */
  flowTargetOrgName: string
  timeOutDay: number
  timeOutHour: number
  /** How often its holder was reminded. */
  supervisionCount?: number
}

/** A reminder on its way out; its type is 0 to urge, 1 to supervise. */
export interface EventReminderToSend {
  eventId: string
  flowId: string
  note: string
  remindType: number
}

/** A reminder about a step of an event. */
export interface EventReminder extends EventReminderToSend {
  id: string
  remindTypeDesc: string
  remindTime: string
  sourceOrgName: string
  /** Who holds the step; for its receivers, who has sent the reminder. */
  remindOrgName: string
  /** Whether its receivers have opened it, and whether the step is done; not every backend tells. */
  openStatus?: 'YES' | 'NO'
  izHandle?: boolean
}

export interface ReminderQuery extends PageQuery {
  keyWord: string
  /** Empty for both. */
  remindType: string
}

export const latenessOf = ({ timeOutDay, timeOutHour }: OverdueFlow) =>
  timeOutDay > 0 ? `超期${timeOutDay}天未办理` : `超期${timeOutHour || 1}小时未办理`
