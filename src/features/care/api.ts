/*
 * Describes the backend's endpoints for persons needing help, from the ledger and the reports that
 * lead there to class changes, ratings and records of help. An entry joins a path to the type of
 * what is sent and, where given, of what comes back; `defineApi` turns a group of entries into
 * callable functions. Nothing is computed or remembered here: callers such as `whyReported` pass
 * the promise to `dataOf` and read the rows of a paged answer from `content`. Some endpoints stand
 * in several groups under different names, so a change of path or type may concern more than one
 * entry.
 */
import { ask, defineApi, get, post } from '@/backend/api'
import type { PageQuery } from '@/backend/envelope'
import type { FlowNode } from '@/backend/flowNode'
import type { TimelineEntry } from '@/backend/records'
import type { CaseInf } from '../cases/records'
import type { DisputesInfo } from '../disputes/records'
import type { EventReport } from '../events/records'
import type {
  ConfirmedDecision,
  ConfirmedDetail,
  DynamicTurnApply,
  DynamicTurnForm,
  EffectEvaluateRecord,
  FirstEntryReport,
  HelpRecord,
  HelpRecordForm,
  MaskedResident,
  NeedHelpConfirmed,
  NeedHelpResident,
  NeedHelpResidentForm,
  ResponsibleSlot,
  StabilityDetail,
  StabilityLevel,
  StabilityType,
  TurnAnalysis,
  TurnApproval,
  TurnStatus,
} from './records'

/**
 * Accepts any keys with any values, so the compiler reports neither a missing nor a misspelt
 * field. `Params & Id` demands at least the id.
 */
type Params = Record<string, unknown>
/**
 * Goes with the paths that end in `:id`; the key has to bear the same name as that segment.
 */
type Id = { id: string }

/** Empty texts ask for everything. */
export interface PersonQuery extends Partial<PageQuery> {
  /** 0: in the ledger. */
  status?: 0
  /**
   * `placeOf` sets this to the user's own region together with `status: 0`, which is why somebody
   * in another region's ledger doesn't stop a report. Without it the question is no longer bound
   * to that region.
   */
  regionCode?: string | undefined
  /** "YES": only who belongs to the region itself and to no grid or region below it. */
  currentLevel?: string | undefined
  /**
   * The explicit `undefined` in these fields lets a form hand over a filter that isn't set, even
   * under compiler settings that tell a missing key from an undefined one.
   */
  name?: string | undefined
  /** Part of the name, the mobile number or the identity number. */
  searchKey?: string | undefined
  mobile?: string | undefined
  /**
   * A filter, not a guarantee about the row that comes back: `placeOf` asks for a single row by
   * this number and still compares the row's own number before it believes the match.
   */
  idCard?: string | undefined
  helpLevel?: string | undefined
  helpTypeDetail?: string | undefined
  /** Whether he was helped, and whether he has responsible persons: 0 yes, 1 no. */
  izHelpRecord?: string | number | undefined
  /**
   * Since 0 means yes, a caller must not drop these two filters by truthiness: the number 0 asks
   * for those who have somebody responsible, and would be lost as if nothing had been chosen.
   */
  izResponsiblePerson?: string | number | undefined
  /** When he was entered. */
  startTime?: string | undefined
  /**
   * Both ends of the period are plain strings, so the type catches neither a wrong format nor an
   * end before the start.
   */
  endTime?: string | undefined
  /** His grid, however the caller names it. */
  reGridId?: string | undefined
  /**
   * To the compiler this and `reGridId` are separate keys, and setting one doesn't set the other.
   */
  gridId?: string | undefined
  /** The organisation of a user who answers for him. */
  orgId?: string | undefined
  /** Who asks. */
  roleId?: string | undefined
}

/**
 * Unlike the filters of `PersonQuery`, these four keys are required. A caller without a choice
 * still has to pass a string for each.
 */
interface GroupQuery {
  regionCode: string
  helpLevel: string
  createTimeS: string
  createTimeE: string
}
/**
 * The statistics by age, area and gender answer in this one shape, so code that shows one of them
 * can show the others.
 */
type Group = { name: string; ct: number }
/**
 * Serves both rankings, whose rows differ in the figure: one gives `total`, the other
 * `helpAvgPer`. Code that switches between them has to switch the field too.
 */
interface RankQuery {
  code: string
  limit: number
}

