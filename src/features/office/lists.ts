/*
 * Describes the document lists as data, one entry for each page, so that a single list view can
 * serve them all. An entry has its texts, its tabs with a loader each, and a function that turns
 * the id of a row into the page to open. The loaders call officialDocApi with the filter of their
 * step or archive and pass the reply through shown, which brings documents and records alike into
 * one row shape. The work lists differ only in step, titles and target page and so come from one
 * builder.
 */
import type { PagedReply, ReplyEnvelope } from '@/backend/envelope'
import { otherOrg } from '@/backend/me'
import type { PagePath, QueryValues } from '@/kit/pages'
import type { FactRow } from '@/ui/facts'
import { officialDocApi, type DocQuery } from './api'
import {
  doneStatus,
  receiversOf,
  steps,
  type DocHandleRecord,
  type FlowType,
  type OfficialDoc,
  type OpenStatus,
} from './records'

/** A row of any list of documents. */
interface ListedDocument {
  /**
   * What open receives: the id of the document in the list of sent ones, the id of the record in
   * the others. The two are not interchangeable.
   */
  id: string
  doc: OfficialDoc
  state: string | undefined
  facts: Record<string, FactRow['value']>
}

interface DocumentList {
  search: string
  empty: string
  /** Without a title there is only one. */
  tabs: { title: string; load: (query: DocQuery) => Promise<ReplyEnvelope<PagedReply<ListedDocument>>> }[]
  open: (id: string) => [PagePath, QueryValues]
}

/**
 * Keeps the rest of the envelope, so a failed reply still reaches the caller as one. Where data is
 * null the page becomes empty, with both totals 0 and no rows.
 */
async function shown<Row>(
  reply: Promise<ReplyEnvelope<PagedReply<Row> | null>>,
  show: (row: Row) => ListedDocument,
): Promise<ReplyEnvelope<PagedReply<ListedDocument>>> {
  const { data, ...envelope } = await reply
  return {
    ...envelope,
    data: { totalElements: 0, totalPages: 0, ...data, content: (data?.content ?? []).map(show) },
  }
}

/** What waits for the user in a step, and what is done. */
const work = (
  step: OpenStatus,
  titles: [open: string, done: string],
  page: PagePath,
  /** Where a document tells more than its tab. */
  stateOf?: (record: DocHandleRecord, isDone: number) => string | undefined,
): DocumentList => ({
  search: '请输入公文标题、文号进行搜索',
  empty: '无待办记录',
  tabs: titles.map((title, isDone) => ({
    title,
    // isDone is the index of the title: 0 loads what is open, 1 what is done. The order of the two
    // titles therefore decides which query runs.
    load: (query) =>
      shown(
        isDone
          ? officialDocApi.getYibanList({ ...query, recordStatus: doneStatus(step) })
          : officialDocApi.getDaibanList({ ...query, recordStatus: step }),
        (record) => {
          const { id, officialDoc: doc, toOrgId: receiveOrgId } = record
          // The handling unit is named only when otherOrg finds one; otherwise the row has no such
          // fact.
          const org = otherOrg({ receiveOrgId })
          return {
            id,
            doc,
            state: stateOf?.(record, isDone) || title,
            facts: { 发文单位: doc.orgName, ...(org && { 办理单位: org.name }) },
          }
        },
      ),
  })),
  open: (recordId) => [page, { recordId }],
})

const archive = (title: string, flowType: FlowType) => ({
  title,
  load: (query: DocQuery) =>
    shown(officialDocApi.getArchiveList({ ...query, flowType }), ({ id, officialDoc: doc, createdDate }) => ({
      id,
      doc,
      state: title,
      facts: { 发文单位: doc.orgName, 归档时间: createdDate },
    })),
})

/** The lists of official documents by their pages. */
export const documentLists: { [Path in PagePath]?: DocumentList } = {
  '/office/documentFlow/send/index': {
    search: '请输入公文标题进行搜索',
    empty: '无发文记录',
    tabs: [
      {
        title: '',
        // Archived wins over any decision. Without a description, even an empty one, the text
        // names the signer, and with no name either it reads 待签批.
        load: (query) =>
          shown(officialDocApi.geFWList({ ...query, signStatus: '', docStatus: '' }), (doc) => ({
            id: doc.id,
            doc,
            state: doc.docStatus === '4' ? '已归档' : doc.signStatusDesc || `待${doc.signUserName ?? ''}签批`,
            facts: { 发文人员: doc.userName, 收文单位: receiversOf(doc) },
          })),
      },
    ],
    open: (docId) => ['/office/documentFlow/send/viewDetail', { docId }],
  },
  '/office/documentFlow/examine/index': work(
    steps.signOut,
    ['待签批', '已签批'],
    '/office/documentFlow/examine/examine',
    ({ officialDoc, recordStatusDesc }, isDone) => (isDone ? officialDoc.signStatusDesc : recordStatusDesc),
  ),
  '/office/documentFlow/receive/index': work(
    steps.signIn,
    ['待签批', '已签批'],
    '/office/documentFlow/receive/receiveSign',
    ({ recordStatusDesc }) => recordStatusDesc,
  ),
  '/office/documentFlow/transact/index': work(
    steps.handle,
    ['待办理', '已办理'],
    '/office/documentFlow/transact/transact',
  ),
  '/office/documentFlow/refer/index': work(
    steps.read,
    ['待收阅', '已收阅'],
    '/office/documentFlow/refer/refer',
  ),
  '/office/documentFlow/onFile/index': {
    search: '请输入公文标题、文号进行搜索',
    empty: '无待办记录',
    tabs: [archive('发文归档', 'FW'), archive('收文归档', 'SW')],
    open: (recordId) => ['/office/documentFlow/onFile/viewDetail', { recordId }],
  },
}
