import dayjs from 'dayjs'

export interface GateFacts {
  roleId: string
  /** The type that is asked for; empty while none is chosen. */
  target: string
  lastTurnTime?: string | undefined
  /** "YES" while the grid was rated too seldom; unknown until the count is there. */
  notice?: 'YES' | 'NO' | undefined
  now: number
}
export interface Gate {
  isOpen: boolean
  /** The button's text, which tells why it is closed. */
  label: string
  /** Whether types other than the key grid can be chosen. */
  allowsLower: boolean
  /** Whole days until the type may go down again. */
  daysLeft: number
}

const OPEN = '提交到综治中心主任审核'

/** Whether the type of a grid may go down: half a year after the last change, and when its work was rated often enough. */
function lowering({ lastTurnTime, notice, now }: GateFacts) {
  const closed = (label: string, daysLeft = 0) => ({ isOpen: false, label, allowsLower: false, daysLeft })
  const daysLeft = lastTurnTime ? Math.max(0, dayjs(lastTurnTime).add(6, 'month').diff(now, 'day')) : 0
  if (daysLeft) return closed('未到调整时间', daysLeft)
  if (!notice) return closed(OPEN)
  if (notice === 'YES') return closed('整治评估次数未达标')
  if (!lastTurnTime) return { isOpen: true, label: OPEN, allowsLower: false, daysLeft }
  if (dayjs(now).diff(lastTurnTime, 'month') < 6) return closed('距离上次调整未满6个月')
  return { isOpen: true, label: OPEN, allowsLower: true, daysLeft }
}

/** Who may ask for another type of a grid, and when. A key grid can be asked for at any time. */
export function adjustGate(facts: GateFacts): Gate {
  const lower = lowering(facts)
  if (!['cun_role9', 'cun_role1'].includes(facts.roleId))
    return { ...lower, isOpen: false, label: '调整由村支书发起' }
  return facts.target === '2' ? { ...lower, isOpen: true, label: OPEN } : lower
}