/**
 * Shared by the lists of proposals and of reports. `whyReported` puts an identity number into
 * `filter`, sorts by `-createdDate` and takes one row, so only the newest match decides whether a
 * report is still open.
 */
export interface ConfirmedQuery extends Partial<PageQuery> {
  /**
   * 0 is a real state, which `whyReported` counts as open just like 1. Compare with `undefined` or
   * the empty text to see whether a filter is set.
   */
  flowStatus?: string | number | undefined
  /** Part of the name, the mobile number or the identity number. */
  filter?: string | undefined
  currentRoleId?: string | undefined
  /** The organisation that reported, or the one that decides. */
  entryOrgId?: string | undefined
  confirmOrgId?: string | undefined
}

/**
 * Each key is optional, those of `PageQuery` included, so an empty object is a valid query to the
 * compiler.
 */
interface ApplyQuery extends Partial<PageQuery> {
  bizId?: string | undefined
  status?: number | undefined
  applyUserId?: string | undefined
  regionCode?: string | undefined
  name?: string | undefined
  size?: number | undefined
}
/**
 * Used for open and finished steps alike; which of the two come back depends on the endpoint, not
 * on a field in here.
 */
type NodeQuery = Partial<PageQuery> & { sourceUserName?: string | undefined }
/**
 * A step of the approval that carries the application it belongs to, so lists of steps and single
 * steps are typed alike.
 */
type TurnNode = FlowNode<DynamicTurnApply>

/** A class is adjusted by an application that the township approves in two stages. */
const turns = {
  applyDynamicTurn: post<DynamicTurnForm, null>('/level/need-help-resident/dynamic-turn/apply'),
  querydyNamicTurn: get.list<Id, TimelineEntry>('/level/need-help-resident/dynamic-turn/query-bizid/:id'),
  queryNodeList: get.list<Id, TurnNode>('/level/need-help-resident/dynamic-turn/query-node-list/:id'),
  queryNodeOneDetail: get<Id, TurnNode>('/level/need-help-resident/dynamic-turn/query-node-one/:id'),
  dynamicTurnFirstAudit: post<Params>('/level/need-help-resident/dynamic-turn/first-audit'),
  dynamicTurnDynamicTurn: post<Params>('/level/need-help-resident/dynamic-turn/dynamic-turn'),
}
/**
 * Kept outside the groups because two of them offer it: as `handleDynamTurnApply` in
 * `dynamicTurnApi` and as `dynamicAnalysisZzzx` in `levelApi`. One constant keeps path and types
 * the same for both.
 */
const analysis = post<TurnAnalysis, null>('/level/need-help-resident/dynamic-turn/analysis-zzzx')
/**
 * Also offered twice, as `approvalDynamicTurnApply` and `dynamicShenpiZzzx`. It takes a
 * `TurnApproval`, not the `TurnAnalysis` of the step above, so the two can't be exchanged.
 */
const approval = post<TurnApproval, null>('/level/need-help-resident/dynamic-turn/shenpi-zffsj')
/**
 * Lists whole applications, whereas `openNodes` and `doneNodes` list steps that carry one. A row
 * from here therefore has another shape than a row from those.
 */
const applications = get.page<ApplyQuery, DynamicTurnApply>(
  '/level/need-help-resident/dynamic-turn/apply-query',
)
/**
 * The id is that of the application. `queryNodeOneDetail` has the same parameter type but answers
 * with a step, so the compiler won't notice an id passed to the wrong one.
 */
const application = ask<Id, DynamicTurnApply>('/level/need-help-resident/dynamic-turn/apply-view/:id')
/**
 * Steps still to be dealt with. Dealing with one may move it to `doneNodes`, so a page that shows
 * both has to ask for both again.
 */
const openNodes = get.page<NodeQuery, TurnNode>('/level/need-help-resident/dynamic-turn/query-daiban')
const doneNodes = get.page<NodeQuery, TurnNode>('/level/need-help-resident/dynamic-turn/query-yiban')

/**
 * The spread brings in the shared entries under their own names. In an object literal the later
 * key wins: an entry added below with such a name would replace the shared one, while in
 * `levelApi` the spread would replace entries standing above it.
 */
