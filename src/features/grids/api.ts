import { ask, defineApi, get, post } from '@/backend/api'
import type { PageQuery } from '@/backend/envelope'
import type { FlowNode } from '@/backend/flowNode'
import type { TimelineEntry } from '@/backend/records'
import type { EvaluationYear } from '@/ui/evaluations'
import type { GridTurnApply, GridTurnDecision, SentGridTurn } from '../grid-levels/records'
import type {
  Grid,
  GridMember,
  GridRelatedInfo,
  GridResident,
  IndustryPlace,
  PlaceEvaluation,
  ResidentQuery,
} from './records'

type Params = Record<string, unknown>
type Id = { id: string }

export interface GridQuery extends Partial<PageQuery> {
  /** The region whose grids are listed, with everything below it. */
  code?: string | undefined
  gridType?: string | number | undefined
  /** Several types, parted by commas. */
  gridTypeList?: string | undefined
  gridId?: string | undefined
  gridCode?: string | undefined
  /** Part of the grid's name. */
  filter?: string | undefined
  gridName?: string | undefined
  /** Part of the name of one of its grid members. */
  gridManagerName?: string | undefined
  /** Whether a renovation was carried out: YES, NO, or empty. */
  izGridReformRecord?: string | undefined
  /** When the grid was created. */
  startTime?: string | undefined
  endTime?: string | undefined
}

interface TurnQuery extends Partial<PageQuery> {
  applyUserId?: string
  regionCode?: string
  /** Part of the grid's name. */
  name?: string
}
interface TurnNodeQuery extends Partial<PageQuery> {
  confirmOrgId?: string
  /** Part of the grid's name. */
  filter?: string
}
type TurnNode = FlowNode<GridTurnApply>

interface PersonQuery extends Partial<PageQuery> {
  /** The region, with everything below it. */
  code?: string | undefined
  gridId?: string | undefined
  /** Part of the name, the identity number or the mobile number. */
  filter?: string | undefined
  status?: 0
}

interface PlaceQuery extends Partial<PageQuery> {
  code?: string | undefined
  gridId?: string | undefined
  /** Part of the grid's or the place's name. */
  filter?: string | undefined
  status?: 0
}

/** Persons by age band or by sex. */
type Group = { name: string; ct: number }
/** Regions with the most grids or residents first. */
interface RankQuery {
  code: string
  limit: number
}
type GridRank = { region: string; regionCode: string; gridCount: number }
type ResidentRank = { region: string; regionCode: string; grCount: number }

