/*
 * Declares the warnings' backend calls as typed requests under one path prefix and registers them
 * in two tables for `loginJCZL`. Most requests are defined once and put into both tables, under
 * the same key or under a different one, so changing a path or a body type here reaches the
 * callers of either table. Lists of steps and the actions that carry an opinion come from two
 * small factories that need only the last part of the path.
 */
import { ask, defineApi, get, post } from '@/backend/api'
import type { PageQuery } from '@/backend/envelope'
import type { StepOpinion } from '@/backend/flowNode'
import type { TimelineEntry } from '@/backend/records'
import type { NeedHelpWarn, WarningLaunch, WarnNode, WarnTaskRelease } from './records'

/**
 * Its key matches the `:id` placeholder in the paths that take it.
 */
type Id = { id: string }
type WarningQuery = PageQuery & {
  filter?: string
  /** The warnings about a person, or those that somebody has raised. */
  bizId?: string | undefined
  warnUserId?: string | undefined
}
type NodeQuery = PageQuery & { filter?: string; currentRoleId?: string }

const warn = '/level/need-help-resident/warn'
/**
 * The type parameter and `as const` keep the whole path a literal type; without them it would
 * widen to `string`.
 */
const nodes = <Step extends string>(step: Step) =>
  get.page<NodeQuery, WarnNode>(`${warn}/flow/${step}` as const)
/**
 * For steps whose body is a `StepOpinion`; releasing a task needs more fields and so has its own
 * `post` in `steps`.
 */
const act = <Step extends string>(step: Step) => post<StepOpinion, null>(`${warn}/flow/${step}` as const)

const launch = post<WarningLaunch, null>(`${warn}/warn`)
const records = get.page<WarningQuery, NeedHelpWarn>(`${warn}/query`)
/**
 * Unlike the lists made by `nodes`, this one can be asked without any page values.
 */
const notReceived = get.page<Partial<PageQuery>, WarnNode>(`${warn}/flow/query-no-receive`)
const receive = post<{ sourceId: string }, null>(`${warn}/flow/receive`)
const waiting = nodes('query-daiban')
const handled = nodes('query-yiban')
const getWarnTimeLine = get.list<Id, TimelineEntry>(`${warn}/query-bizid/:id`)
/**
 * Spread first into both tables, so a key of the same name further down in a table would replace
 * the one from here.
 */
const steps = {
  getFlowNodeOne: get<Id, WarnNode>(`${warn}/flow/query-node-one/:id`),
  getWarnTimeLine,
  warnFlowReleaseTask: post<WarnTaskRelease, null>(`${warn}/flow/release-task`),
  warnFlowHandleSubTask: act('handle-sub-task'),
  warnFlowReading: act('reading'),
  warnFlowFinishTask: act('finish-task'),
}

/** Warnings about people in care, and their way to whoever has to act. */
export const earlyWarningApi = defineApi('loginJCZL', {
  ...steps,
  launchEarlyWarning: launch,
  /** The person has left the township. */
  launchOutAreaEarlyWarning: post<WarningLaunch, null>(`${warn}/out-area-warn`),
  getEarlyWarningList: records,
  getEarlyWarningDetail: ask<Id, NeedHelpWarn>(`${warn}/view/:id`),
  getEarlyWarningNoReceiveList: notReceived,
  receiveEarlyWarning: receive,
  getEarlyWarningToDoList: waiting,
  getEarlyWarningDoneList: handled,
  getEarlyWarningTimeline: getWarnTimeLine,
  warnFlowShangBao: act('shangbao'),
  warnFlowXszfsjBanJie: act('xszfsj-banjie'),
})

/** The same under older names. */
export const helpEarlyWarnApi = defineApi('loginJCZL', {
  ...steps,
  addHelpEarlyWarn: launch,
  getHelpEarlyWarnList: records,
  viewWarning: get<Id, NeedHelpWarn>(`${warn}/view/:id`),
  getFlowReceiveList: notReceived,
  warnFlowReceive: receive,
  getFlowDaibanList: waiting,
  getFlowYibanList: handled,
  getFlowNodeList: get.list<Id, WarnNode>(`${warn}/flow/query-node-list/:id`),
  warnFlowShangbao: act('shangbao'),
  warnFlowXszfsjBanjie: act('xszfsj-banjie'),
})