export const dynamicTurnApi = defineApi('loginJCZL', {
  ...turns,
  checkIzTurn: ask<Params>('/level/need-help-resident/dynamic-turn/check-iz-turn'),
  checkTurnStatus: ask<Id, TurnStatus>('/level/need-help-resident/dynamic-turn/check-turn-status/:id'),
  handleDynamTurnApply: analysis,
  approvalDynamicTurnApply: approval,
  getDynamicTurnApplyList: applications,
  getDynamicTurnApplyDetail: application,
  getDynamicTurnApplyDaiBanList: openNodes,
  getDynamicTurnApplyYiBanList: doneNodes,
})

/** Persons needing help with everything filed about them, and the classes of persons and places. */
export const levelApi = defineApi('loginJCZL', {
  getStabilityTypeList: get.list<void, StabilityType>('/level/dict-stability-type/query-all'),
  getStabilityLevelList: get.list<{ typeId: string }, StabilityLevel>(
    '/level/dict-stability-level/query-all',
  ),
  /** Of a class, or of a whole type. */
  getStabilityDetailList: get.list<{ typeId?: string; levelId?: string }, StabilityDetail>(
    '/level/dict-stability-detail/query-all',
  ),
  /** The details of all classes of persons. */
  getStabilityDetail: get<void, { data: { detailId: string; name: string }[] }>(
    '/command-centre/990800000000/need-help-resident',
  ),

  queryNeedHelpResidentList: get.page<PersonQuery, NeedHelpResident>('/level/need-help-resident/query'),
  queryHelpDynamicsList: get.page<PersonQuery, NeedHelpResident>('/level/need-help-resident/query'),
  queryNeedHelpResidentListByDesensitization: get<
    PersonQuery,
    { data: MaskedResident[]; totalElements: number; totalPages: number }
  >('/level/need-help-resident/query-by-desensitization'),
  /** Persons by class. */
  queryNeedHelpResidentType: get<void, { one: number; two: number; three: number }>(
    '/level/need-help-resident/query-type',
    { counts: ['one', 'two', 'three'] },
  ),
  /** The persons that the user answers for. */
  queryHelpDyResponsible: get.page<PersonQuery, NeedHelpResident>(
    '/level/need-help-resident/query_by_responsible',
  ),
  addNeedHelpResident: post<NeedHelpResidentForm, null>('/level/need-help-resident/add'),
  updateNeedHelpResident: post<NeedHelpResidentForm & Id, null>('/level/need-help-resident/edit/:id'),
  viewNeedHelpResident: ask<Id, NeedHelpResident>('/level/need-help-resident/view/:id'),
  releveNeedHelpResident: post<Id, null>('/level/need-help-resident/delete/:id'),
  /** What an identity number is involved in. */
  queryAllPersonCase: get<
    { idCard: string },
    { eventReports: EventReport[]; disputesInfos: DisputesInfo[]; caseInfs: CaseInf[] }
  >('/disputes/disputes-info/detail/query-all-Case'),

  needHelpQueryAgeGroup: ask.list<GroupQuery, Group>('/level/need-help-resident/stat/query-age-group'),
  needHelpQueryAreaGroup: ask.list<GroupQuery, Group>('/level/need-help-resident/stat/query-area-group'),
  needHelpQueryGenderGroup: ask.list<GroupQuery, Group>('/level/need-help-resident/stat/query-gender-group'),
  needHelpQueryRankTotalXZ: ask.list<RankQuery, { code: string; name: string; total: number }>(
    '/level/need-help-resident/stat/query-rank-total-xz',
  ),
  needHelpQueryRankPerXZ: ask.list<RankQuery, { code: string; name: string; helpAvgPer: number }>(
    '/level/need-help-resident/stat/query-rank-per-xz',
  ),

  queryFocusResidentList: get<Params>('/level/focus-on-resident/query'),
  addFocusResident: post<Params>('/level/focus-on-resident/add'),
  updateFocusResident: post<Params & Id>('/level/focus-on-resident/edit/:id'),
  viewFocusResident: ask<Id>('/level/focus-on-resident/view/:id'),
  releveFocusResident: post<Id>('/level/focus-on-resident/delete/:id'),
  queryIndustryPlaceList: get<Params>('/level/focus-on-industry-place/query'),
  queryFocusPlaceList: get<Params>('/level/focus-on-industry-place/query'),
  addFocusPlace: post<Params>('/level/focus-on-industry-place/add'),
  updateFocusPlace: post<Params & Id>('/level/focus-on-industry-place/edit/:id'),
  viewFocusPlace: ask<Id>('/level/focus-on-industry-place/view/:id'),
  releveFocusPlace: post<Id>('/level/focus-on-industry-place/delete/:id'),

  queryListBizIdGroupSort: get.list<Id, ResponsibleSlot>(
    '/responsible-person/query-list-bizId-group-sort/:id',
  ),

  ...turns,
  dynamicAnalysisZzzx: analysis,
  dynamicShenpiZzzx: approval,
  adjustApplyList: applications,
  viewApplyDetail: application,
  adjustDaiBanList: openNodes,
  adjustYiBanList: doneNodes,

  needHelpResidentWarning: post<
    { bizId: string; warnContentCode: string; targetUserIds: string[]; warnContent?: string },
    null
  >('/level/need-help-resident/warn/warn'),
  earlyWarningList: get.page<PageQuery & { bizId: string }, unknown>('/level/need-help-resident/warn/query'),
  earlyWarningDetail: ask<Id>('/level/need-help-resident/warn/view/:id'),

  /** Parties of disputes that are proposed for the ledger. */
  getConfirmedList: get.page<ConfirmedQuery, NeedHelpConfirmed>('/level/need-help-resident/confirmed/query'),
  dealConfirmed: post<ConfirmedDecision, null>('/level/need-help-resident/confirmed/deal/:id'),
  deleteConfirmed: post<Id, null>('/level/need-help-resident/confirmed/delete/:id'),
  viewConfirmedDetail: ask<Id, NeedHelpConfirmed>('/level/need-help-resident/confirmed/view/:id'),
})

