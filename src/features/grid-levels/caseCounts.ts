import type { PushedPerson } from './records'

/** In how many cases somebody is involved, in all and by kind. */
export const caseCounts = (
  { allCount = 0, caseInfCount = 0, disputesCount = 0, eventCount = 0 }: PushedPerson,
  total: string,
  unit: string,
) => ({
  [total]: allCount + unit,
  三类案件: caseInfCount + unit,
  矛盾纠纷: disputesCount + unit,
  案事件: eventCount + unit,
})
