/*
 * Declares the requests for renovation tasks: publishing, listing and viewing them, finishing
 * their sub tasks, and writing and reading evaluations. Main tasks, sub tasks and evaluations have
 * separate paths, and most requests take an `id` that belongs into the path.
 */
import { defineApi, get, post } from '@/backend/api'
import type { PageQuery } from '@/backend/envelope'
import type {
  PublishedTask,
  RenovationEvaluation,
  RenovationSubTask,
  RenovationTask,
  RenovationTaskCount,
  SentEvaluation,
} from './records'

/**
 * Whose id it is depends on the request: a main task's, a sub task's, or a grid's in
 * `getGridEvaluateList`. The type is the same for all, so the compiler does not notice a mix-up.
 */
type Id = { id: string }

/**
 * Shared by the lists of main tasks and of sub tasks. Every field may be left out or be undefined,
 * so a page can pass a filter that is not set without removing its key.
 */
interface TaskQuery extends Partial<PageQuery> {
  gridId?: string | undefined
  gridName?: string | undefined
  regionCode?: string | undefined
  /** Who published it, and for which organisation. */
  userId?: string | undefined
  orgId?: string | undefined
  /**
   * Either 1 or no filter by status; other values do not compile.
   */
  taskStatus?: 1 | undefined
}

/** Tasks to put attention and key grids in order. */
export const gridReformApi = defineApi('loginJCZL', {
  addGridRenovateTask: post<PublishedTask, null>('/grid/reform/task-main/start'),
  getGridRenovateTaskList: get.page<TaskQuery, RenovationTask>('/grid/reform/task-main/query'),
  getGridRenovateTaskDetail: get<Id, RenovationTask>('/grid/reform/task-main/view/:id'),
  saveGridTaskEvaluate: post<SentEvaluation & Id, null>('/grid/reform/task-evaluate/evaluate/:id'),
  getGridSubTaskDetail: get<Id, RenovationSubTask>('/grid/reform/task-sub/view/:id'),
  finishSubTask: post<Id & { completeInfo: string; completeInfoFileIds: string }, null>(
    '/grid/reform/task-sub/finish/:id',
  ),
  getGridEvaluateList: get.list<Id, RenovationEvaluation>('/grid/reform/task-evaluate/query-by-grid-id/:id'),
  getGridTaskCount: get<Id, RenovationTaskCount>('/grid/reform/task-main/task-count/:id'),
  getGridRenovateSubTaskList: get.page<TaskQuery, RenovationSubTask>('/grid/reform/task-sub/query'),
  getGridTaskEvaluateDetail: get<Id, RenovationEvaluation | null>(
    '/grid/reform/task-evaluate/view-by-task-main-id/:id',
  ),
})
