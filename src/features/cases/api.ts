import { ask, defineApi, get, post } from '@/backend/api'
import type { PageQuery } from '@/backend/envelope'
import type { StepOpinion } from '@/backend/flowNode'
import type { TimelineEntry } from '@/backend/records'
import type {
  CaseInf,
  CaseRegionRank,
  CaseToAdd,
  CaseWarning,
  HelpResident,
  PoliceAlert,
  PushNode,
  PushTask,
} from './records'

type Id = { id: string }
type Text = string | undefined

/** Empty texts ask for everything. */
export interface CaseListQuery extends Partial<PageQuery> {
  status?: 0
  caseTypeId?: Text
  happenRegionCode?: Text
  regionCode?: Text
  /** 0: only what belongs to the region itself and to none below it. */
  izOwnLevel?: 0 | 1
  /** 0 in a grid, 1 in none. */
  izReGrid?: Text
  happenTimeS?: Text
  happenTimeE?: Text
  /** When the case was entered. */
  createTimeS?: Text
  createTimeE?: Text
  /** Who entered it. */
  orgId?: Text
  /** Its grid, however the caller names it. */
  gridId?: Text
  happenGridId?: Text
  reGrid?: Text
  /** Part of the address or the description. */
  filter?: Text
  /** Part of a party's name, mobile number or identity number. */
  partyKeySearch?: Text
}

interface PartyQuery {
  caseTypeId: string
  happenRegionCode: string
  happenTimeS: string
  happenTimeE: string
  createTimeS: string
  createTimeE: string
}
type Group = { name: string; ct: number | string }
type NodeQuery = PageQuery & { filter?: Text }
const action = (path: string) => post<StepOpinion, null>(path)

/** Cases of the three watched kinds, the risks pushed to those who must act, and police alerts. */
export const focusCase = defineApi('loginJCZL', {
  queryCaseList: get.page<CaseListQuery, CaseInf>('/case-inf/manage/query'),
  viewCaseDetail: get<Id, CaseInf>('/case-inf/manage/detail/:id'),
  addCase: post<CaseToAdd, null>('/case-inf/manage/add'),
  updateCase: post<CaseToAdd & Id>('/case-inf/manage/edit/:id'),
  deleteCase: post<Id>('/case-inf/manage/del/:id'),

  queryPartyAgeGroup: ask.list<PartyQuery, Group>('/case-inf/manage/stat/query-party-age-group'),
  queryPartyAreaGroup: ask.list<PartyQuery, Group>('/case-inf/manage/stat/query-party-area-group'),
  queryPartyGenderGroup: ask.list<PartyQuery, Group>('/case-inf/manage/stat/query-party-gender-group'),
  queryRankByXz: ask.list<{ code: string; limit: number }, CaseRegionRank>(
    '/case-inf/manage/stat/query-rank-by-xz',
  ),
  /** Border and public-security police stations by the cases they entered. */
  queryPoliceByXz: ask.list<
    { code: string; policeType: 'BJPCS' | 'ZAPCS' },
    { orgId: string; orgName: string; ct: number }
  >('/case-inf/manage/stat/query-police-rank', { counts: ['ct'] }),

  caseInfWarning: post<Record<string, unknown>>('/case-inf-warn/warn'),
  queryCaseInfWarningList: get.page<{ bizId: string }, CaseWarning>('/case-inf-warn/query'),
  viewCaseInfWarningDetail: ask<Id>('/case-inf-warn/view/:id'),
  queryCaseInfWarningDaiBanList: get.page<NodeQuery, PushNode>('/case-inf-warn-flow/info/query-daiban'),
  queryCaseInfWarningYiBanList: get.page<NodeQuery, PushNode>('/case-inf-warn-flow/info/query-yiban'),
  queryCaseInfDealTimeLine: get.list<Id, TimelineEntry>('/case-inf-warn-flow/info/query-bizid/:id'),
  warningShangBao: action('/case-inf-warn-flow/operation/shangbao'),
  warningBanJie: action('/case-inf-warn-flow/operation/banjie'),
  dealWarningTask: action('/case-inf-warn-flow/operation/handle-sub-task'),
  finishWarningTask: action('/case-inf-warn-flow/operation/finish-task'),
  warningTurnNeedHelp: post<StepOpinion & { helpResidents: HelpResident[] }, null>(
    '/case-inf-warn-flow/operation/turn-need-help',
  ),
  publishWarningTask: post<PushTask, null>('/case-inf-warn-flow/operation/release-task'),

  queryPoliceCaseInfList: get.page<
    Partial<PageQuery> & {
      status?: 0
      regionCode?: Text
      happenGridId?: Text
      policeSituationTimeE?: Text
      filter?: Text
    },
    PoliceAlert
  >('/case-inf/police-detail/query'),
  viewPoliceCaseInfDetail: get<Id, PoliceAlert>('/case-inf/police-detail/detail/:id'),
})
