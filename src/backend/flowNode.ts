import type { StoredFile } from './records'

/** How a step stands. */
export const OPEN = 2101
export const DONE = 2201

/** What a step asks of whoever holds it. */
export const features = {
  /** A stage of the record's way. */
  stage: 1102,
  /** Something to know of. */
  notice: 1103,
  /** A task that its giver ends. */
  finish: 1201,
  /** A task that others were given. */
  task: 1202,
} as const

/** A step of a workflow, open or done, with the record it belongs to. */
export interface FlowNode<Record = unknown> {
  id: string
  withBizId: string
  withBizObj?: Record
  /** Whose turn it is, as a code and by name. */
  bizCode: string
  bizName: string
  status: number
  statusDesc?: string
  nodeFeature?: number
  nodeFeatureDesc?: string
  /** Of a task 3, of its end 2, of a stage 0. */
  nodeCategory?: number
  /** Who handed the step on, with which words and files, and until when. */
  sourceUserName: string
  note?: string
  noteFileList?: StoredFile[]
  limitTime?: string
  /** Who got it, and when he saw it first. */
  receiveOrgId?: string
  receiveOrgName?: string
  receiveUserName?: string
  receiveTime?: string
  /** Who took the step, what he did, what he wrote, and with which files. */
  opUserName?: string
  opOrgName?: string
  opNoteName?: string
  opNote?: string
  opNoteFileList?: StoredFile[]
  lastModifiedDate?: string
  disposeTime?: string | undefined
}

/** What somebody says to a step as he takes it. */
export interface StepOpinion {
  sourceId: string
  note: string
  noteFileIdList: string[]
}
/** Whom a task is given to. */
interface TaskReceiver {
  orgId: string
  orgName: string
  userId: string
  userName: string
}
export interface ReleasedTask extends StepOpinion {
  limitTime: string
  targetUsers: TaskReceiver[]
}
