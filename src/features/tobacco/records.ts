import type { PageQuery } from '@/backend/envelope'
import type { Coordinate } from '@/ui/usePlace'

/** A file as it is sent, and as it is read. */
export interface SentFile {
  id: string
  name: string
}
export interface ReadFile {
  fileId: string
  fileName: string
}

/** What the public tells the tobacco bureaus. */
export interface NewTobaccoReport {
  title: string
  /** "01" consultation, "02" complaint, "03" offence, "04" suggestion. */
  bizCategoryCode: string
  bizCategoryName: string
  /** Only offences have a kind; "05" is one against a county's bureau. */
  reportTypeCode: string
  reportTypeName: string
  /** 0: against a county's own bureau. */
  isXsJbts: 0 | 1
  content: string
  region: string
  regionCode: string
  address: string
  coordinate: Coordinate
  mapType: 2
  anonymousStatus: 1
  /** Whoever reports works here. */
  orgId: string
  orgName: string
  imageFileList: SentFile[]
  videoFileList: SentFile[]
  audioFileList: SentFile[]
  otherFileList: SentFile[]
}

export interface TobaccoEventReport extends Omit<
  NewTobaccoReport,
  'imageFileList' | 'videoFileList' | 'audioFileList' | 'otherFileList'
> {
  id: string
  name: string
  mobile: string
  createdDate: string
  imageFileList: ReadFile[] | null
  /** 0 not yet accepted, 1 refused, 2 accepted, 3 answered, 9 rated. */
  delStatus: number
  delStatusDesc: string
  /** The step that is due in the report's flow. */
  flowStatus: number
  flowStatusDesc: string
  acceptTime?: string
  acceptContent?: string
  replyTime?: string
  replyContent?: string
  pingJiaTime?: string
  pingJiaResult?: string
  pingJiaContent?: string
}

export interface TobaccoQuery extends PageQuery {
  content?: string
  bizCategoryCode?: string
  flowStatus?: number | ''
}

/** What somebody did with a report or a permit. */
export interface TobaccoTimelineEntry {
  opTime: string
  step: string
  opOrg: string
  op: string
  content: string
  timelineFileList?: ReadFile[] | null
}

/** What a step sends; its files have a name of their own in each. */
export type CaseStepBody = {
  reportId: string
  content: string
  /** 0 yes, 1 no. */
  option?: 0 | 1
  handleOrgId?: string
  handleOrgName?: string
  huifuContent?: string
} & { [Files in `${string}FileList`]?: SentFile[] }

export interface TobaccoOrgNode {
  id: string
  name: string
  childrenNodes?: TobaccoOrgNode[] | null
}

/** A word from the supervision centre about a report that lies too long. */
export interface TobaccoDudaoRecord {
  id: string
  tobaccoEventReportId: string
  bizCategoryCode: string
  bizCategoryName: string
  typeDesc: string
  dudaoUserName: string
  dudaoTime: string
  content: string
  targetRecordList: { targetUserId: string; targetOrgName: string; targetUserName: string }[] | null
}

export interface Rating {
  id: string
  result: string
  content: string
}

/** An application for a licence to sell tobacco, as its clerk files it. Flags say 0 for yes and 1 for no. */
export interface NewPermit {
  permitNo: string
  permitItem: number
  permitItemName: string
  applicant: string
  acceptDate: string
  remark: string
  applyFileList: SentFile[]
  /** Whether somebody looks at the place, and the monopoly office and the legal office review it. */
  izSdHc: 0 | 1
  izZmbSh: 0 | 1
  izFzHc: 0 | 1
  izPass: 0
  opContent: string
  smscSignFileId: string
}

/** What one office says about an application, with the signature under it. */
type Opinion<Step extends string> = { [Name in `${Step}Opinion` | `${Step}SignFileId`]?: string }

export interface CertApprove
  extends
    Omit<NewPermit, 'opContent' | 'applyFileList' | 'izPass' | 'smscSignFileId'>,
    Opinion<'smsc' | 'sdhc' | 'zmbm' | 'fzsh' | 'dwfzr'> {
  id: string
  permitItemDesc: string
  createdDate: string
  acceptUserName: string
  /** The step that is due; 0 granted, 9 refused. */
  flowStatus: number
  flowStatusDesc: string
  sdhcUser?: string
  sdhcUser2?: string
  sdhcSignFileId2?: string
  jianChaZH?: string
  jianChaZH2?: string
}

export type PermitTimelineEntry = Omit<TobaccoTimelineEntry, 'timelineFileList'> & {
  certApproveFileList?: ReadFile[] | null
}

export type PermitStepBody = {
  certApproveId: string
  izPass: 0 | 1
  opContent: string
} & Partial<Pick<CertApprove, 'sdhcUser' | 'sdhcUser2' | 'jianChaZH' | 'jianChaZH2'>> & {
    [Signature in `${string}SignFileId` | 'sdhcSignFileId2']?: string
  } & { [Files in `${string}FileList`]?: SentFile[] }
