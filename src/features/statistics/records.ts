/** Records of a region; one row tells of it with all below it, another one of its own level alone. */
export interface RegionCount {
  /** 12 digits, or the id of a grid's organisation. */
  region: string
  regionName: string
  levelType: string
}
export interface RegionDisputeCount extends RegionCount {
  allCount: number | string
  doingCount: number | string
  success: number | string
  fail: number | string
}
export interface RegionEventCount extends RegionCount {
  allCount: number | string
  doingCount: number | string
  finish: number | string
  /** Filed ones. */
  fileDone: number | string
}

/** How many records are of a type. */
export interface TypeCount {
  innerId: string
  name: string
  ct: number | string
}

/** Grid figures of a region; `region` is its code. */
export interface RegionGridSummary {
  region: string
  regionName: string
  gridCount: number | string
  allCount: number | string
  /** Normal, attention and key grids. */
  grid_type_01: number | string
  grid_type_02: number | string
  grid_type_03: number | string
  manager_count: number | string
  resident_count: number | string
}

/** Residents of a region. A grid stands in `region` with the id of its organisation. */
export interface RegionResidentCount {
  region: string
  name: string
  total: number | string
}

/** Persons needing help of a region, in all and by class. A grid stands in `region` with the id of its organisation. */
export interface NeedHelpRegionStat extends RegionCount {
  allCount: number | string
  levelOne: number | string
  levelTwo: number | string
  levelThree: number | string
  /** How many were helped, and how many have responsible persons. */
  hasRecord: number | string
  hasResponsible: number | string
}

/** Cases of the three watched kinds and persons involved in them, in all and by kind. */
export interface CaseRegionCount extends RegionCount {
  allCaseCount: number | string
  allPeopleCount: number | string
  /** 寻衅滋事 */
  zaxxzsCaseCount: number | string
  zaxxzsPeopleCount: number | string
  /** 打架斗殴 */
  djdoCaseCount: number | string
  djdoPeopleCount: number | string
  /** 故意伤害 */
  gyshCaseCount: number | string
  gyshPeopleCount: number | string
}

export interface RegionGridCount {
  regionCode: string
  region: string
  gridCount: number
  /** Grid members and grid residents. */
  gmCount: number
  grCount: number
  gridType01: number
  gridType02: number
  gridType03: number
  /** Grids whose borders are drawn on the map. */
  gridGeoCount: number
}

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

/** What the present day, week and month brought beside those before, with the change in percent. */
export interface PeriodCompare {
  today: number
  yesterday: number
  dayRatio: number | string
  thisWeek: number
  lastWeek: number
  weekRatio: number | string
  thisMonth: number
  lastMonth: number
  monthRatio: number | string
}
