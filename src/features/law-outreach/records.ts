import type { StoredFile } from '@/backend/records'
import { allOfKind } from '@/ui/attachments'

/** A region's total with what today added, and how it falls into kinds. */
export interface RegionTally {
  id: string
  name: string
  total: number
  /** Staff has none. */
  today?: number
  categoryEnumDtos?: Share[]
  categoryStatDtos?: Share[]
}
export interface Share {
  name: string
  ct: number
}

/** A document or a work brief of the special action. */
export interface BriefReport {
  id: string
  title: string
  content: string
  categoryName: string
  /** The picture of its category. */
  thumbnailId?: string | null
  reportPeriods: string
  reportOrgName: string
  /** "YYYY-MM-DD" */
  reporDate: string
  fileList?: { id: string; name: string }[] | null
  createdByOrgName: string
  createdByRegionName: string
  publishTime?: string | null
  /** 0 not published, 1 published; lists may leave it out. */
  status?: 0 | 1
  zanNum?: number
  viewNum?: number
}
/** Which of its series it is. */
export const periodOf = ({ reportPeriods }: BriefReport) => (reportPeriods ? `(第${reportPeriods}期)` : '')
export interface NewBriefReport {
  id: ''
  title: string
  content: string
  categoryName: string
  categoryCode: number | string
  thumbnailId: string
  reportPeriods: string
  reportOrgName: string
  reporDate: string
  fileIdList: string[]
}
export interface BriefType {
  value: number | string
  name: string
}
export interface BriefCategory extends BriefType {
  thumbnailId: string
}

/** An item of the law-publicity columns; with `weixinmpUrl` it stands on the web. */
export interface PopularizeLaw {
  id: string
  title: string
  content?: string
  createdDate: string
  image?: string | null
  weixinmpUrl?: string | null
}

interface AdviceFile {
  fileId: string
  fileName: string
}

/** What somebody of the public has asked or complained about. */
export interface PfqjAdviceRecord {
  id: string
  name: string
  mobile: string
  createdDate: string
  question?: string
  questionType?: string | null
  questionTypeText?: string | null
  typeDesc?: string | null
  /** 1 once somebody has replied. */
  status: 0 | 1
  /** 0 once it is finished. */
  bjStatus: 0 | 1
  /** 0 once it is handed over to the disputes. */
  mdjfStatus?: 0 | 1 | null
  replyMun?: number
  jcRegion?: string | null
  jcRegionCode?: string | null
  gridId?: string | null
  gridName?: string | null
  address?: string | null
  lat?: number | null
  lng?: number | null
  partiesList?: AdviceParty[] | null
  imageFilesList?: AdviceFile[] | null
  videoFilesList?: AdviceFile[] | null
  audioFilesList?: AdviceFile[] | null
  filesList?: { id: string }[] | null
  replyRecordList?: AdviceReply[] | null
  handleHisList?: AdviceHandling[] | null
}
const stored = ({ fileId: id, fileName: name }: AdviceFile): StoredFile => ({ id, name })
/** What was sent along with a complaint. */
export const appealFiles = ({ imageFilesList, videoFilesList, audioFilesList }: PfqjAdviceRecord) => [
  ...allOfKind('picture', imageFilesList?.map(stored)),
  ...allOfKind('video', videoFilesList?.map(stored)),
  ...allOfKind('sound', audioFilesList?.map(stored)),
]
export interface AdviceParty {
  name: string
  mobile: string
  certificateCode: string
  address: string
  gender?: { innerId: string } | null
}
interface AdviceReply {
  id: string
  orgName: string
  userName: string
  createdDate: string
  /** The address of the face. */
  profile?: string | null
  content: string
  filesList?: { id: string }[] | null
}
interface AdviceHandling {
  /** "BJ" ends the record. */
  handleType: string
  content: string
  createdDate: string
  userName: string
  orgName: string
}
