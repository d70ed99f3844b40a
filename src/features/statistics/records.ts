/** Records of a region; one row tells of it with all below it, another one of its own level alone. */
export interface RegionCount {
  /** 12 digits, or the id of a grid's organisation. */
  region: string
  regionName: string
  levelType: string
}
export interface RegionDisputeSummary extends RegionCount {
  allCount: number | string
  doingCount: number | string
  success: number | string
  fail: number | string
}
export interface RegionEventSummary extends RegionCount {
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
export interface RegionResidentSummary {
  region: string
  name: string
  total: number | string
}

/** Persons needing help of a region, in all and by class. A grid stands in `region` with the id of its organisation. */
export interface RegionNeedHelpSummary extends RegionCount {
  allCount: number | string
  levelOne: number | string
  levelTwo: number | string
  levelThree: number | string
  /** How many were helped, and how many have responsible persons. */
  hasRecord: number | string
  hasResponsible: number | string
}

/** Cases of the three watched kinds and persons involved in them, in all and by kind. */
export interface RegionCaseSummary extends RegionCount {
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

/** A place in a ranking, normally a township. */
export interface AreaRankItem {
  code: string
  name: string
  value: number
}
/** A type and how many records are of it; its name is that of the dictionary. */
export interface TypeCountItem {
  name: string
  ct: number | string
}
/** The same as places in a ranking. */
export const asRanked = (types: TypeCountItem[]) => types.map(({ name, ct }) => ({ name, value: ct }))
/** A line by its labels and, parallel to them, its values. */
export interface Course {
  xAxis: string[]
  series: (number | string)[]
}

/** What member units of one kind have reported. */
export type MemberUnitCounts = Record<
  'gongAn' | 'faYuan' | 'siFa' | 'fuLian' | 'minZheng' | 'weiJian' | 'other' | 'pfqj',
  number
>

/** Events of a region: reported, closed, closed and filed, and those that have become disputes. */
export interface RegionEventCount {
  regionCode: string
  region: string
  baosong: number
  banjie: number
  guidang: number
  yzmdjf: number
}
/** Disputes of a region: registered, settled and failed. */
export interface RegionDisputeCount {
  regionCode: string
  region: string
  pcdj: number | string
  tjcg: number | string
  tjsb: number | string
}
/** Cases of the three watched kinds and persons involved in them, in all and by kind. */
export type RegionCaseCount = { regionCode: string } & Record<
  ('ajzs' | 'ajzsZaxxzs' | 'ajzsDjdo' | 'ajzsGysh') | ('sars' | 'sarsZaxxzs' | 'sarsDjdo' | 'sarsGysh'),
  number | string
>

/** A region in one of the tables that leaders look at; the figures differ with the table. */
export type RegionTableEntry = { name: string } & Record<string, number | string>
export interface RegionBrief {
  id: string
  name: string
  pid: string
}

/** How much organisations of one kind use the system. */
export interface UsageGroup {
  title: string
  /** The most active first. */
  organisations: {
    name: string
    users: number
    /** How many of them signed in today. */
    today: number
    /** How many of a hundred signed in on an average day of the last week. */
    activity: number
  }[]
}
export interface Usage {
  users: number
  today: number
  month: number
  compare: PeriodCompare
  groups: UsageGroup[]
  /** The colleagues of whoever asks. */
  staff: { name: string; last: string; month: number; total: number }[]
}
