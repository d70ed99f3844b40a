import { defineApi, get, post } from '@/backend/api'
import type { Party, TimelineEntry } from '@/backend/records'
import type { PeriodCompare } from '@/features/statistics/records'
import type {
  Assignment,
  DisputeDetail,
  DisputeDraft,
  DisputeQuery,
  DisputesInfo,
  DisputeTodoRow,
  Escalation,
  DisputeNode,
  HandlingEnvelope,
  IntakeEnvelope,
  MediateRecord,
  NodeDetail,
  PlaceNode,
  TargetOrg,
  TargetOrgNode,
  UnitFailure,
  UnitSuccess,
} from './records'
import type {
  DisputeReminder,
  DisputeReminderQuery,
  DisputeReminderToSend,
  OverdueNodeRow,
  OverdueQuery,
} from './supervision/records'

const info = '/disputes/disputes-info'
const target = `${info}/handle/target`
/** The newer steps stand beside the others. */
const control = '/disputes-info/handle/control/v2'

export const disputesApi = defineApi('loginJCZL', {
  /** Stores a party before the record that it belongs to. */
  addPartiesPeopel: post<Party, { id: string }>('/disputes/car/parties_peopel'),
  addPartiesOrg: post<Party, { id: string }>('/disputes/car/parties_org'),
  /** Only after a mediation its id is sure to come back. */
  saveDisputesTemporary: post<IntakeEnvelope, { id: string } | undefined>('/disputes/temporary'),
  editDisInfo: post<DisputeDraft, null>('/disputes/car/edit/:id'),

  getDisputesDetail: get<{ id: string }, DisputeDetail>(`${info}/detail/event-report/:id`),
  getDisputesInfoRelation: get<{ eventId: string }, { mediateRecord: MediateRecord[] | null }>(
    `${info}/detail/disputesInfoRelation/:eventId`,
    { query: ['eventId'] },
  ),
  getDisputesInfoRelationByTaskId: get.list<{ taskId: string }, MediateRecord>(
    `${info}/detail/dis-mediate-record-task/:taskId`,
    { query: ['taskId'] },
  ),
  /** The oldest first. */
  getTimeline: get<{ eventId: string; sort: 0 }, { timeline: TimelineEntry[] | null }>(
    `${info}/handle/timeline/timeline/:eventId/:sort`,
    { query: ['eventId', 'sort'] },
  ),

  /** The disputes of a region, as queries and figures list them. */
  getMediateRegistList: get.page<DisputeQuery, DisputesInfo>('/disputes/car/query'),
  getDisputesCurrentOrgList: get.page<DisputeQuery, DisputesInfo>(`${info}/query/org`),
  /** The ones that the user has taken in. */
  handleDisputeQueryPerson: get.page<DisputeQuery, DisputesInfo>(`${info}/query/queryPerson`),
  getTodoList: get.page<DisputeQuery, DisputeTodoRow>(`${info}/list/daibanli`),
  getDoneList: get.page<DisputeQuery, DisputesInfo>(`${info}/list/yiban`),
  /** What waits for a leader's approval. */
  getDaishenpiList: get.page<DisputeQuery, DisputeTodoRow>(`${info}/list/daishenpi`),
  getDisputesDataMonthOnMonth: get<{ regionCode: string }, PeriodCompare>(
    '/command-centre/disputes-data/:regionCode/month-on-month',
  ),

  getNodeDetail: get.list<{ nodeId: string }, DisputeNode>(`${info}/detail/node/:nodeId`),
  queryNodeDetail: get<{ nodeId: string }, NodeDetail>(`${info}/detail/disputes-node/:nodeId`),
  /** The centres above; the first one gets what is reported up. */
  getSubmitOrgList: get.list<void, TargetOrg>(`${target}/shangbao-jg`),
  /** Units and lower centres that a dispute can be given to, under the names of both who ask. */
  getTargetOrgList: get.list<{ name: string }, TargetOrg>(`${target}/jiaoxieban-jg`),
  getTransmitOrgList: get.list<{ name: string }, TargetOrg>(`${target}/jiaoxieban-jg`),
  handlejiaoxiebancydw: get.list<{ name: string }, TargetOrg>(`${target}/jiaoxieban-jg-cydw`),
  handlejiaoxiebanzzzx: get.list<{ name: string }, TargetOrg>(`${target}/jiaoxieban-jg-zzzx`),
  handlejiaoxiebancydwAndzzzx: get.list<
    { name: string; parentId: string; properties: number | string },
    TargetOrgNode
  >('/event/event-report/handle/target/xjzzzx-and-cydw'),
  getMediateRegionCode: get<void, PlaceNode>(`${target}/region-code`),

  /** A township's centre proposes who should go on; its deputy secretary hands the dispute to a leader or the secretary. */
  handleYpToZffsj: post<HandlingEnvelope, null>(`${control}/yp-to-zffsj`),
  handleflowZffsjFenliu: post<HandlingEnvelope, null>(`${control}/zffsj-fenliu`),
  handleflowZffsjNibao: post<HandlingEnvelope, null>(`${control}/zffsj-nibao`),
  /** The same in a county, whose deputy hands it to townships, to units or to the secretary. */
  handleflowXsYpTozffsj: post<HandlingEnvelope, null>(`${control}/xs/yp-to-zffsj`),
  handleflowXszffsjJiaoban: post<HandlingEnvelope, null>(`${control}/xs/zffsj-jiaoban`),
  handleflowXszffsjZhuanban: post<HandlingEnvelope, null>(`${control}/xs/zffsj-zhuanban`),
  handleflowXszffsjNiBao: post<HandlingEnvelope, null>(`${control}/xs/zffsj-nibao`),
  saveAssignData: post<Assignment, null>(`${info}/handle/control/jiaoban`),
  handleshangbaoNosp: post<Escalation, null>(`${info}/handle/control/shangbao-no-sp`),

  handleCydwBanjieSuccess: post<UnitSuccess, null>(`${info}/handle/operation/cydw-banjie-success`),
  /** A township's unit asks its leader to confirm a failure; others go straight to their centre. */
  handleCydwBanjieFailOne: post<UnitFailure, null>(`${info}/handle/operation/cydw-banjie-fail-one`),
  handleflowFailOneNoSp: post<UnitFailure, null>(`${info}/handle/operation/cydw-banjie-fail-one-nosp`),
  submitApproval: post<
    { operationNodeId: string; izPass: '0' | '-1'; content: string; files: string[] },
    null
  >(`${info}/handle/operation/leader-shenpi`),
  /** Turns down what came through the public channel, with a reply to whoever has sent it. */
  handleAnalysisRefuse: post<{ operationNodeId: string; publicReplay: string }, null>(
    `${info}/handle/operation/analysis-pub-inf-refuse`,
  ),
})

const notify = `${info}/notify`

/** Steps past their time, and the reminders about them. */
export const disputesResolveNotify = defineApi('loginJCZL', {
  getDaiDubanList: get.page<OverdueQuery, OverdueNodeRow>(`${notify}/dai-duban-page`),
  getSendNotifyList: get.page<DisputeReminderQuery, DisputeReminder>(`${notify}/send`),
  getReceiveNotifyList: get.page<DisputeReminderQuery, DisputeReminder>(`${notify}/receive`),
  sendCuiBan: post<DisputeReminderToSend, null>(`${notify}/cuiban`),
  sendDuBan: post<DisputeReminderToSend, null>(`${notify}/duban`),
  /** Tells that the receiver has opened a reminder. */
  openNotify: post<{ remindId: string }, null>(`${notify}/open/:remindId`),
  viewNotifyDetail: get<{ remindId: string }, DisputeReminder>(`${notify}/:remindId`),
})
