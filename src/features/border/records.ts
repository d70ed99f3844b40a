import type { PageQuery } from '@/backend/envelope'
import type { Coordinate } from '@/ui/usePlace'

/** An entry of a border dictionary: records keep its text and its code. */
export interface BorderDictItem {
  dictLabel: string
  dictValue: string
}

/** Where something was reported, and from which region. */
interface Located {
  address: string
  coordinate: Coordinate
  mapType: number
  fromRegion: string
  fromRegionCode: string
}
/** What the backend adds to a report. */
export interface Reported {
  id: string
  title: string
  reporter: string
  reporterOrg: string
  createdDate: string
}

/** How reports are asked for: one's own by `userId`, others by region. Dates are moments. */
export interface ReportQuery extends PageQuery {
  userId?: string
  /** Empty in a list of one's own. */
  bizCategoryCode?: ''
  regionCode?: string | undefined
  filter?: string
  startTime?: string
  endTime?: string
}
/** What figures are asked for; without a region they are those of the caller's. */
export type FigureQuery = Partial<Omit<ReportQuery, 'userId' | 'filter'>>

export interface NamedCount {
  name: string
  ct: number
}

interface DamageFile {
  id: string
  name: string
  thumbnailImageId: string
}
export interface NewDamage extends Located {
  title: string
  categoryCode: string
  categoryName: string
  damageDegreeCode: string
  damageDegreeName: string
  /** The cause. */
  content: string
  contentCode: string
  /** How far it reaches. */
  scope: string
  imageFilesList: DamageFile[]
  videoFilesList: DamageFile[]
  audioFilesList: DamageFile[]
  filesList: DamageFile[]
}
export interface DamageReport
  extends
    Reported,
    Pick<
      NewDamage,
      | 'categoryName'
      | 'damageDegreeName'
      | 'content'
      | 'scope'
      | 'fromRegion'
      | 'fromRegionCode'
      | 'address'
      | 'categoryCode'
      | 'damageDegreeCode'
    > {
  reporterDate: string
  imageFilesList: { fileId: string; name: string }[]
  videoFilesList: { fileId: string; name: string }[]
}

export interface DailyWorkProblem {
  problemInfo: string
  problemDegreeCode: string
  problemDegreeName: string
}
/** What somebody did on a day. */
export interface DailyWorkCounts {
  patrolCount: number
  screeningCount: number
  visitsCount: number
  disputesFoundCount: number
  disputesResolvedCount: number
}
export interface NewDailyWork extends DailyWorkCounts, Located {
  title: string
  categoryName: string
  foundProblemList: DailyWorkProblem[]
  needHelpProblemList: DailyWorkProblem[]
}
export interface DailyWorkReport extends DailyWorkCounts, Reported {
  reporterDate: string
  foundProblemList: DailyWorkProblem[] | null
  needHelpProblemList: DailyWorkProblem[] | null
}

/** The sums of a day's or a period's work. */
export interface DailyWorkSums {
  patrolSum: number
  screeningSum: number
  visitsSum: number
  disputesFoundSum: number
  disputesResolvedSum: number
  foundProblemSum: number
  needHelpProblemSum: number
}
export interface DailyWorkSummary extends DailyWorkSums {
  /** "YYYYMMDD" */
  settleDate: string
  createdDate?: string
  /** Units that have reported on that day, and those that have not. */
  hasOrgCount?: number
  hasNotOrgCount?: number
}

/** What a check point counts: people on duty, what they checked, and whom they stopped. */
export interface CheckPointCounts {
  minJingCount: number
  minBingCount: number
  zhengFuJggbCount: number
  otherCount: number
  /** Everybody on duty. */
  chuQinCount: number
  heChaGWRYCount: number
  heChaGWCLCount: number
  quanFanRYCount: number
  zhuaHuoYTDRYCount: number
}
export interface NewCheckPointReport extends CheckPointCounts, Located {
  title: string
  /** The day that is reported, "YYYY-MM-DD". */
  reporterDate: string
  checkPointReportFileIds: string[]
}
export interface CheckPointReport extends CheckPointCounts, Reported {
  reporterDate: string
  fromRegion: string
  address: string
  files?: { id: string }[] | null
}

/** Somebody caught at the border, as he is entered. */
export interface NewSeizedPerson {
  name: string
  ryIdCard: string
  ryMobile: string
  /** 1 男, 2 女 */
  gender: number
  birthday: string
  age: number | ''
  nation: string
  nationCode: string
  /** Where he is registered, twice the same text. */
  hj: string
  hjRegion: string
  hjRegionCode: string
  ryxz: string
  ryxzName: string
  /** How he travelled. */
  ysfs: string
  ysfsName: string
  /** 1 上行, 2 下行 */
  fangXiang: number
  mapType: number
  coordinate: Coordinate
  address: string
  cjryFileIds: string[]
}
export interface SeizedPersonRow {
  id: string
  title: string
  name: string
  ryIdCard: string
  ryMobile: string
  hjRegion: string
  ryxzDesc: string
}
export interface SeizedPerson {
  id: string
  name: string
  idCard: string
  ryMobile: string
  genderDesc: string
  birthday: string
  age: number
  nation: string
  hjRegion: string
  ryxzDesc: string
  ysfsDesc: string
  reporterTime: string
  reporterOrg: string
  reporter: string
  address: string
  files?: { id: string }[] | null
}

/** The portrait side of an identity card, as far as it could be read. */
export interface BorderCard {
  idCard: string
  name?: string
  gender?: number
  nation?: string
  nationValue?: string
  hj?: string
  hjRegion?: string
  hjRegionCode?: string
}
