import { defineApi, get, post } from '@/backend/api'
import type { PageQuery } from '@/backend/envelope'
import type { DocReplyRecord, FrequentContact, PersonDoc, PersonDocReceive, PersonDocSend } from './records'

/** The id of a mail, or of one receiver's copy where the path says `receive`; neither stands for the other. */
type Id = { id: string }

interface MailQuery extends PageQuery {
  keyWord: string
  status?: ''
}

/** Internal mail: what the user has sent, what he has received, and what answers what. */
export const personDocBoxApi = defineApi('loginJCZL', {
  sendPersonDoc: post<PersonDocSend, null>('/person-doc-box/send'),
  queryPersonDocBox: get.page<MailQuery, PersonDoc>('/person-doc-box/send'),
  viewSendDocDecail: get<Id, PersonDoc>('/person-doc-box/send/:id'),
  /** All receivers, however many. */
  getSendReceives: get.page<Id, PersonDocReceive>('/person-doc-box/send/:id/receives', {
    query: ['id'],
  }),
  /** The answers to a mail. */
  getSendViewReply: get.list<Id, DocReplyRecord>('/person-doc-box/send/view-reply/:id', { query: ['id'] }),
  delSendEmail: post<Id, null>('/person-doc-box/send/del/:id'),
  getFrequentContacts: get.list<{ name: string }, FrequentContact>('/person-doc-box/send/frequent-contacts'),

  queryPersonDocReciveList: get.page<MailQuery & { signedStatus?: '' | 0 | 1 }, PersonDocReceive>(
    '/person-doc-box/receive',
  ),
  viewPersonDocDecail: get<Id, PersonDocReceive>('/person-doc-box/receive/:id'),
  /** Tells the sender that his mail was read. */
  signedDoc: post<Id, null>('/person-doc-box/receive/:id/signed'),
  delReceiveEmail: post<Id, null>('/person-doc-box/receive/del/:id'),

  /** The mails that a received one answers. */
  docReplyRecordBrief: get.list<Id, DocReplyRecord>('/doc-reply-record/brief/:id'),
})
