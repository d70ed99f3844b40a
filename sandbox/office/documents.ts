import {
  doneStatus,
  steps,
  type ArchiveOpForm,
  type DocArchiveEntry,
  type DocHandleRecord,
  type DocHistoryEntry,
  type FwDocForm,
  type FwSignForm,
  type NamedId,
  type OfficialDoc,
  type OpenStatus,
  type SwConfirmForm,
  type SwSignForm,
} from '@/features/office/records'
import type { Caller } from '../machinery/flow'
import { organisations } from '../prefecture/organisations'
import { refuse } from '../machinery/play'
import { timeText } from '../machinery/world'

/** A document with the organisation that sends it. */
interface SentDocument extends OfficialDoc {
  orgId: string
  targetOrgs: NamedId[]
  swHisList: DocHistoryEntry[]
}

/** What somebody has to do with a document: one user, or whoever of the organisation comes first. */
interface Work {
  id: string
  step: OpenStatus
  doc: SentDocument
  holder: { orgId: string; userId?: string }
  done?: { time: string; content: string }
  /** What a leader said then; the document may have been changed and signed since. */
  signed?: Partial<OfficialDoc>
  archived?: true
}

interface Archived extends DocArchiveEntry {
  orgId: string
}

const stepNames = {
  [steps.signOut]: ['待签批', '已签批'],
  [steps.signIn]: ['待签批', '已签批'],
  [steps.handle]: ['待办理', '已办理'],
  [steps.read]: ['待收阅', '已收阅'],
} satisfies Record<OpenStatus, [open: string, done: string]>

const namesOf = (people: NamedId[]) => people.map(({ name }) => name).join(',')

/**
 * Official documents on their way: to the leader who signs them off, from him to all receivers at once, and there to
 * those who handle or read them. What a leader refuses waits with its sender, who can change it and send it again.
 */
