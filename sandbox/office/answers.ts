/*
 * Connects the requests for official documents and personal mail to the registry and the mailroom
 * of the world. The handlers hold little logic: they turn query texts into what those two expect,
 * filter and page the lists, and pass on the caller, by whom the registry decides what may be seen
 * or done. A document goes from handleFWNG to handleFWSign, then to handleSWSign at each receiver,
 * and on to handleSWBL or handleSWSY. Actions return null, so a client has to ask again to see the
 * new state.
 */
import { officialDocApi } from '@/features/office/api'
import { personDocBoxApi } from '@/features/office/mail/api'
import type { PersonDoc } from '@/features/office/mail/records'
import { steps, type OfficialDoc } from '@/features/office/records'
import { paged, play, refuse } from '../machinery/play'
import { briefOf } from './documents'
import { mailroom } from './mailroom'
import { registry } from './registry'

interface Search {
  keyWord?: string
  typeCode?: string
}
/**
 * A missing word becomes the empty text, which every title contains, so it filters nothing. The
 * word may stand in the title or the number, but typeCode has to match exactly.
 */
const isFound = ({ title, docNo = '', typeCode }: OfficialDoc, search: Search) =>
  (title.includes(search.keyWord ?? '') || docNo.includes(search.keyWord ?? '')) &&
  (!search.typeCode || typeCode === search.typeCode)

/** Records with their documents, cut as the list asks. */
const listed = <Row extends { officialDoc: OfficialDoc }>(
  rows: Row[],
  { page, limit, ...search }: Search & { page: string; limit: string },
) =>
  paged(
    rows.filter(({ officialDoc }) => isFound(officialDoc, search)),
    { page, limit },
  )

/** Whether a word stands in a mail or is its sender's name. */
const holds = ({ title, content, sendUserName }: PersonDoc, word = '') =>
  [title, content, sendUserName].some((text) => text.includes(word))

export default [
  ...play(officialDocApi, {
    // Lists what the caller's organisation sends, newest first. reverse works on the array that
    // filter and map made, so the order of the registry stays as it is; new numbers and ids there
    // are counted from that list.
    geFWList: ({ page, limit, ...search }, { world, org }) =>
      paged(
        registry(world)
          .docs.filter((doc) => doc.orgId === org.id && isFound(doc, search))
          .map(briefOf)
          .reverse(),
        { page, limit },
      ),
    handleFWNG(form, who) {
      registry(who.world).send(who, form)
      return null
    },
    // The registry accepts a change just after a leader has refused the document, and then puts it
    // before the leader again.
    handleEditFW(form, who) {
      registry(who.world).change(who, form)
      return null
    },
    docDetail: ({ id }, who) => registry(who.world).find(who, id),
    querySWSignDetail: ({ id }, who) => registry(who.world).receivers(who, id),

    // The status decides what is found: the code of a step gives open work, its done status gives
    // finished work. It comes as text and is made a number here. The same lookup therefore serves
    // this list and the next.
    getDaibanList: ({ recordStatus, ...query }, who) =>
      listed(registry(who.world).recordsOf(who, Number(recordStatus)), query),
    getYibanList: ({ recordStatus, ...query }, who) =>
      listed(registry(who.world).recordsOf(who, Number(recordStatus)), query),
    viewDocRecordDetail: ({ id }, who) => registry(who.world).recordOf(who, id),
    // An agreement opens one record for each receiving organisation; a refusal opens none and
    // leaves the document with its sender.
    handleFWSign(form, who) {
      registry(who.world).signOut(who, form)
      return null
    },
    // Signing in creates the later work: transferUsers get a record to handle, copyUsers one to
    // read.
    handleSWSign(form, who) {
      registry(who.world).signIn(who, form)
      return null
    },
    // Shares confirm with handleSWSY and differs in the step alone. The registry refuses a record
    // that stands at another step, so the two cannot be swapped.
    handleSWBL(form, who) {
      registry(who.world).confirm(who, steps.handle, form)
      return null
    },
    handleSWSY(form, who) {
      registry(who.world).confirm(who, steps.read, form)
      return null
    },

    // flowType is taken out of the query because it selects the archive entries themselves, while
    // the rest searches the documents inside them.
    getArchiveList: ({ flowType, ...query }, { world, org }) =>
      listed(
        registry(world)
          .archive.filter((entry) => entry.orgId === org.id && entry.flowType === flowType)
          .reverse(),
        query,
      ),
    handleArchive(form, who) {
      registry(who.world).file(who, form)
      return null
    },
    viewArchiveDetail: ({ id }, { world }) =>
      registry(world).archive.find((entry) => entry.id === id) ?? refuse('归档记录不存在'),
  }),
  ...play(personDocBoxApi, {
    sendPersonDoc(form, who) {
      mailroom(who.world).send(who, form)
      return null
    },
    queryPersonDocBox: ({ page, limit, keyWord }, who) =>
      paged(
        mailroom(who.world)
          .sent(who)
          .filter((mail) => holds(mail, keyWord)),
        { page, limit },
      ),
    viewSendDocDecail: ({ id }, who) => mailroom(who.world).view(who, id),
    // The limit is the number of receivers, which puts them all on one page.
    getSendReceives({ id }, who) {
      const receivers = mailroom(who.world).receivers(who, id)
      return paged(receivers, { limit: receivers.length })
    },
    getSendViewReply: ({ id }, who) => mailroom(who.world).answersTo(who, id),
    delSendEmail({ id }, who) {
      mailroom(who.world).removeSent(who, id)
      return null
    },
    // The account is given out as the mobile number. Without a face the avatarUrl key is left out
    // altogether, not set to an empty value.
    getFrequentContacts: (_, who) =>
      mailroom(who.world)
        .contacts(who)
        .map(({ id, name, account, face }) => ({
          userId: id,
          userName: name,
          mobile: account,
          ...(face && { avatarUrl: face }),
        })),

    // The status is compared as text, so '0' is a real filter and just the empty text lifts it.
    // Word and status must both fit.
    queryPersonDocReciveList: ({ page, limit, keyWord, signedStatus = '' }, who) =>
      paged(
        mailroom(who.world)
          .received(who)
          .filter(
            ({ document, signedStatus: status }) =>
              holds(document, keyWord) && (!signedStatus || signedStatus === String(status)),
          ),
        { page, limit },
      ),
    viewPersonDocDecail: ({ id }, who) => mailroom(who.world).open(who, id),
    signedDoc({ id }, who) {
      mailroom(who.world).read(who, id)
      return null
    },
    delReceiveEmail({ id }, who) {
      mailroom(who.world).throwAway(who, id)
      return null
    },
    docReplyRecordBrief: ({ id }, who) => mailroom(who.world).answeredBy(who, id),
  }),
]