/** The way of a report through the township's centre and its deputy secretary. */
export const needHelpConfirmedApi = defineApi('loginJCZL', {
  handleHelpResidentNeedTodo: post<ConfirmedDecision, null>(
    '/level/need-help-resident/confirmed/zzzxzr/deal/:id',
  ),
  getHelpResidentNeedTodoDetail: get<Id, ConfirmedDetail>(
    '/level/need-help-resident/confirmed/zffsj/view/:id',
  ),
  approvalHelpResidentNeedTodo: post<ConfirmedDecision, null>(
    '/level/need-help-resident/confirmed/zffsj/deal/:id',
  ),
  /** What an organisation has reported, or was to decide. */
  getHelpResidentReportList: get.page<ConfirmedQuery, NeedHelpConfirmed>(
    '/level/need-help-resident/confirmed/query/current-org',
  ),
  getHelpResidentTodoList: get.page<ConfirmedQuery, NeedHelpConfirmed>(
    '/level/need-help-resident/confirmed/query/daiban',
  ),
  getHelpResidentDoneList: get.page<ConfirmedQuery, NeedHelpConfirmed>(
    '/level/need-help-resident/confirmed/query/yiban',
  ),

  addNeedHelpResident: post<Params>('/level/need-help-resident/confirmed/add'),
  getHelpResidentNeedTodoList: get<Params>('/level/need-help-resident/confirmed/query/lower-level-region'),
  getHelpResidentDaiBanList: get<Params>('/level/need-help-resident/confirmed/query/current-org'),
})

/**
 * Most of these paths also stand in `levelApi` or `needHelpConfirmedApi`, with other types.
 * `addHelpResident` posts to the same address as `needHelpConfirmedApi.addNeedHelpResident`, but
 * demands a `FirstEntryReport` where that one takes any keys, so a missing field shows at compile
 * time only here.
 */
export const confirmedResidentApi = defineApi('loginJCZL', {
  addHelpResident: post<FirstEntryReport, null>('/level/need-help-resident/confirmed/add'),

  handleHelpResident: post<Params & Id>('/level/need-help-resident/confirmed/deal/:id'),
  getHelpResidentList: get<Params>('/level/need-help-resident/confirmed/query'),
  getHelpResidentAuditList: get<Params>('/level/need-help-resident/confirmed/query-shenhe'),
  deleteHelpResident: post<Id>('/level/need-help-resident/confirmed/delete/:id'),
  viewHelpResident: get<Id, NeedHelpConfirmed>('/level/need-help-resident/confirmed/view/:id'),
})