export function createRegistry() {
  const docs: SentDocument[] = []
  const work: Work[] = []
  const archive: Archived[] = []

  /** What waits for somebody follows him into all his organisations; he does it in the one that got it. */
  const holds = ({ user }: Caller, { holder }: Work) =>
    user.posts.some(({ orgId }) => orgId === holder.orgId) && (!holder.userId || holder.userId === user.id)
  const isHere = ({ user }: Caller, { holder }: Work) => holder.orgId === user.current.orgId

  /** A document of the caller's own organisation. */
  function find({ user }: Caller, id: string) {
    const doc = docs.find((one) => one.id === id)
    return doc?.orgId === user.current.orgId ? doc : refuse('公文不存在')
  }
  function open(doc: SentDocument, step: OpenStatus, ...holders: Work['holder'][]) {
    for (const holder of holders) work.push({ id: `doc-record-${work.length + 1}`, step, doc, holder })
  }

  function workOf(who: Caller, id: string) {
    const found = work.find((one) => one.id === id)
    return found && holds(who, found) ? found : refuse('您没有办理该公文的权限')
  }

  /** Closes what the caller has open. */
  function take(who: Caller, step: OpenStatus, { recordId, handleContent: content }: SwConfirmForm) {
    const taken = workOf(who, recordId)
    if (taken.step !== step || !isHere(who, taken)) refuse('您没有办理该公文的权限')
    if (taken.done) refuse('该公文已办理')
    taken.done = { time: timeText(who.world.now()), content }
    return taken.doc
  }

  /** What a receiver did stands in the document's history. */
  function note({ world, user }: Caller, { swHisList }: SentDocument, entry: Partial<DocHistoryEntry>) {
    const { id, name } = organisations(world).get(user.current.orgId)!
    swHisList.push({
      id: `doc-history-${swHisList.length + 1}`,
      opOrgId: id,
      opOrgName: name,
      opUserName: user.name,
      createdDate: timeText(world.now()),
      handleContent: '',
      ...entry,
    })
  }

  const fieldsOf = ({ id: _, targetOrgsName, ...form }: FwDocForm) => ({
    ...form,
    targetOrgNames: targetOrgsName,
  })
  const toLeader = (doc: SentDocument) =>
    open(doc, steps.signOut, { orgId: doc.orgId, userId: doc.signUserId || refuse('请选择签批领导') })

  return {
    docs,
    archive,
    find,

    send({ world, user }: Caller, form: FwDocForm) {
      const { id: orgId, name: orgName } = organisations(world).get(user.current.orgId)!
      const time = timeText(world.now())
      const number = docs.filter((doc) => doc.docNoPrefix === form.docNoPrefix).length + 1
      const doc: SentDocument = {
        ...fieldsOf(form),
        id: `doc-${docs.length + 1}`,
        docNo: `${form.docNoPrefix}〔${time.slice(0, 4)}〕${number}号`,
        orgId,
        orgName,
        userName: user.name,
        createdDate: time,
        docStatus: '3',
        swHisList: [],
      }
      toLeader(doc)
      docs.push(doc)
      return doc
    },

    change(who: Caller, form: FwDocForm) {
      const doc = find(who, form.id)
      if (doc.signStatus !== 2) refuse('该公文已送签，不能修改')
      Object.assign(doc, fieldsOf(form), {
        docStatus: '3',
        signStatus: null,
        signStatusDesc: '',
        signImage: '',
      })
      toLeader(doc)
    },

    signOut(who: Caller, { signStatus, signImage, ...form }: FwSignForm) {
      const isAgreed = Number(signStatus) === 1
      if (isAgreed && !signImage) refuse('请签名')
      const doc = take(who, steps.signOut, form)
      const signed = {
        signStatus: isAgreed ? 1 : 2,
        signStatusDesc: isAgreed ? '签批同意' : '签批拒绝',
        signDate: timeText(who.world.now()),
        signContent: form.handleContent,
        signImage,
        signUserName: who.user.name,
      }
      Object.assign(doc, signed)
      workOf(who, form.recordId).signed = signed
      if (isAgreed) open(doc, steps.signIn, ...doc.targetOrgs.map(({ id }) => ({ orgId: id })))
    },

    signIn(who: Caller, { signImage, transferUsers, copyUsers, ...form }: SwSignForm) {
      if (!signImage) refuse('请签名')
      const doc = take(who, steps.signIn, form)
      const { orgId } = who.user.current
      const to = (people: NamedId[]) => people.map(({ id: userId }) => ({ orgId, userId }))
      open(doc, steps.handle, ...to(transferUsers))
      open(doc, steps.read, ...to(copyUsers))
      note(who, doc, {
        handleContent: form.handleContent,
        signImage,
        copyNames: namesOf(copyUsers),
        transferNames: namesOf(transferUsers),
      })
    },

    /** Somebody has handled a document, or read it. */
    confirm(who: Caller, step: OpenStatus, form: SwConfirmForm) {
      note(who, take(who, step, form), { handleContent: form.handleContent })
    },

    file(who: Caller, { docId, flowType, recordId }: ArchiveOpForm) {
      const { world, user } = who
      let officialDoc: SentDocument
      if (flowType === 'FW') {
        const doc = (officialDoc = find(who, docId))
        if (doc.docStatus === '4') refuse('公文已归档')
        doc.docStatus = '4'
      } else {
        const received = workOf(who, recordId)
        if (!isHere(who, received)) refuse('您没有办理该公文的权限')
        if (!received.done) refuse('公文尚未签批，不能归档')
        if (received.archived) refuse('公文已归档')
        received.archived = true
        officialDoc = received.doc
      }
      archive.push({
        id: `doc-archive-${archive.length + 1}`,
        flowType,
        officialDoc: briefOf(officialDoc),
        createdDate: timeText(world.now()),
        opUserName: user.name,
        orgId: user.current.orgId,
      })
    },

    /** What the caller has to do, or has done, in a step; the newest first. */
    recordsOf: (who: Caller, recordStatus: number) =>
      work
        .filter(
          (one) => holds(who, one) && (one.done ? doneStatus(one.step) : one.step) === Number(recordStatus),
        )
        .map(recordOf)
        .reverse(),
    recordOf(who: Caller, id: string) {
      const found = workOf(who, id)
      return { ...recordOf(found), swHisList: found.doc.swHisList }
    },
    /** How far each receiver is. */
    receivers: (who: Caller, docId: string) =>
      work
        .filter((one) => one.doc === find(who, docId) && one.step === steps.signIn)
        .map(({ id, step, holder, done }) => ({
          id,
          toOrgId: holder.orgId,
          toOrgName: organisations(who.world).get(holder.orgId)!.name,
          recordStatus: done ? doneStatus(step) : step,
          recordStatusDesc: stepNames[step][done ? 1 : 0],
          ...(done && { handleTime: done.time, handleContent: done.content }),
        })),
  }
}

/** What lists and receivers see: the history is long. */
export const briefOf = ({ swHisList: _, ...doc }: SentDocument): OfficialDoc => doc

const recordOf = ({ id, step, doc, holder, done, signed, archived }: Work): DocHandleRecord => ({
  id,
  toOrgId: holder.orgId,
  officialDoc: { ...briefOf(doc), ...signed },
  recordStatus: done ? doneStatus(step) : step,
  recordStatusDesc: stepNames[step][done ? 1 : 0],
  archiveStatus: step === steps.signIn && done && !archived ? 1 : 0,
})
