/** One reported event, as lists show it. */
export interface EventReport {
  id: string
  title: string
  content: string
  eventType: string
  /** "01" is the gravest, "04" an ordinary event. */
  eventLevelCode: string
  /** 2 under way, 0 closed, 3 filed. */
  status: number
  reportTime: string
  sourceOrgName: string
  regionCode: string
  happenGridId: string
}