/** Once a month the help for a person is rated. */
export const effectEvaluateApi = defineApi('loginJCZL', {
  addEffectEvaluate: post<
    {
      /**
       * The person goes into the body under this name, as the path has no `:id`; the two lists
       * below take the same person as `id`.
       */
      needHelpResidentId: string
      /**
       * A plain string, so the caller answers for its format, and the type can't tell whether that
       * month has been rated before.
       */
      yearMonth: string
      /**
       * A record that is read may have an empty code, but an empty one must not be sent as a
       * rating. `Exclude` takes it out of the union: of `'a' | 'b' | ''` there would remain `'a' |
       * 'b'`.
       */
      evaluationCode: Exclude<EffectEvaluateRecord['evaluationCode'], ''>
    },
    null
  >('/level/need-help-resident/effect-evaluate/add'),
  getAllEffectEvaluateRecord: get.list<Id, EffectEvaluateRecord>(
    '/level/need-help-resident/effect-evaluate/query-all-list/:id',
  ),
  /** Those since the last adjustment. */
  getEffectEvaluateRecord: get.list<Id, EffectEvaluateRecord>(
    '/level/need-help-resident/effect-evaluate/query-list/:id',
  ),
})

/** The agreement on the use of personal data. */
export const useProtocolApi = defineApi('loginJCZL', {
  signUseProtocol: post<void, null>('/use-protocol/sign'),
  getUseProtocolStatus: get<void, { izSign: boolean }>('/use-protocol/sign/check'),
})

/**
 * Used for the records of everybody and for the user's own. No field says whose records are meant;
 * that lies in the choice between `queryHelpList` and `queryMyHelpList`.
 */
interface HelpQuery extends Partial<PageQuery> {
  /** The person it is about. */
  stableObjectsId?: string | undefined
  content?: string | undefined
  startTime?: string | undefined
  endTime?: string | undefined
  size?: number | undefined
}

/**
 * Common start of the four paths for this kind of record; with `/query` it gives
 * `/level/need-help-dynamics-record/query`. The other kinds at the end of the group spell out
 * their own paths and don't follow a change here.
 */
const HELP = '/level/need-help-dynamics-record'
/**
 * Reached as `viewDynamicDetailNew` and as `viewHelpDetail`. `viewDynamicDetail`, despite its
 * similar name, asks another endpoint, so an id from these lists doesn't belong there.
 */
const helpDetail = get<Id, HelpRecord>(`${HELP}/view/:id`)
/**
 * Reached as `addNeedHelp` and as `addHelpDynamic`. The answer carries no data, so whoever wants
 * to show the new record has to ask for the list again.
 */
const addHelp = post<HelpRecordForm, null>(`${HELP}/add`)
/** What was done for persons needing help. */
export const helpRecordApi = defineApi('loginJCZL', {
  queryHelpList: get.page<HelpQuery, HelpRecord>(`${HELP}/query`),
  /** What the user himself has written. */
  queryMyHelpList: get.page<HelpQuery, HelpRecord>(`${HELP}/query-my-record`),
  viewDynamicDetailNew: helpDetail,
  addNeedHelp: addHelp,
  viewHelpDetail: helpDetail,
  addHelpDynamic: addHelp,

  // Records of the same kind about others; no page uses them yet.
  queryDynamicList: get<Params>('/level/focus-on-dynamics-record/query'),
  viewDynamicDetail: get<Id>('/level/focus-on-dynamics-record/view/:id'),
  addDynamic: post<Params>('/level/focus-on-dynamics-record/add'),
  updateDynamic: post<Params & Id>('/level/focus-on-dynamics-record/edit/:id'),
  deleteDynamic: post<Params & Id>('/level/focus-on-dynamics-record/delete/:id'),
  queryPropagandaList: get<Params>('/level/propaganda-record/query'),
  queryplaceList: get<Params>('/level/focus-on-industry-place-dynamics-record/query'),
  viewPlaceDetail: get<Id>('/level/focus-on-industry-place-dynamics-record/view/:id'),
  addPlaceDynamic: post<Params>('/level/focus-on-industry-place-dynamics-record/add'),
  addGridDynamic: post<Params>('/level/stable-key-grid-record/add'),
  viewGridDynamic: get<Id>('/level/stable-key-grid-record/view/:id'),
  queryDynamicRecordByMainTaskId: get<Params>('/level/stable-key-grid-record/query-my-record'),
})
