/** A file as the service stores it: sent with its name, read by its id. */
export interface SentFile {
  fileName: string
  fileId: string
}
interface ReadFile {
  fileId: string
}

export interface LegalOrg {
  id: string
  name: string
  region?: string | null
  regionCode: string
  photo?: string | null
  introduction?: string | null
}

/** An entry of the service's dictionaries. */
export interface LegalDictItem {
  id: string
  itemText: string
  itemValue: string
}

/** A lawyer; his id is that of his account. */
export interface LegalUser {
  id: string
  name: string
  mobile: string
  idCard: string
  workYear: number | null
  introduction: string | null
  photo?: string | null
  /** How many people have asked him. */
  serviceCount?: number
  org?: Pick<LegalOrg, 'id' | 'name' | 'introduction'> | null
  skillDictItem?: Pick<LegalDictItem, 'id' | 'itemText'>[] | null
}

/** A lawyer's record as he changes it. */
export interface LegalUserChange {
  id: string
  idCard: string
  introduction: string
  mobile: string
  name: string
  orgId: string
  photo: string
  skillList: string[]
  workYear: string
}

/** One entry of a consultation: "worker" stands for the lawyer, "public" for who asks. */
export interface ReplyRecord {
  id: string
  replyUserType: 'worker' | 'public'
  orgName?: string | null
  userName?: string | null
  name?: string | null
  createdDate: string
  content: string
  filesList?: ReadFile[] | null
}

export interface AdviceRecord {
  id: string
  /** Who asks. */
  name: string
  mobile: string
  /** The lawyer and his firm; empty as long as nobody has taken the question. */
  userId?: string | null
  userName?: string | null
  orgId?: string | null
  orgName?: string | null
  questionType: string
  questionTypeText: string
  question: string
  createdDate: string
  /** 0 waits, 1 is being answered, 2 finished, 3 refused. */
  status: 0 | 1 | 2 | 3
  statusDesc: string
  filesList?: ReadFile[] | null
  replyRecordList?: ReplyRecord[] | null
}

/** What everybody asks; a chosen lawyer comes on top. */
export interface Question {
  questionType: string
  questionTypeText: string
  question: string
  fileVOList: SentFile[]
}
export interface QuestionToLawyer extends Question {
  userId: string
  userName: string
  orgId: string
  orgName: string
  regionCode: string
}

export interface Answer {
  adviceRecordId: string
  content: string
  fileVOList: SentFile[]
}
export interface Transfer {
  adviceRecordId: string
  content: string
  targetOrgId: string
  targetOrgName: string
  targetUserId: string
  targetUserName: string
}

export interface PointsSummary {
  all: number
  month: number
  today: number
  year: number
}
export interface PointsEntry {
  itemName: string
  score: number
  createdDate?: string
}
