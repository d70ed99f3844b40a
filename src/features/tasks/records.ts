export type Urgency = '001' | '002'

export interface TaskContent {
  title: string
  requirement: string
  taskUrgentCode: Urgency
  taskUrgentName: string
  /** The last second of the day by which the work is due. */
  taskEndTime: string
  /** The event that the task belongs to; empty when there is none. */
  eventId: string
}

/** One of those a task goes to. */
export interface TaskReceiver {
  receiveUserId: string
  receiveUserName: string
  receiveOrgId: string
  receiveOrgName: string
}

/** A stored picture; the other fields tell where it lay on the phone. */
export interface TaskAttachment {
  fileId: string
  id: string
  fileName: string
  name: string
  filePath: string
  fileType: 'camery'
}

/** A task on its way to its receivers, of whom each gets a sub-task. */
export interface TaskToPublish extends TaskContent {
  taskCategoryCode: 'BASIC_GOVERNMENT'
  taskCategoryName: '基层治理'
  taskSubVOList: TaskReceiver[]
  /** The receivers' names, parted by commas. */
  taskSubVOListName: string
  requirementFileList: TaskAttachment[]
  eventSource: string
}

/** A published task. */
export interface MainTask extends TaskContent {
  id: string
  taskPublishTime: string
  /** Ids of the pictures, parted by commas. */
  requirementFileIds: string
  /** 1 running, 2 ended by its publisher. */
  taskStatus: 1 | 2
  createdByName: string
  createdByOrgName: string
}

/** What one receiver has to do, and what he reports of it. */
export interface SubTask extends TaskReceiver {
  id: string
  /** 0 not reported yet, 1 reported. */
  taskSubStatus: 0 | 1
  taskSubStatusDesc: string
  completeInfo: string
  completeInfoFileIds: string
  taskMain: MainTask
}
