import type { CurrentOrg, StoredFile } from '@/backend/records'
import type { ResponsiblePerson } from '@/features/responsible/records'

/** What the classification knows: persons needing help, key places … */
export interface StabilityType {
  id: string
  name: string
}
/** A class of a type; a greater `sort` is a lower class. */
export interface StabilityLevel {
  id: string
  name: string
  sort: number
}
/** What a person or a place is, within its class. */
export interface StabilityDetail {
  id: string
  name: string
  levelId?: string
  levelName?: string
}

/** The classes of persons needing help; their ids are the same everywhere. */
export const helpLevels = [
  { id: 'a68e341d-3b40-4657-b524-469cae8462f4', name: '帮扶一类' },
  { id: 'dc7550c4-a005-46fa-80d8-01107a1256ea', name: '帮扶二类' },
  { id: '72cdf686-df88-4e7f-b177-766eadb1ac41', name: '帮扶三类' },
] as const
const levelTones = ['bad', 'warn', 'info'] as const
/** The colour of a class, by its name: the first needs most help. */
export const toneOf = (levelName: string | null | undefined) =>
  levelTones[helpLevels.findIndex(({ name }) => name === levelName)]
/** Those who petition outside the normal channels, within the second class. */
export const PETITIONER = '0c2d672d-d463-41a7-bb9d-8714dc63b457'
/** Offered beside the classes where a person may leave the ledger. */
export const removal = { id: '04', name: '移除帮扶', sort: 22 } as const

/** Whoever sorts what arrives at a centre names the responsible persons. */
export const responsibleManagers = [
  'xiangjizongzhizhongxin_06',
  'xianshizongzhizhongxin_03',
  'zhoujizongzhizhongxin_03',
]

/** The responsible persons in one slot, each with what he did for the person. */
export interface ResponsibleSlot {
  id: string
  name: string
  list?: (ResponsiblePerson & { helpWorkInfo: HelpWork[] })[]
}
interface HelpWork {
  createdDate: string
  taskEndTime?: string
  imageFiles: StoredFile[]
}

/** Who somebody is, with the papers that prove it. */
export interface Identity {
  name: string
  idCard: string
  mobile: string
  /** "1" a resident identity card; "2" and "3" are papers of other kinds. */
  certificateType: string
  certificateTypeDesc?: string
  /** Only of a foreigner without lawful entry, stay or work. */
  sfPersonTypeDesc?: string
  internationalDesc?: string
}
interface Place {
  region: string
  regionCode: string
  /** Empty while he belongs to no grid. */
  reGridId: string
  reGridName: string
}

/** A person needing help. */
export interface NeedHelpResident extends Identity, Place {
  id: string
  levelId: string
  levelName: string
  /** What he is within his class. */
  detailSet: { id: string; name: string }[]
  remark: string
  /** Where the record came from. */
  formSource: string
  createdDate: string
  /** Who entered him. */
  orgName: string
  /** Empty while nobody has helped him yet. */
  firstHelpTime: string
  responsiblePeopleList: ResponsiblePerson[]
}

/**
 * Who applies for another class of anybody in the ledger, beside those who answer for him: his grid as it is now, or
 * without a grid whoever entered him.
 */
export const mayAdjust = (
  org: Pick<CurrentOrg, 'id' | 'name' | 'regionCode'> | undefined,
  { reGridId, orgName, regionCode }: Pick<NeedHelpResident, 'reGridId' | 'orgName' | 'regionCode'>,
) => (reGridId ? org?.id === reGridId : org?.name === orgName && org.regionCode === regionCode)

/** Somebody belongs where his grid lies, whoever writes about him. */
export const placeIn = ({
  id: reGridId = '',
  name: reGridName = '',
  region = '',
  regionCode = '',
} = {}): Place => ({ reGridId, reGridName, region, regionCode })

/** A class as forms send it. */
export interface SentClass {
  levelId: string
  levelName: string
  detailId: string
  detailName: string
  /** All details by their ids. */
  detailList: string[]
}
/** A person as the decisions of a first entry send him. */
export interface SentPerson extends Identity, Place, SentClass {
  remark: string
  detailNames?: string
}
/** The same as the ledger's own forms send him. */
export interface NeedHelpResidentForm extends Omit<SentPerson, 'levelName' | 'detailNames'> {
  id?: string
  /** The name of his class. */
  level: string
}

/** A row of the list whose rows come masked; `izShow` "YES" is one that the user may see in full. */
export interface MaskedResident {
  id: string
  form_source: string
  name: string
  mobile: string
  izShow: 'YES' | 'NO'
  level_name: string
  detailName: string
}

/** Somebody proposed for the ledger: reported by a grid, a village or a unit, or a party of a dispute. */
export interface NeedHelpConfirmed extends Identity, Place {
  id: string
  /** Why he is proposed. */
  remark: string
  levelId: string
  levelName: string
  detailId: string
  detailName: string
  formSource: string
  /** 1 leaves the township centre no choice of a class. */
  formSourceCode: number
  createdDate: string
  /** Of a report: 0 waits for the township centre, 1 for the deputy secretary. Of a party: 0 waits, 1 is decided. */
  flowStatus: number
  flowStatusDesc: string
  /** The decision: 0 to help, 1 not to. */
  izHelp?: 0 | 1
  izHelpDesc: string
  /** Why he is helped, or why not. */
  helpReason: string
  helpReasonFileList: StoredFile[]
  /** Who decided on a party, and when. */
  confirmOrgName?: string
  confirmUserName?: string
  lastModifiedDate?: string
  /** Where a party enters the ledger. */
  confirmRegionCode?: string
  entryRegion?: string
}

