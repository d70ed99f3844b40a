import type { Party, StoredFile } from '@/backend/records'
import type { Coordinate } from '@/ui/usePlace'

/** What whoever reports an event tells of it, and what is kept as he told it. */
interface EventContent {
  title: string
  content: string
  address: string
  happenGridName: string
  /** An entry of "event_report_type"; a later triage may change it. */
  eventType: string
  eventTypeCode: string
  eventLevel: string
  /** "01" is the gravest, "04" an ordinary event. */
  eventLevelCode: string
  eventUrgent: string
  eventUrgentCode: string
  /** Persons, and tens of thousands of yuan; empty when nobody has guessed. */
  casualtiesNumber: string
  propertyNumber: string
  /** What the reporter has done about it already. */
  handleInfo: string
}

/** An event on its way in. Attachments are ids of files. */
export interface EventToReport extends EventContent {
  coordinate: Coordinate
  mapType: 3
  /** Of the county, with 12 digits. */
  regionCode: string
  regionName: string
  happenGridId: string
  eventUrgentSet: 1 | 2
  imageFiles: string[]
  videoFiles: string[]
  audioFiles: string[]
  handleFileIdList: string[]
  filesList: []
  partiesFileList: Party[]
  note: '' | '案事件办结'
  targetContent: '直报上级'
  addressDetail: ''
  targetOrgId: ''
  targetOrgName: ''
  failureResolveCause: ''
  failureResolveCauseAudios: ''
  failureResolveCauseVideos: ''
  failureResolveCauseImages: ''
}

/** One reported event. */
export interface EventReport extends EventContent {
  id: string
  /** 2 under way, 0 closed, 3 filed. */
  status: number
  statusDesc: string
  reportTime: string
  happenTime: string
  /** The name of the place's region. */
  region: string
  geometryWktX: number
  geometryWktY: number
  happenGridId: string
  /** 0 by a unit, 1 by somebody who left his number. */
  sourceType: number
  sourceTypeDesc: string
  sourceOrgName: string
  sourceUserName: string
  sourceUserMobile: string
  /** 2 when the public reported it; the text names the way it came. */
  fromClient: number
  fromClientDesc: string
  publicName?: string
  imageFiles: StoredFile[]
  videoFiles: StoredFile[]
  audioFiles: StoredFile[]
  /** Ids of pictures of the handling, parted by commas. */
  handleFiles: string
  partiesList: Party[]
  /** Whose matter the last triage found it to be: "0" of that level, "1" not a township's, "2" not a county's. */
  ownerShipBelong: string
  /** "YES" for a major event, whosever matter it is. */
  bigEventFlag: string
  /** "YES" once a task has been published for it. */
  sendTaskFlag: string
}

export interface AssistingOrg {
  orgId: string
  orgName: string
}

/** What a step brings along for whoever takes it; `extendInfo` is its text. */
export interface StepExtension {
  /** "主办单位" for the unit that hosts the handling; all others assist. */
  handleType?: string
  hostOrgId?: string
  hostOrgName?: string
  assistOrgVOList?: AssistingOrg[]
  limitTime?: string
  /** Whom the step before proposes. */
  targetUserId?: string
  targetUserName?: string
}

/** One step of an event's way. */
export interface EventFlow {
  id: string
  name: string
  /** Where the event stands. */
  targetOrgName: string
  handleStatus: '未办' | '已办'
  extendInfo: string
}

/** An event with the step that a list is about; an event that was filed at once has none. */
export interface EventFlowItem {
  eventReport: EventReport
  flow: EventFlow | null
}

/** How a director sorts an event: for his own level, for the one above a township or a county, or as a major one. */
export type TriageType = 'ZCLZ' | 'SQBZXZ' | 'SQBZXS' | 'ZDASJ'
