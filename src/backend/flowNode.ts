import type { StoredFile } from './records'

/** A step of a workflow, open or done, with the record it belongs to. */
export interface FlowNode<Record = unknown> {
  id: string
  withBizId: string
  withBizObj?: Record
  /** Whose turn it is, as a code and by name. */
  bizCode: string
  bizName: string
  /** 2101 open, 2201 done. */
  status: number
  /** Who began the flow. */
  sourceUserName: string
  /** Who took the step, what he wrote, and with which files. */
  opUserName?: string
  opOrgName?: string
  opNote?: string
  opNoteFileList?: StoredFile[]
  lastModifiedDate?: string
  disposeTime?: string
}
