/*
 * Declares the requests for official documents, with the types of what is sent and what comes
 * back. Outgoing documents are written, changed and deleted under `fw`; `handle` lists the records
 * and takes what is done with them; `archive` keeps its own entries. Lists come in pages, apart
 * from the sign states of a document, which come as one list.
 */
import { defineApi, get, post } from '@/backend/api'
import type { PageQuery } from '@/backend/envelope'
import type {
  ArchiveOpForm,
  DocArchiveEntry,
  DocHandleRecord,
  DocOrgSignState,
  FlowType,
  FwDocForm,
  FwSignForm,
  OfficialDoc,
  SwConfirmForm,
  SwSignForm,
} from './records'

/**
 * Goes with the paths that contain `:id`.
 */
type Id = { id: string }

export interface DocQuery extends PageQuery {
  /** Part of the title or the number. */
  keyWord?: string
  typeCode?: string
}
/**
 * Shared by the two `handle` lists, which have separate paths but take the same filters;
 * `recordStatus` must be given, unlike the optional ones of `DocQuery`.
 */
type HandleQuery = DocQuery & { recordStatus: number }

/** Official documents: outgoing ones, what each receiver does with them, and the archive. */
export const officialDocApi = defineApi('loginJCZL', {
  geFWList: get.page<DocQuery & { signStatus: string; docStatus: string }, OfficialDoc>(
    '/official-doc/fw/query-page',
  ),
  handleFWNG: post<FwDocForm, null>('/official-doc/fw/add'),
  handleEditFW: post<FwDocForm, null>('/official-doc/fw/edit/:id'),
  handleDeleteFW: post<Id, null>('/official-doc/fw/del/:id'),
  docDetail: get<Id, OfficialDoc>('/official-doc/fw/view/:id'),
  querySWSignDetail: get.list<Id, DocOrgSignState>('/official-doc/fw/query-sw-sign/:id'),

  getDaibanList: get.page<HandleQuery, DocHandleRecord>('/official-doc/handle/query-daiban-page'),
  getYibanList: get.page<HandleQuery, DocHandleRecord>('/official-doc/handle/query-yiban-page'),
  viewDocRecordDetail: get<Id, DocHandleRecord>('/official-doc/handle/record-detail/:id'),
  handleFWSign: post<FwSignForm, null>('/official-doc/handle/fw-sign'),
  handleSWSign: post<SwSignForm, null>('/official-doc/handle/sw-sign'),
  handleSWBL: post<SwConfirmForm, null>('/official-doc/handle/sw-banli'),
  handleSWSY: post<SwConfirmForm, null>('/official-doc/handle/sw-read'),

  getArchiveList: get.page<DocQuery & { flowType: FlowType }, DocArchiveEntry>(
    '/official-doc/archive/query-page',
  ),
  handleArchive: post<ArchiveOpForm, null>('/official-doc/archive/archive-op'),
  viewArchiveDetail: get<Id, DocArchiveEntry>('/official-doc/archive/archive-detail/:id'),
})