/** A new report. */
export interface FirstEntryReport extends Place, SentClass {
  name: string
  idCard: string
  mobile: string
  remark: string
  responsiblePersonObjVO: Record<string, never>
}

/** A decision on a report or on a party. */
export interface ConfirmedDecision {
  id: string
  /** 0 to help, 1 not to. */
  izHelp: 0 | 1
  helpReason: string
  refuseReason?: string
  helpReasonFiles: string[]
  needHelpResidentVO: Partial<SentPerson> | Partial<NeedHelpResidentForm> | NeedHelpConfirmed
  /** All five in the order of their slots, or none. */
  responsiblePersonVOS: ResponsiblePerson[]
}

/** A report with what the township centre decided on it. */
export interface ConfirmedDetail {
  needHelpConfirmed: NeedHelpConfirmed
  needHelpResidentVO: Place & Pick<SentPerson, 'levelId' | 'levelName' | 'detailList' | 'detailNames'>
  responsiblePersonVOS: ResponsiblePerson[]
}

/** A class as an adjustment carries it; `removal` has no details. */
export interface TurnClass {
  levelId: string
  levelName: string
  details: { detailId: string; detailName: string }[]
}

/** An application for another class, or for a person's way out of the ledger. */
export interface DynamicTurnApply {
  id: string
  bizId: string
  /** 1 another class, 2 removal. */
  applyType: 1 | 2
  applyTypeDesc: string
  turnReason: string
  turnReasonFileList: StoredFile[]
  needHelpResident: NeedHelpResident | null
  beforeDataVO: TurnClass
  /** Of a removal perhaps null. */
  afterDataVO: TurnClass | null
  applyUserId: string
  applyUserName: string
  applyOrgName: string
  applyTime: string
  /** 1 under way, 0 finished, -1 refused. */
  status: number
  statusDesc: string
  /** Whose turn it is. */
  currFlowBizCodeDesc: string
  /** When a finished one took effect. */
  lastTurnTime: string
}

/** The application as it is sent. */
export interface DynamicTurnForm {
  bizId: string
  applyType: '1' | '2'
  afterData: TurnClass
  levelId: string
  levelName: string
  detailId: string
  detailName: string
  turnReason: string
  turnReasonFiles: string[]
}

/** Whether an application may be made for a person now. */
export interface TurnStatus {
  izTuring: boolean
  lastTurnData: DynamicTurnApply | null
  /** false: no lower class at present, for the reason given. */
  izDownTurn: boolean
  failTurnReason: string
}

/** What the township centre makes of an application; `sourceId` is the step it takes. */
export interface TurnAnalysis {
  sourceId: string
  afterData: TurnClass
  note: string
  noteFileIdList: string[]
  responsiblePersonVOS: ResponsiblePerson[]
}
/** The deputy secretary's decision: 1 agrees, 2 refuses. */
export interface TurnApproval {
  sourceId: string
  note: string
  izPass: 1 | 2
}

/** The rating of one month's help. */
export interface EffectEvaluateRecord {
  /** "YYYY-MM" */
  ym: string
  evaluationCode: 'GOOD' | 'MEDIUM' | 'POOR' | ''
}

/** What somebody did for persons needing help, as lists and pages show it. */
export interface HelpRecord {
  id: string
  /** Who wrote it, and for which organisation. */
  name: string
  gridName: string
  /** When it was written, and for which moment. */
  createdDate: string
  taskEndTime?: string
  stableObjects: { id: string; name: string; idCard: string }[]
  /** How the person develops. */
  helpScoreRadioDesc: string
  helpMeansName: string
  selfRating: number
  content: string
  imageFiles: StoredFile[]
  /** Voice notes. */
  otherFiles?: StoredFile[]
}

/** Whom it is about; older records may name nobody. */
export const helpedNames = (
  { stableObjects }: HelpRecord,
  shown = ({ name }: HelpRecord['stableObjects'][number]) => name,
) => (stableObjects ?? []).map(shown).join('、')

/** When somebody was helped; a record that doesn't know tells when it was written. */
export const helpTime = ({ taskEndTime, createdDate }: HelpRecord) =>
  taskEndTime ? { label: '帮扶时间', value: taskEndTime } : { label: '填报时间', value: createdDate }

/** The same as it is sent. */
export interface HelpRecordForm {
  /** Ids of the persons. */
  listFocusOnResidents: string[]
  focusOnResidentsName: string
  taskEndTime: string
  content: string
  /** "1" to "4": steadier, better, unchanged, worse. */
  helpScoreRadio: string
  helpMeans: string[]
  selfRating: number
  listImageFiles: string[]
  listOtherFiles: string[]
  address: string
  coordinateVO: { lat: number | ''; lng: number | '' }
  mapType: 3
  mainTaskId: string
  subTaskId: string
  /** The writer's organisation. */
  gridId: string
}
