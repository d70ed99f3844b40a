import { defineApi, get, post } from '@/backend/api'
import type { PagedReply, PageQuery } from '@/backend/envelope'
import type { SubTask, TaskToPublish } from './records'

export const publishTaskApi = defineApi('loginJCZL', {
  addMainTask: post<TaskToPublish, null>('/publish-task/main-task/task-publish'),
  /** What a user was given to do. */
  getSubTaskPage: get<PageQuery & { receiveUserId: string }, PagedReply<SubTask>>(
    '/publish-task/sub-task/query-page',
  ),
})