export const gridApi = defineApi('loginJCZL', {
  queryGridList: get.page<GridQuery, Grid>('/grid/query'),
  viewGridDetailNew: get<Id, Grid>('/grid/detail/:id'),
  queryGridRelatedInfo: get<Id, GridRelatedInfo>('/grid/grid-related-info/:id'),
  /** The grids that the user answers for. */
  queryGridResponsible: get.page<GridQuery, Grid>('/responsible-person/query-grid'),

  queryGridManagerList: get.page<PersonQuery, GridMember>('/grid/manager/query'),
  queryGridResidentList: get.page<PersonQuery & Partial<ResidentQuery>, GridResident>('/grid/resident/query'),
  releveGridResident: post<Id, null>('/grid/resident/del/:id'),
  addGridResident: post<Params>('/grid/resident/add'),

  // The type of a grid changes by an application that its township approves in two stages.
  gridDynamicApply: post<SentGridTurn, null>('/grid/dynamic-turn/apply'),
  adjustApplyList: get.page<TurnQuery, GridTurnApply>('/grid/dynamic-turn/apply-query'),
  viewApplyDetail: ask<Id, GridTurnApply>('/grid/dynamic-turn/apply-view/:id'),
  adjustDaiBanList: get.page<TurnNodeQuery, TurnNode>('/grid/dynamic-turn/query-daiban'),
  adjustYiBanList: get.page<TurnNodeQuery, TurnNode>('/grid/dynamic-turn/query-yiban'),
  queryDynamicTurn: get.list<Id, TimelineEntry>('/grid/dynamic-turn/query-bizid/:id'),
  queryNodeList: get.list<Id, TurnNode>('/grid/dynamic-turn/query-node-list/:id'),
  queryNodeOneDetail: get<Id, TurnNode>('/grid/dynamic-turn/query-node-one/:id'),
  dynamicTurnZZZX: post<GridTurnDecision, null>('/grid/dynamic-turn/analysis-zzzx'),
  gridDynamicShenPizffsj: post<GridTurnDecision, null>('/grid/dynamic-turn/shenpi-zffsj'),
  dynamicTurnFirstAudit: post<Params, null>('/grid/dynamic-turn/first-audit'),
  dynamicTurnDynamicTurn: post<Params, null>('/grid/dynamic-turn/dynamic-turn'),
  gridDynamicAnalysisZzzx: post<Params>('/grid/dynamic-turn/analysis-zzzx'),
  gridDynamicAnalysisZffsj: post<Params>('/grid/dynamic-turn/shenpi-zffsj'),
  applyQueryEvaluation: get<Id>('/grid/dynamic-turn/apply-query-evaluation/:id'),

  queryGMAgeGroup: ask.list<{ regionCode: string }, Group>('/grid/person-stat/query-gm-age-group'),
  queryGMGenderGroup: ask.list<{ regionCode: string }, Group>('/grid/person-stat/query-gm-gender-group'),
  queryGRAgeGroup: ask.list<{ regionCode: string }, Group>('/grid/person-stat/query-gr-age-group'),
  queryGRgendergroup: ask.list<{ regionCode: string }, Group>('/grid/person-stat/query-gr-gender-group'),
  queryGridRankxz: ask.list<RankQuery, GridRank>('/grid/person-stat/query-grid-rank-xz'),
  queryGRRankxz: ask.list<RankQuery, ResidentRank>('/grid/person-stat/query-gr-rank-xz'),
  queryGridRankcun: ask.list<RankQuery, GridRank>('/grid/person-stat/query-grid-rank-cun'),
  queryGRRankcun: ask.list<RankQuery, ResidentRank>('/grid/person-stat/query-gr-rank-cun'),

  getAddGridListInWgy: get<Params>('/grid/apply-join-grid/query-wgy'),
  ApplyJoinGridDetail: get<Id>('/grid/apply-join-grid/detail/:id'),
  verifyApplyPass: post<Params>('/grid/apply-join-grid/verify-apply-pass'),
  verifyApplyRejection: post<Params>('/grid/apply-join-grid/verify-apply-rejection'),
  queryGridHouseList: get<Params>('/grid/household/query'),
  addGrIdHouse: post<Params>('/grid/household/add'),
  viewGridHouseDetail: get<Id>('/grid/household/detail/:id'),
  updateGridHouse: post<Params & Id>('/grid/household/edit/:id'),
  releveGridHouse: post<Id>('/grid/household/del/:id'),
  getGridHouseFamilyList: get<Id>('/grid/household/family-list/:id'),
})

/** Places of business with their quarterly evaluations. */
export const industryPlaceApi = defineApi('loginJCZL', {
  getEnterpriseList: get.page<PlaceQuery, IndustryPlace>('/grid/industry-place/query'),
  addEnterprise: post<IndustryPlace, null>('/grid/industry-place/add'),
  editEnterprise: post<IndustryPlace, null>('/grid/industry-place/edit/:id'),
  getEnterpriseDetail: get<Id, IndustryPlace>('/grid/industry-place/detail/:id'),
  deleteEnterprise: post<Id, null>('/grid/industry-place/del/:id'),
  getEvaluationList: get<Id>('/grid/industry-place/query-evaluation-log/:id'),
  getEvaluationJson: get.list<Id, EvaluationYear>('/grid/industry-place/query-json-log/:id'),
  addEvaluation: post<PlaceEvaluation, null>('/grid/industry-place/add-evaluation'),
})
