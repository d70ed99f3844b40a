/*
 * Creates the first official documents by playing their course through the registry's own methods,
 * in the names of the people concerned. Four senders write twelve documents each, and a stage
 * tells where the course breaks off: 0 waits for the leader's signature, 1 is refused, 2 is signed
 * out, 3 is also signed in by the receivers, 4 also handled and read, 5 also filed on both sides.
 * Signing and confirming look up the record that an earlier step has left, so the steps of a
 * document cannot change places.
 */
import { docTypes, steps, type DocFile, type OpenStatus } from '@/features/office/records'
import { fetchFileType } from '@/ui/fileKinds'
import { documents } from '../files/documents'
import { organisations } from '../prefecture/organisations'
import { liesIn } from '../prefecture/regions'
import { colleagues, type User } from '../prefecture/users'
import { defineRecords, HOUR } from '../machinery/world'
import { createRegistry } from './documents'

/** Which organisations write to one another when the world begins, and what their documents' numbers begin with. */
const senders: Record<string, string> = {
  'org-990800000000': '岚综治发',
  'org-990821000000': '松综治发',
  'org-990821100000': '云政发',
  'unit-990821000000-1': '松公发',
}
const receivers = [
  ...Object.keys(senders),
  ...['org-990821100001', 'grid-990821100001-1', 'org-990821101000', 'org-990822000000'],
]

const papers: [type: string, title: string, brief: string][] = [
  ['通知', '关于做好汛期群众安全工作的通知', '安排汛期巡查、群众转移和值班值守。'],
  ['意见', '关于推进网格员走访制度化的意见', '明确走访频次、台账要求和考核办法。'],
  ['通报', '关于三季度矛盾纠纷化解情况的通报', '通报各单位化解率和超期办理情况。'],
  ['函', '关于协助核查外来务工人员信息的函', '请协助核对新入驻工地人员名册。'],
  ['请示', '关于增设夜间巡逻点的请示', '拟在集镇和学校周边增设三个夜间巡逻点。'],
  ['报告', '关于冬季防火工作开展情况的报告', '汇报林区巡查、宣传入户和隐患整改情况。'],
  ['纪要', '平安建设工作联席会议纪要', '议定重点人员帮扶和出租房管理分工。'],
  ['决定', '关于表扬年度优秀网格员的决定', '对在信息上报和纠纷化解中表现突出的同志予以表扬。'],
  ['批复', '关于综治中心规范化建设方案的批复', '同意所报方案，请按期完成场所改造。'],
  ['通告', '关于春节期间禁放烟花爆竹区域的通告', '明确禁放区域、时段和举报方式。'],
  ['通知', '关于开展寄递物流安全检查的通知', '对辖区寄递网点实名收寄、验视情况开展检查。'],
  ['请示', '关于调整流动调解室开放时间的请示', '拟在赶集日增设上午场，方便群众就近调解。'],
]
/** How far each of a sender's documents has come, the oldest first. */
const stages = [5, 5, 4, 5, 4, 3, 1, 3, 2, 3, 0, 0]

const enclosures = ['document-plan', 'document-duties', 'document-draft']
/**
 * The id must be a key of documents; an unknown one throws here.
 */
const docFile = (id: string): DocFile => {
  const { fileName } = documents[id]!
  return { fileId: id, id, fileName, name: fileName, fileType: fetchFileType(fileName) }
}

