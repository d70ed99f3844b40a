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

/** A published task with what its receivers report. */
export interface PublishedTask extends MainTask {
  taskSubDTOList: Omit<SubTask, 'taskMain'>[]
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

/** What a receiver tells of his part. */
export interface SubTaskReport {
  taskSubId: string
  completeInfo: string
  /** Each picture with the place where it lay on the phone. */
  completeInfoFileIdList: { id: string; name: string }[]
}

type YesNo = 'YES' | 'NO'

/** Somebody who is named for a joint defence task, with the number of residents that he should bring. */
export interface GroupDefenseReceiver {
  orgId: string
  orgName: string
  userId: string
  userName: string
  peopleNumber?: number
}

interface GroupDefenseContent {
  title: string
  jobItemCode: string
  jobItemName: string
  jobContent: string
  /** "YYYY-MM-DD" and "HH:mm:ss". */
  startDate: string
  startTime: string
  endDate: string
  endTime: string
  gridId: string
  gridName: string
  address: string
}

export interface GroupDefenseToPublish extends GroupDefenseContent {
  /** Date and time in one. */
  startDateValue: string
  endDateValue: string
  /** "99" stands for `receiveVOList`, smaller numbers for the grid's responsible persons by their places. */
  receiveTypeList: string
  /** The same as a list, where persons are ticked. */
  formReceiveTypeList?: string[]
  receiveVOList: GroupDefenseReceiver[]
  jobItemOther: string
  placeCode: string
  userName: string
  taskSubId: string
}

/** Work of a joint defence at one grid. */
export interface GroupDefenseTask extends GroupDefenseContent {
  id: string
  /** 1 running, 2 ended. */
  taskStatus: 1 | 2
  /** The same in words. */
  handleDesc: string
  /** How many have claimed it, and after "/" how many take part. */
  signState: string
  createdDate: string
}

/** The part of one of those who take part. */
export interface GroupDefenseSubTask {
  id: string
  taskMain: GroupDefenseTask
  receiveUserName: string
  /** Where he got it; a backend may not tell. */
  receiveOrgId?: string
  /** How many residents he brings along. */
  peopleNumber?: number | string
  receiveUserMobile: string
  /** Whether he has claimed it, and reported it as done. */
  signFlag: YesNo
  handleFlag: YesNo
  mainTaskStatus: 1 | 2
  taskEndDate: string
  completeInfo: string
  /** Ids of pictures of the worker backend, parted by commas. */
  completeInfoFileIds: string
}

export interface GroupDefenseReport {
  id: string
  completeInfo: string
  completeInfoFileIds: string
}
