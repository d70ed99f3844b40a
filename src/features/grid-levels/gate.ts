import dayjs from 'dayjs'

export interface GateFacts {
  roleId: string
  /** The type that is asked for; empty while none is chosen. */
  target: string
  lastTurnTime?: string | undefined
  /** "YES" while the grid was rated too seldom; empty where the count doesn't tell, unknown until it is there. */
  notice?: 'YES' | 'NO' | '' | undefined
  now: number
}

/** Who may ask for another type of a grid, and when: for a key grid at any time, for others half a year after the last change. */
export function adjustGate({ roleId, target, lastTurnTime, notice, now }: GateFacts) {
  const next = lastTurnTime && dayjs(lastTurnTime).add(6, 'month')
  const daysLeft = next ? Math.max(0, next.diff(now, 'day')) : 0
  let obstacle = ''
  if (daysLeft) obstacle = '未到调整时间'
  else if (notice === 'YES') obstacle = '整治评估次数未达标'
  else if (next ? next.isAfter(now) : notice === '') obstacle = '距离上次调整未满6个月'

  const isSecretary = ['cun_role9', 'cun_role1'].includes(roleId)
  const isKey = target === '2'
  const isFree = !obstacle && notice !== undefined
  return {
    isOpen: isSecretary && (isKey || isFree),
    /** The button's text, which tells why it is closed. */
    label: isSecretary ? (!isKey && obstacle) || '提交到综治中心主任审核' : '调整由村支书发起',
    /** Whether types other than the key grid can be chosen. */
    allowsLower: Boolean(lastTurnTime) && isFree,
    /** Whole days until the type may go down again. */
    daysLeft,
  }
}