/** All official documents. At first there are some in each state, and something to do for everybody. */
export const registry = defineRecords('official documents', (world, random) => {
  const made = createRegistry()
  const named = ({ id, name }: { id: string; name: string }) => ({ id, name })
  /** Some people have posts in several organisations. */
  const at = (time: number, user: User, orgId: string) => ({
    world: { ...world, now: () => time },
    user: { ...user, current: { ...user.current, orgId } },
  })

  // The record that waits for this caller at a step, in the organisation he acts for. It throws
  // when the step before has not been taken.
  const recordIn = (who: ReturnType<typeof at>, step: OpenStatus, docId: string) =>
    made
      .recordsOf(who, step)
      .find(({ officialDoc, toOrgId }) => officialDoc.id === docId && toOrgId === who.user.current.orgId)!.id

  /** Everybody gets something. */
  const turns = new Map<string, number>()

  // The shift by five gives the senders different papers at the same stage: they begin at papers
  // 0, 5, 10 and 3. The first document is 840 hours old and the last of the fourth sender 43, so
  // that even the latest step, 40 hours after sending, lies in the past.
  const letters = Object.entries(senders).flatMap(([orgId, prefix], turn) =>
    stages.map((stage, index) => ({
      orgId,
      prefix,
      stage,
      paper: papers[(index + turn * 5) % papers.length]!,
      sent: world.now() - (stages.length - index) * 70 * HOUR + turn * 9 * HOUR,
    })),
  )
  // Sorted by time, so that the senders' documents reach the registry in turns. The later steps of
  // one document are still played before the next is sent.
  for (const { orgId, prefix, paper, stage, sent } of letters.sort((a, b) => a.sent - b.sent)) {
    // The first colleague signs as leader and one of the others drafts, so a sender needs at least
    // two people.
    const [leader, ...staff] = colleagues(world, orgId)
    const [type, title, briefContent] = paper
    const { regionCode } = organisations(world).get(orgId)!
    // Receivers inside the sender's region. For the township 990821100000 these are its village
    // 990821100001 and the grid there, but not the neighbouring 990821101000.
    const below = receivers
      .map((id) => organisations(world).get(id)!)
      .filter((org) => org.id !== orgId && liesIn(org.regionCode, regionCode))
    const some = below.filter(() => random.chance(0.7))
    // If chance has left nobody, the first one gets the document, since it needs a receiver.
    const targetOrgs = (some.length ? some : below.slice(0, 1)).map(named)
    const drafter = random.pick(staff)
    const doc = made.send(at(sent, drafter, orgId), {
      id: '',
      title,
      briefContent,
      docNoPrefix: prefix,
      fjFile: [],
      typeName: type,
      typeCode: docTypes.find(({ text }) => text === type)!.value,
      signUserId: leader!.id,
      signUserName: leader!.name,
      targetOrgs,
      targetOrgsName: targetOrgs.map(({ name }) => name).join(','),
      zwFile: ['document-notice', ...enclosures.filter(() => random.chance(0.5))].map(docFile),
    })
    if (stage === 0) continue

    const signing = at(sent + 3 * HOUR, leader!, orgId)
    const isRefused = stage === 1
    made.signOut(signing, {
      docId: doc.id,
      recordId: recordIn(signing, steps.signOut, doc.id),
      signStatus: isRefused ? 2 : 1,
      handleContent: isRefused ? '请补充各单位的责任分工和完成时限后再报。' : '同意，请按程序印发。',
      signImage: isRefused ? '' : `signature-${leader!.name}`,
    })
    if (stage <= 2) continue

    for (const { id } of targetOrgs) {
      const [head, ...others] = colleagues(world, id)
      // The head takes part himself only where he has no colleagues.
      const people = others.length ? others : [head!]
      const start = turns.get(id) ?? 0
      turns.set(id, start + 3)
      // Three people in turn, going on where the last document stopped. With four people the first
      // document takes 0, 1 and 2, the next one 3, 0 and 1.
      const chosen = [0, 1, 2].map((next) => people[(start + next) % people.length]!)
      // With fewer than three people the turn meets somebody twice; the set keeps him once, and
      // there may be no readers at all.
      const [handler, ...readers] = [...new Set(chosen)]
      const receiving = at(sent + 6 * HOUR, head!, id)
      // Kept for later, as the head files the document under this same record.
      const recordId = recordIn(receiving, steps.signIn, doc.id)
      made.signIn(receiving, {
        docId: doc.id,
        recordId,
        signImage: `signature-${head!.name}`,
        handleContent: `请${handler!.name}牵头落实，相关同志阅知。`,
        transferUsers: [named(handler!)],
        transferUsersName: handler!.name,
        copyUsers: readers.map(named),
        copyUsersName: readers.map(({ name }) => name).join(','),
      })
      if (stage === 3) continue
      const finish = (user: User, step: typeof steps.handle | typeof steps.read, handleContent: string) => {
        const who = at(sent + 20 * HOUR, user, id)
        made.confirm(who, step, { docId: doc.id, recordId: recordIn(who, step, doc.id), handleContent })
      }
      finish(handler!, steps.handle, '已按要求落实，情况报送综治中心。')
      for (const reader of readers) finish(reader, steps.read, '已阅。')
      if (stage === 5) made.file(at(sent + 30 * HOUR, head!, id), { docId: doc.id, recordId, flowType: 'SW' })
    }
    // The sender's side is filed last, by the drafter and without a record id.
    if (stage === 5)
      made.file(at(sent + 40 * HOUR, drafter, orgId), { docId: doc.id, recordId: '', flowType: 'FW' })
  }
  return made
})
