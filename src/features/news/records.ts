import type { PageQuery } from '@/backend/envelope'
import type { Coordinate } from '@/ui/usePlace'

/** What a report is about, by code. */
export const reportCategories = ['工作报送', '普法强基', '强边固防'] as const
export type ReportCategory = (typeof reportCategories)[number]
export const categoryOf = (code: number) => reportCategories[code] ?? '强边固防'

export interface NamedValue {
  name: string
  value: number | string
}

export interface ReportLike {
  fromUid: string
  fromUname: string
  fromOrgId?: string
}

/** A comment on a report, or with `toUname` the answer to one. */
export interface ReportComment {
  id: string
  fromUid: string
  fromUname: string
  toUname?: string | null
  content: string
  /** Nobody answers this one. */
  isShowHF?: boolean
}

/** Persons of a kind who were reached. */
export interface KeyPersons {
  categoryName: string
  categoryCode: string
  personCount: string
}

/** What somebody tells of his day's work, and what others said to it. */
export interface WorkReport {
  id: string
  title: string
  content: string
  categoryCode: number
  reporter: string
  reporterId: string
  reporterDate: string
  avatarUrl?: string | null
  jcOrgId?: string
  jcOrgName?: string | null
  fromDeptName?: string | null
  address?: string | null
  /** Degrees east and north. */
  geometryWktX?: number | string | null
  geometryWktY?: number | string | null
  filesList?: { fileId: string; fileName: string }[] | null
  videoFilesList?: { fileId: string; thumbnailImageId: string }[] | null
  zans?: ReportLike[] | null
  zansNum: number
  comments?: ReportComment[] | null
  commentsNum: number
  viewNum?: number | null
  audienceCount?: number | null
  workFormDesc?: string | null
  workReportKeyPersonList?: { categoryName: string; personCount: number }[] | null
}

/** A report as its form sends it. */
export interface NewWorkReport {
  title: string
  content: string
  categoryCode: number
  categoryName: string
  audienceCount: string
  workForm: string | number
  keyPersonList: KeyPersons[]
  address: string
  coordinate: Coordinate
  regionCode: string
  regionName: string
  mapType: 3
  filesList: { id: string; name: string }[]
  videoFilesList: []
  fromDeptName: ''
  avatarUrl: string
  jcOrgId: string
  jcOrgName: string
  jcRegionCode: string
  jcRegionName: string
  jcUserId: string
  jcUserName: string
}

export interface WorkReportQuery extends PageQuery {
  /** 0 asks for the user's own reports alone. */
  izQueryMe?: 0 | 1
  regionCode?: string
  categoryCode?: number | ''
  /** "YYYY-MM-DD HH:mm:ss" */
  startTime?: string
  endTime?: string
  filter?: string
}

/** How many reports a region has. */
export interface WorkReportTally {
  id: string
  name: string
  total: number
  today: number
  audienceCount: number
  audienceCountToday: number
  workForms: { name: string; ct: number }[]
  categoryList?: { name: string; ct: number }[]
}

export interface NewsItem {
  id: string
  title: string
  summary?: string | null
  publishTime?: string
  /** The file id of its picture. */
  suoLueTu?: string | null
  /** Where the article stands on the web, if it does. */
  weixinmpUrl?: string | null
}

/** An article as the back office's editor stored it. */
export interface NewsDetail {
  id: string
  title: string
  publishTime: string
  content: string
  viewNum: number
  organizationName?: string | null
  writer?: string | null
  publisher?: string | null
}

export interface NewsQuery extends PageQuery {
  /** Categories, joined by commas. */
  fenLeis?: string
  fenLei?: string
  title?: string
}

export interface AssemblyFileRow {
  id: string
  title: string
  createdDate: string
}
export interface AssemblyFileDetail {
  title: string
  otherFilesList: { fileId: string; fileName: string }[]
}

/** A chapter on how to use the app. */
export interface ManualRow {
  id: string
  title: string
  publishTime: string
}
export interface Manual extends ManualRow {
  publishOrgName: string
  content: string
  viewNum: number
}
