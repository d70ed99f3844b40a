/*
 * Declares the backend calls for migrants, areas and rented houses as tables that pair a path with
 * the types of its request and answer. Migrants and houses go through 'loginJCZL', areas through
 * 'worker'. A name after a colon in a path, such as :id or :sendId, has a member of the same name
 * in the request type, so the two have to be renamed together. Some calls are typed exactly,
 * others take loose parameters and name no answer type, and there the compiler helps little when a
 * field changes.
 */
import { ask, defineApi, get, post } from '@/backend/api'
import type { PageQuery } from '@/backend/envelope'
import type { EvaluationYear } from '@/ui/evaluations'
import type {
  AreaNode,
  HouseToRegister,
  Migrant,
  MigrantConfirmation,
  MigrantForm,
  MigrantLogEntry,
  MigrantSendLog,
  PoliceStation,
  RentalEvaluation,
  RentalHouse,
  RentalToSave,
} from './records'

/**
 * Serves the paths that end in :id. What the id belongs to depends on the call: queryPCSOrgList
 * wants that of a grid, gridRentalHouseDetail that of a house. Both are plain strings, so the
 * compiler can't notice when they are mixed up.
 */
interface Id {
  id: string
}
/**
 * Accepts any field with any value, so a misspelt name still compiles. Joined with Id, as in
 * editRentalHouse, it at least keeps the id required.
 */
type Params = Record<string, unknown>

/** Empty texts ask for everything. */
type MigrantQuery = PageQuery & { filter: string; confirmStatus: number | '' }
/**
 * Both members are required, so a caller who doesn't want to narrow by place passes empty texts
 * instead of leaving them out. The list of confirmations takes the plain MigrantQuery and has no
 * place to narrow by.
 */
type PlacedQuery = MigrantQuery & { regionCode: string; gridId: string }

/** People from elsewhere: registered by grids, who check on them and tell the police station. */
export const migrantsApi = defineApi('loginJCZL', {
  queryGridMigrants: get.page<PlacedQuery, Migrant>('/grid/migrants/query'),
  addGridMigrants: post<MigrantForm, null>('/grid/migrants/add'),
  editGridMigrants: post<MigrantForm & Pick<Migrant, 'id' | 'sendFlag'>, null>('/grid/migrants/edit/:id'),
  gridMigrantsDetail: get<Id, Migrant>('/grid/migrants/detail/:id'),

  /** Whether they are still there. */
  queryGridMigrantsConfirmList: get.page<MigrantQuery, Migrant>('/grid/migrants/query-confirm'),
  confirmGridMigrants: post<MigrantConfirmation, null>('/grid/migrants/confirm'),
  queryConfirmLog: get.list<Id, unknown>('/grid/migrants/query-confirm-log/:id'),

  addReviewLog: post<{ mainId: string; content: string }, null>('/grid/migrants/manage/add-review'),
  queryReviewLog: get.list<Id, MigrantLogEntry>('/grid/migrants/manage/query-review-log/:id'),
  queryUpdateLog: get.list<Id, MigrantLogEntry>('/grid/migrants/manage/query-update-log/:id'),

  /** What police stations are told, and what they have looked at. */
  addSengLog: post<{ mainId: string; content: string; orgIdList: string[] }, null>(
    '/grid/migrants/manage/add-send',
  ),
  querySendLogByOrg: get.page<PlacedQuery, MigrantSendLog>('/grid/migrants/manage/query-send-log-by-org'),
  viewSendLog: ask<Id, null>('/grid/migrants/manage/view-send-log/:id'),
  /** The police stations of a grid, the one in charge first. */
  queryPCSOrgList: get.list<Id, PoliceStation>('/system/org/config/organization/by-grid-id/:id'),

  migrantsEvaluation: post<Params>('/grid/migrants/evaluation'),
  queryEvaluationLog: get<Id>('/grid/migrants/query-evaluation-log/:id'),
  querySendLog: get<Id>('/grid/migrants/manage/query-send-log/:id'),
})

/** The country's areas, as the worker backend keeps them. */
export const commonToolApi = defineApi('worker', {
  getAreaCounty: get<void, AreaNode>('/register-server/api/common-tool/v1/area-county'),

  getAreaTree: get<Params>('/register-server/api/common-tool/v1/area-tree'),
  getAreaTreeCountry: get<Params>('/register-server/api/common-tool/v1/area-tree-county'),
  getAreaListOutside: get<Params>('/register-server/api/common-tool/v1/area-tree-outside'),
  getNearbyCheckpoint: get<Params>('/register-server/api/common-tool/v1/nearby-checkpoint'),
  getOrganizationTreeByAreaCode: get<{ code: string }>('/api/common-tool/v1/organization-tree/:code'),
})

/**
 * Unlike confirmStatus of the migrants, status has to be a number here: an empty text doesn't
 * compile, so a caller has to choose a status for each query.
 */
type HouseQuery = PageQuery & { status: number; regionCode: string; filter: string }
/**
 * Picked from HouseToRegister, so that a member renamed there fails to compile here instead of
 * drifting apart. In addOwnerAndHouse these four stand at the top level of the request, beside
 * rentalHouseList and rentalHouseVO, whose houses are of the type that has the same four members.
 * Whoever changes an owner's details before sending has to keep in mind that they can occur in all
 * three places.
 */
type Owner = Pick<
  HouseToRegister,
  'houseOwnerName' | 'houseOwnerIdCard' | 'houseOwnerMobile' | 'houseOwnerIdCardImageId'
>

/** Rented houses with their owners, tenants and evaluations. */
export const rentalHouseApi = defineApi('loginJCZL', {
  queryRentalHouseList: get.page<HouseQuery, RentalHouse>('/rental-house/house/query'),
  /** The house travels twice. */
  addOwnerAndHouse: post<
    Owner & { rentalHouseList: HouseToRegister[]; rentalHouseVO: HouseToRegister },
    null
  >('/rental-house/owner/add-owner-and-house'),
  gridRentalHouseDetail: get<Id, RentalHouse>('/rental-house/house/view/:id'),
  getGridRentalHouseEvaluationList: get.list<Id, EvaluationYear>('/rental-house/house/query-json-log/:id'),
  addRentalHouseEvaluation: post<RentalEvaluation, null>('/rental-house/house/add-evaluation/'),
  saveHouseRecord: post<RentalToSave, null>('/rental-house/record/save'),
  /** The station that is told about a house opens it with this. */
  pcsHandleInfo: ask<{ sendId: string }, { rentalHouse: RentalHouse; sendUserName: string }>(
    '/rental-house/send-log/view-send-log/:sendId',
  ),

  getTenantList: get<{ houseId: string }>('/rental-house/tenant/query-house-record'),
  getHouseRecordList: get<{ houseId: string }>('/rental-house/record/query'),
  addRentalHouse: post<Params>('/rental-house/house/add'),
  editRentalHouse: post<Params & Id>('/rental-house/house/edit/:id'),
  deleteRentalHouse: post<Params & Id>('/rental-house/house/delete/:id'),
  addRentalHouseTenant: post<Params>('/rental-house/tenant/add'),
  saveOwnerAndHouse: post<Params>('/rental-house/owner/save-house-owner'),
  saveRentalHouse: post<Params>('/rental-house/house/save-rental-house'),
})
