/** A region in figures: totals, and what today added. */
export interface LiveOverview {
  eventAll: number
  eventDay: number
  disputesAll: number
  disputesDay: number
  /** Cases of the three watched kinds. */
  caseAll: number
  caseDay: number
  /** Attention and key grids. */
  gridAll: number
  gridDay: number
  /** Persons needing help, and the help records written today. */
  helpAll: number
  helpRecordDay: number
  /** Grid renovation tasks. */
  taskMainAll: number
}
