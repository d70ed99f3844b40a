/** One grid, as lists, the detail and the grid picker hand it on. */
export interface Grid {
  /** Also the id of the grid's own organisation. */
  id: string
  name: string
  code: string
  region: string
  regionCode: string
  /** 0 normal, 1 attention, 2 key grid; some forms carry it as text. */
  gridType: number | string
  gridTypeDesc?: string
  gridResidentCount?: number
  /** Cases that occurred in the grid. */
  caseNo?: number
  needHelpPersonNo?: number
  /** Police alerts of the three kinds of criminal cases. */
  caseInfNo?: number
  createdDate: string
  lastTurnTime?: string
}
