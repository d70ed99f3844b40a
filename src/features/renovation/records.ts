import type { StoredFile } from '@/backend/records'

/** Somebody who gets a share of a task: a responsible person of the grid, or with "99" anybody else. */
export interface Receiver {
  receiveTypeCode: string
  receiveTypeName: string
  receiveOrgId: string
  receiveUserId: string
}
/** How those who were picked by hand are sent. */
export interface OtherReceiver extends Receiver {
  orgName: string
  userId: string
  userName: string
}
/** How responsible persons are sent: by their records. */
export interface SlotReceiver extends Receiver {
  name: string
  value: string
}

interface SentFile {
  id: string
  name: string
  path?: string
  fileId?: string
  fileName?: string
  fileType?: 'img' | 'video'
}

/** Work to put a grid in order, as it is published. */
export interface PublishedTask {
  gridId: string
  gridName: string
  startTime: string
  endTime: string
  address: string
  jobContent: string
  jobItemCode: '1'
  jobItemName: '重点网格整治'
  jobItemOther: ''
  title: ''
  taskSubId: ''
  receiveTypeList: ''
  placeCode: ''
  formReceiveTypeList: string[]
  formReceiveList: string[]
  otherList: OtherReceiver[]
  userName: string
  taskSubVOList: (SlotReceiver | OtherReceiver)[]
  audioList: SentFile[]
  imageList: SentFile[]
  videoList: SentFile[]
}

export interface RenovationTask {
  id: string
  title: string
  gridId: string
  gridName: string
  region: string
  createdByName: string
  startTime: string
  endTime: string
  address: string
  jobContent: string
  /** How far its handling is. */
  handleDesc: string
  /** 1 awaits its evaluation, 2 is evaluated. */
  taskStatus: 1 | 2
  evaluateFlag: 'YES' | 'NO'
  subList?: RenovationSubTask[]
  filesList: { fileId: string; fileType: 'Audio' | 'Image' | 'Video'; name: string; fileName: string }[]
  evaluate?: RenovationEvaluation | null
}

export type OnSite = 'YES' | 'NO'
/** One receiver's share of a task. */
export interface RenovationSubTask extends Receiver {
  id: string
  receiveUserName: string
  receiveOrgName: string
  /** What he reports; empty until then. */
  completeInfo: string
  completeTime?: string
  /** The pictures that prove it. */
  completeInfoFileList?: StoredFile[]
  /** Whether he was there, as the evaluation tells. */
  izOnSite?: OnSite
  taskMain?: Pick<RenovationTask, 'id' | 'gridId'>
}

export type EvaluationCode = 'GOOD' | 'MEDIUM' | 'POOR'
export interface SentEvaluation {
  evaluationCode: EvaluationCode
  subVOList: (RenovationSubTask & { subTaskId: string })[]
  suggestContent: string
  suggestGridTypeCode: string
}
/** How a task was done. */
export interface RenovationEvaluation {
  evaluationCode: EvaluationCode
  evaluationCodeDesc: string
  createdDate: string
  suggestContent?: string
  suggestGridTypeCode?: string
}

/** How often a grid was evaluated, and whether that falls short of what a change of its type needs. */
export interface RenovationTaskCount {
  ct: number
  notice?: 'YES' | 'NO'
  msg: string
}
