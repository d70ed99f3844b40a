import { defineApi, get, post } from '@/backend/api'
import type { PeriodCompare } from '@/features/statistics/records'
import type { PageQuery } from '@/backend/envelope'
import type { TimelineEntry } from '@/backend/records'
import type { EventReminder, EventReminderToSend, OverdueFlow, ReminderQuery } from './supervision/records'
import type { AssistingOrg, EventFlowItem, EventReport, EventToReport, TriageType } from './records'

type WaitingQuery = PageQuery & {
  keyWord: string
  /** What the user has done already, in place of what waits for him. */
  handleStatus?: '已办' | undefined
}
const waiting = (desk: string) => get.page<WaitingQuery, EventFlowItem>(`/event/v2/${desk}/query/todo`)

export interface EventQuery extends PageQuery {
  keyWord: string
  status?: string | undefined
  eventTypeCode?: string | undefined
  regionCode: string
  /** 1 the region with all below it, 0 only what its own level has reported. */
  izOwnLevel: 0 | 1
  reportTimeS?: string | undefined
  reportTimeE?: string | undefined
  happenGridId?: string | undefined
  eventLevelCode?: string | undefined
  eventUrgentCode?: string | undefined
  industryUnit?: string | undefined
  partyKeySearch?: string | undefined
}

/** What every decision says. */
export interface Decision {
  eventId: string
  flowId: string
  content: string
  /** Ids of files, parted by commas. */
  fileIds?: string
}
interface TargetUser {
  targetUserId: string
  targetUserName: string
}
/** Who handles an event, until the last second of a day. */
export interface Assignment {
  hostOrgId: string
  hostOrgName: string
  assistOrgVOList: AssistingOrg[]
  limitTime: string
}
interface Triage extends Decision {
  type: TriageType
  eventType: string
  eventTypeCode: string
}
type UpperTriage = Triage & Assignment & { lowLevelOrg: 'NO' } & Partial<TargetUser>
/** The host is a centre of the level below when `lowLevelOrg` says so. */
type UpperReview = Decision & Partial<Assignment> & { lowLevelOrg: 'YES' | 'NO' } & Partial<TargetUser>
type ReportUp = Decision & { targetOrgId: string; targetOrgName: string }

const decide = <Body extends Decision = Decision>(desk: string, move = 'submit') =>
  post<Body, null>(`/event/v2/${desk}/${move}`)

const supervision = '/event/v2/common/supervision'

/** The way of an event through townships, counties and the prefecture. */
export const eventFlowV2Api = defineApi('loginJCZL', {
  getTownZZZXZRDBList: waiting('township/zzzxzr'),
  getTownZFFSJDBList: waiting('township/zfwfsj'),
  getTownDWSJDBList: waiting('township/xzdwsj'),
  getTownLDBZDBList: waiting('township/ldbzcy'),
  getTownCYDWDBList: waiting('township/hyzs'),
  getCountryZZZXZRDBList: waiting('county/zzzxzr'),
  getCountryZFFSJDBList: waiting('county/zfwfsj'),
  getCountryZFWSJDBList: waiting('county/xszfwsj'),
  getCountryCYDWDBList: waiting('county/cydw'),
  getCityZZZXZRDBList: waiting('city/zzzxzr'),
  getCityZFSHJDBList: waiting('city/zfwfsj'),
  getCityCYDWDBList: waiting('city/hyzs'),

  getEventReportList: get.page<EventQuery, EventFlowItem>('/event/v2/common/event-report/query'),
  viewCommonFlowDetail: get<{ flowId: string }, EventFlowItem>('/event/v2/common/view/:flowId'),

  townZZZXZRSubmit: decide<Triage & TargetUser>('township/zzzxzr'),
  townZFFSJSubmit: decide<Decision & TargetUser & { type: TriageType }>('township/zfwfsj'),
  townLDBZSubmit: decide<Decision & Assignment>('township/ldbzcy'),
  townDWSJSubmit: decide<ReportUp>('township/xzdwsj'),
  townDWSJEnd: decide('township/xzdwsj', 'end'),
  townCYDWBJ: decide('township/hyzs'),
  countryZZZXZRSubmit: decide<UpperTriage>('county/zzzxzr'),
  countryZFFSJSubmit: decide<UpperReview>('county/zfwfsj'),
  countryZFWSJSubmit: decide<ReportUp>('county/xszfwsj'),
  countryZFWSJEnd: decide('county/xszfwsj', 'end'),
  countryCYDWSubmit: decide('county/cydw'),
  cityZZZXZRSubmit: decide<UpperTriage>('city/zzzxzr'),
  cityZFFSJSubmit: decide<UpperReview>('city/zfwfsj'),
  cityZFFSJEnd: decide('city/zfwfsj', 'end'),
  cityCYDWSubmit: decide('city/hyzs'),
  /** A unit tells what it has done; the step stays open. */
  handleEventBL: post<
    { bizId: string; bizTable: ''; fileIds: ''; flowId: string; handleContent: string },
    null
  >('/event/v2/common/handle/submit'),

  /** Steps past their time, and the reminders about them. */
  getSupervisionToDoList: get<PageQuery & { keyWord: string; level: string }, { data: OverdueFlow[] }>(
    `${supervision}/send/query/todo-by-sql`,
  ),
  handleSendRemind: post<EventReminderToSend, null>(`${supervision}/send/remind`),
  getSendRemindList: get.page<Partial<ReminderQuery> & { eventId?: string }, EventReminder>(
    `${supervision}/send/query/history`,
  ),
  /** With `openStatus` "NO" those that wait for the user, with "YES" all others. */
  getReceiveSupervisionList: get.page<ReminderQuery & { openStatus: 'YES' | 'NO' }, EventReminder>(
    `${supervision}/receive/query/todo`,
  ),
  /** Tells that the receiver has opened a reminder. */
  viewSupervisionDetail: get<{ remindId: string }, null>(`${supervision}/receive/view/:remindId`),
})

export const eventDetailApi = defineApi('loginJCZL', {
  getEventDetail: get<{ eventId: string }, EventReport>('/event/event-report/detail/event-report/:eventId', {
    query: ['eventId'],
  }),
  /** The newest first with `sort` 0. */
  getEventTimeline: get<{ eventId: string; sort: number }, { timeline: TimelineEntry[] }>(
    '/event/event-report/handle/timeline/:eventId/:sort',
    { query: ['eventId', 'sort'] },
  ),
})

export const eventTargetApi = defineApi('loginJCZL', {
  /** The centres above the user's own. */
  getSubmitOrgList: get.list<void, { id: string; name: string }>(
    '/event/event-report/handle/target/shangbao-jg',
  ),
  getEventReportDataMonthOnMonth: get<{ regionCode: string }, PeriodCompare>(
    '/command-centre/event-report-data/:regionCode/month-on-month',
  ),
})

export const eventReportApi = defineApi('loginJCZL', {
  /** The event goes up to the centre that the reporter belongs to. */
  eventReportOnly: post<EventToReport, null>('/event/v2/common/event-report/submit'),
  /** The reporter has dealt with it himself: it is filed at once. */
  eventReportDone: post<EventToReport, null>('/event/v2/common/event-report/end'),
})

export const eventworkout = defineApi('loginJCZL', {
  /** The events of an organisation's area, or of one grid in it. */
  getEventListCurrentOrg: get.page<
    PageQuery & { happenGridId?: string; reGrid?: string; orgId?: string },
    EventReport
  >('/event/event-report/query/org'),
})
