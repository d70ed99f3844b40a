/*
 * Declares the operations for tasks on the backend `loginJCZL`, each with its method, its path and
 * the types of what is sent and answered. In the first two groups a main task is published to
 * people, each of whom has a sub-task to report on, and the main task can be stopped. The groups
 * share operation names such as `addMainTask` and `viewMainTaskDetail` but not paths, so the
 * object an operation is taken from decides which service is asked. A part of a path such as `:id`
 * or `:mainId` bears the name of a field in what is passed, as in `{ mainId: string }`.
 */
import { defineApi, get, post } from '@/backend/api'
import type { PageQuery } from '@/backend/envelope'
import type {
  GroupDefenseReport,
  GroupDefenseSubTask,
  GroupDefenseTask,
  GroupDefenseToPublish,
  MainTask,
  PublishedTask,
  SubTask,
  SubTaskReport,
  TaskToPublish,
} from './records'

/** Conditions for published tasks; all of them can be left out. */
type MainTaskQuery = Partial<
  PageQuery &
    Record<
      'publishUserId' | 'eventId' | 'title' | 'receiveUserId' | 'taskCategoryCode' | 'taskSubStatus',
      string
    >
>
/**
 * Stricter than the query for main tasks: the paging and the receiver must be given here, and only
 * the title and the two states can be left out.
 */
type SubTaskQuery = PageQuery & {
  receiveUserId: string
  title?: string
  /** The state of the main task, and of the receiver's own part. */
  taskStatus?: string
  /**
   * Independent of `taskStatus`: a receiver may be done with a part while the main task still
   * runs, so a page that wants both conditions has to pass both.
   */
  taskSubStatus?: string
}
/**
 * Accepts an object with any fields, so the compiler does not notice a misspelt or missing one.
 * The typed groups do catch this; give an operation a type of its own before building a page on
 * it.
 */
type Params = Record<string, unknown>

/** Tasks from above: published to chosen users, reported by each of them, ended by the publisher. */
export const publishTaskApi = defineApi('loginJCZL', {
  addMainTask: post<TaskToPublish, null>('/publish-task/main-task/task-publish'),
  /** Without what the receivers report; an event finds its task here. */
  getMainTaskPageList: get.page<MainTaskQuery, MainTask>('/publish-task/main-task/query-page'),
  getMainTaskList: get.page<MainTaskQuery, PublishedTask>('/publish-task/main-task/query-detail'),
  viewMainTaskDetail: get<{ id: string }, PublishedTask>('/publish-task/main-task/view/:id'),
  stopMainTask: post<MainTask, null>('/publish-task/main-task/stop/:id'),
  getAllSubTaskList: get.list<{ mainId: string }, SubTask>(
    '/publish-task/sub-task/task-sub-all-by-main-id/:mainId',
  ),
  /** What a user was given to do. */
  getSubTaskPage: get.page<SubTaskQuery, SubTask>('/publish-task/sub-task/query-page'),
  viewSubTaskDetail: get<{ id: string }, SubTask>('/publish-task/sub-task/task-sub-view/:id'),
  taskSubHandle: post<SubTaskReport, null>('/publish-task/sub-task/task-sub-handle'),
})

/** Joint defence: field work at a grid, claimed and reported by the people it names. */
export const groupDefenseApi = defineApi('loginJCZL', {
  addMainTask: post<GroupDefenseToPublish, null>('/group-defense/task-main/start'),
  getTaskList: get.page<PageQuery & { title: string; taskStatus: string; gridId?: string }, GroupDefenseTask>(
    '/group-defense/task-main/query',
  ),
  viewTask: get<{ id: string }, GroupDefenseTask & { subList: GroupDefenseSubTask[] }>(
    '/group-defense/task-main/view/:id',
  ),
  stopMainTask: post<GroupDefenseTask, null>('/group-defense/task-main/stop/:id'),
  deleteMainTask: post<GroupDefenseTask, null>('/group-defense/task-main/delete/:id'),
  getSubTaskList: get.page<
    PageQuery & {
      receiveUserId: string
      /**
       * Required although it is a condition, unlike `taskStatus` in the query for published
       * sub-tasks, so a caller has to decide on it each time.
       */
      mainTaskStatus: string
      /**
       * The flags are text and not booleans. `'NO'` is a condition of its own and differs from
       * leaving the flag out, which sets no condition at all.
       */
      handleFlag?: 'YES' | 'NO'
      signFlag?: 'YES' | 'NO'
    },
    GroupDefenseSubTask
  >('/group-defense/task-sub/query'),
  viewSubTask: get<{ id: string }, GroupDefenseSubTask>('/group-defense/task-sub/view/:id'),
  receiveSubTask: post<GroupDefenseSubTask, null>('/group-defense/task-sub/receive/:id'),
  finishSubTask: post<GroupDefenseReport, null>('/group-defense/task-sub/finish/:id'),
})

// Two more task services of the governance backend; no page uses them yet.
export const commonTaskApi = defineApi('loginJCZL', {
  queryFormworkPage: get<Params>('/common-task/main-task/query-formwork-page'),
  saveTaskFormwork: post<Params>('/common-task/main-task/save-task-formwork'),
  viewFormworkDetail: get<{ id: string }>('/common-task/main-task/view-formwork/:id'),
  queryMainTaskPage: get<Params>('/common-task/main-task/query-page'),
  mainTaskPublish: post<Params>('/common-task/main-task/task-publish'),
  viewMainTaskDetail: get<{ id: string }>('/common-task/main-task/view/:id'),
  querySubTaskPage: get<Params>('/common-task/sub-task/query-page'),
  subTaskReceive: post<{ id: string }>('/common-task/sub-task/task-sub-receive/:id'),
  viewSubTaskDetail: get<{ id: string }>('/common-task/sub-task/task-sub-view/:id'),
  taskSubHandle: post<Params>('/common-task/sub-task/task-sub-handle'),
  taskItemView: get<{ id: string }>('/common-task/sub-task/task-item-view/:id'),
  taskItemGroup: get<{ id: string }>('/common-task/sub-task/task-item-group/:id'),
})
/**
 * Two sides of one service: paths under `task-publish` for those who give out tasks, paths under
 * `task-accept` for those who take them on. `addTask` posts to the bare path and leaves the start
 * to `startPublishTask`, while the path of `addAndSaveTask` names saving and starting in one call.
 * No types are given for the answers.
 */
export const taskPublishAcceptApi = defineApi('loginJCZL', {
  queryPublishTaskList: get<Params>('/task/task-publish/list'),
  addTask: post<Params>('/task/task-publish'),
  addAndSaveTask: post<Params>('/task/task-publish/save-and-start'),
  viewPublishTaskDetail: get<{ id: string }>('/task/task-publish/:id'),
  deletePublishTask: post<{ id: string }>('/task/task-publish/delete/:id'),
  startPublishTask: post<{ id: string }>('/task/task-publish/start/:id'),
  stopPublishTask: post<{ id: string }>('/task/task-publish/stop/:id'),
  queryAcceptTaskList: get<Params>('/task/task-accept/list'),
  viewAcceptTaskDetail: get<{ id: string }>('/task/task-accept/view/:id'),
  processAcceptTask: post<{ id: string }>('/task/task-accept/process/:id'),
  doneAcceptTask: post<{ id: string }>('/task/task-accept/done/:id'),
})
