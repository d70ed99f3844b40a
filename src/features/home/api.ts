import { defineApi, get } from '@/backend/api'
import type { UniTodoCounts } from '@/backend/todos'
import type { LiveOverview } from '../statistics/records'
import type {
  FocusFigures,
  HomepageCounts,
  OtherPageCounts,
  TobaccoStat,
  TobaccoTodo,
  UniTodoItem,
} from './records'

type Params = Record<string, string | number | undefined>
interface ForRole {
  currentRoleId: string | undefined
}

/** Everything that waits for the user, whatever its kind. */
export const uniTodoApi = defineApi('loginJCZL', {
  handleGetUniTodoList: get.list<ForRole, UniTodoItem>('/uni-todo-list/uni-todo-list'),
  QueryUniTodoIconNumCount: get<ForRole, UniTodoCounts>('/uni-todo-list/uni-todo-icon-num'),
})

export const toDoReminderApi = defineApi('loginJCZL', {
  homepageOtherToDoNo: get<ForRole, HomepageCounts>('/app/to-do-reminder/homepage-other'),
  otherPageToDoNo: get<ForRole, OtherPageCounts>('/app/to-do-reminder/other-page'),
  disputesToDoNo: get<Params>('/app/to-do-reminder/disputes-info'),
  eventReportToDoNo: get<Params>('/app/to-do-reminder/event-report'),
  taskAcceptToDoNo: get<Params>('/app/to-do-reminder/task-accept'),
  queryUniToDoNo: get<Params>('/uni-todo-list/uni-todo-list-count'),
})

const focus = (path: string) => get<void, Partial<FocusFigures>>(path, { first: true })

/** The figures of the signed-in user's area, an operation for each level and role. */
export const homeFocusDataApi = defineApi('loginJCZL', {
  gridManager: focus('/app/home-focus-data/grid-manager'),
  village: focus('/app/home-focus-data/village'),
  townshipDirector: focus('/app/home-focus-data/township-director'),
  townshipDeputy: focus('/app/home-focus-data/township-deputy'),
  townshipTeam: focus('/app/home-focus-data/township-team'),
  townshipMember: focus('/app/home-focus-data/township-member'),
  cityDeputy: focus('/app/home-focus-data/city-deputy'),
  cityDirector: focus('/app/home-focus-data/city-director'),
  citySecretary: focus('/app/home-focus-data/city-secretary'),
  townshipSecretary: focus('/app/home-focus-data/township-secretary'),
  cityMember: focus('/app/home-focus-data/city-member'),
})

/** The live figures of a region; its other statistics come with their pages. */
export const homeOverviewApi = defineApi('loginJCZL', {
  queryAppOverview: get<{ regionCode: string }, LiveOverview>('/app/home-live-data/overview'),
})

export const tobaccoHomeApi = defineApi('loginSYZL', {
  getHomePageStat: get<void, TobaccoStat>('/biz/stat/home-page-stat'),
  queryHandleListNotPage: get.list<void, TobaccoTodo>('/biz/dashboard/todo'),
})
