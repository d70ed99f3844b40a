/*
 * Answers the calls for legal advice from both sides, lawyers and the people who ask, over one
 * shared list of questions. A question starts with status 0, either addressed to a lawyer or
 * without a userId, and the first lawyer to answer an open one takes it. Replies by lawyers move
 * it to 1, refusals to 3, and the asker can finish it with 2; above 1 it accepts nothing more.
 * Answers also earn the lawyer points, which the points calls add up.
 */
import { lawyerAdviceApi, lawyerPointsApi, publicLegalAdviceApi } from '@/features/legal-aid/api'
import type { AdviceRecord, Answer, Question, ReplyRecord } from '@/features/legal-aid/records'
import { paged, play, refuse, type Who } from '../machinery/play'
import { timeText, type World } from '../machinery/world'
import { advices, advisoryTypes, firm, isLawyer, lawyers, points, stations, statusTexts } from './records'

const newest = { sorts: '-createdDate' }
const find = (world: World, id: string) =>
  advices(world).find((advice) => advice.id === id) ?? refuse('咨询不存在')
/**
 * Doubles as the permission check: the calls for lawyers get their user through it and are refused
 * if there is no lawyer with that id.
 */
const lawyerOf = ({ world, user }: Who) => lawyers(world).get(user.id) ?? refuse('您不是法律服务工作者')

/**
 * Keeps the number and its text in step. Setting status alone would leave the old text on show.
 */
function move(advice: AdviceRecord, status: AdviceRecord['status']) {
  advice.status = status
  advice.statusDesc = statusTexts[status]!
}
/**
 * Adds a reply for either side. The sender counts as the public unless by says otherwise, since by
 * is spread after the default; the id, time and content come later still and cannot be overridden
 * by it.
 */
function say(world: World, advice: AdviceRecord, by: Partial<ReplyRecord>, { content, fileVOList }: Answer) {
  if (!content.trim()) refuse('内容不能为空')
  advice.replyRecordList!.push({
    id: `reply-${world.now()}-${advice.replyRecordList!.length}`,
    replyUserType: 'public',
    ...by,
    createdDate: timeText(world.now()),
    content,
    filesList: fileVOList.map(({ fileId }) => ({ fileId })),
  })
}

/** What a lawyer says to a question that is his, or that nobody has taken yet. */
function answerAs(who: Who, body: Answer, status: 1 | 3) {
  const { world } = who
  const lawyer = lawyerOf(who)
  const advice = find(world, body.adviceRecordId)
  // An empty userId means that nobody has taken the question, so any lawyer may go on. Once it is
  // set, only that lawyer can.
  if (advice.userId && advice.userId !== lawyer.id) refuse('该咨询已由其他律师受理')
  if (advice.status > 1) refuse('该咨询已结束')
  Object.assign(advice, { userId: lawyer.id, userName: lawyer.name, orgId: firm.id, orgName: firm.name })
  say(world, advice, { replyUserType: 'worker', orgName: firm.name, userName: lawyer.name }, body)
  move(advice, status)
  // Only answers earn points, refusals do not. The entry goes to the front because the list is
  // kept newest first.
  if (status === 1)
    points(world)
      .get(lawyer.id)
      ?.unshift({ itemName: '回复法律咨询', score: 5, createdDate: timeText(world.now()) })
  return null
}

/**
 * Guards what only the asker may do, which is adding to a question and finishing it.
 */
const mine = (who: Who, id: string) => {
  const advice = find(who.world, id)
  return advice.askerId === who.user.id ? advice : refuse('这不是您的咨询')
}
/**
 * whom is spread after the form, so the chosen lawyer wins over fields of the same name sent by
 * the user, and the fields set below win over both. Without whom the question has no lawyer and
 * appears in getAdviceRecordListNoOrg.
 */
function ask({ world, user }: Who, { fileVOList, ...question }: Question, whom: Partial<AdviceRecord> = {}) {
  advices(world).unshift({
    ...question,
    ...whom,
    id: `advice-${world.now()}-${advices(world).length}`,
    askerId: user.id,
    name: user.name,
    mobile: user.account,
    createdDate: timeText(world.now()),
    status: 0,
    statusDesc: statusTexts[0]!,
    filesList: fileVOList.map(({ fileId }) => ({ fileId })),
    replyRecordList: [],
  })
  return null
}

const detail = ({ id }: { id: string }, who: Who) => {
  const advice = find(who.world, id)
  // Any lawyer may read any question, because an open one has to be read before it is taken.
  const mayRead = advice.askerId === who.user.id || isLawyer(who.world, who.user.id)
  return mayRead ? advice : refuse('您不能查看这一咨询')
}

export default [
  ...play(lawyerAdviceApi, {
    getAdviceRecordList: ({ page, limit, status }, who) =>
      paged(
        advices(who.world).filter(
          (advice) => advice.userId === lawyerOf(who).id && (!status || advice.status === Number(status)),
        ),
        { page, limit, ...newest },
      ),
    // lawyerOf is called for its refusal; for a lawyer its result is always truthy and filters
    // nothing.
    getAdviceRecordListNoOrg: ({ page, limit }, who) =>
      paged(
        advices(who.world).filter(({ userId, status }) => lawyerOf(who) && !userId && status < 2),
        { page, limit, ...newest },
      ),
    viewAdviceDetail: detail,
    // Answering one's own question and taking an open one are the same step, since answerAs claims
    // the question either way. Only the status passed on tells replies from refusals.
    workerReply: (body, who) => answerAs(who, body, 1),
    workerSelectAndReply: (body, who) => answerAs(who, body, 1),
    replyRecordRejection: (body, who) => answerAs(who, body, 3),
    workerSelectAndRejection: (body, who) => answerAs(who, body, 3),
    queryCurrentOrgUser: (_, who) =>
      [...lawyers(who.world).values()].filter(({ id }) => id !== lawyerOf(who).id),
    replyRecordTransfer({ adviceRecordId, targetUserId }, who) {
      const advice = find(who.world, adviceRecordId)
      const next = lawyers(who.world).get(targetUserId) ?? refuse('请选择转交人')
      // Only the lawyer who holds the question can pass it on, and only while it is open. Status
      // and replies stay as they are, but answerAs will refuse the former lawyer from then on.
      if (advice.userId !== lawyerOf(who).id || advice.status > 1) refuse('您不能转交这一咨询')
      Object.assign(advice, { userId: next.id, userName: next.name, orgId: firm.id, orgName: firm.name })
      return null
    },
    queryDictItem: () => advisoryTypes,
    viewLegalUserDetail({ id }, { world }) {
      const lawyer = lawyers(world).get(id) ?? refuse('律师不存在')
      const askers = advices(world).filter(({ userId }) => userId === id)
      // Counts people, not questions: three questions from two askers give 2. The number goes into
      // a copy and is not stored with the lawyer.
      return { ...lawyer, serviceCount: new Set(askers.map(({ askerId }) => askerId)).size }
    },
    updateLegalUser({ id, photo, introduction, workYear, skillList }, who) {
      const lawyer = lawyerOf(who)
      if (lawyer.id !== id) refuse('只能修改自己的信息')
      // Turns the ids sent into entries of the dictionary, in the dictionary's order. Unknown ids
      // are dropped.
      const skillDictItem = advisoryTypes.filter((item) => skillList.includes(item.id))
      Object.assign(lawyer, { photo, introduction, workYear: Number(workYear), skillDictItem })
      return null
    },
  }),
  ...play(lawyerPointsApi, {
    queryMypointsList({ page, limit, startTime, endTime }, who) {
      const earned = points(who.world).get(lawyerOf(who).id) ?? []
      // Times are compared as text, which works because they begin with the year and have fixed
      // widths. endTime needs a time of day: a bare date sorts before every time on that day.
      return paged(
        earned.filter(({ createdDate }) => createdDate >= startTime && createdDate <= endTime),
        { page, limit },
      )
    },
    queryMyselfContent(_, who) {
      const now = timeText(who.world.now())
      const earned = points(who.world).get(lawyerOf(who).id) ?? []
      // Compares the first characters of the time: 4 for the year, 7 for the month, 10 for the
      // day, and 0 matches every entry. With 28 points from earlier days and one answer today,
      // since(0) is 33 and since(10) is 5, so all stays 28.
      const since = (digits: number) =>
        earned
          .filter(({ createdDate }) => createdDate.startsWith(now.slice(0, digits)))
          .reduce((sum, { score }) => sum + score, 0)
      // What today brings joins the total over night.
      return { all: since(0) - since(10), month: since(7), today: since(10), year: since(4) }
    },
  }),
  ...play(publicLegalAdviceApi, {
    queryLegalOrgList: ({ page, limit, name = '' }, { world }) =>
      paged(
        stations(world).filter((station) => station.name.includes(name)),
        { page, limit },
      ),
    viewLegalOrgDetail: ({ id }, { world }) =>
      stations(world).find((station) => station.id === id) ?? refuse('服务站不存在'),
    queryServiceOrgList: () => paged([{ org: firm }], {}),
    queryAllUser: (_, { world }) => paged([...lawyers(world).values()], { limit: 100 }),
    queryDictItem: () => advisoryTypes,
    // The question belongs to the chosen lawyer from the start, so no other can answer it unless
    // it is transferred. The region code is taken out and not stored.
    saveAdvice({ userId, regionCode: _, ...question }, who) {
      const lawyer = lawyers(who.world).get(userId) ?? refuse('律师不存在')
      return ask(who, question, { userId, userName: lawyer.name, orgId: firm.id, orgName: firm.name })
    },
    saveAdviceNoOrg: (question, who) => ask(who, question),
    getAdviceRecordList: ({ page, limit, status }, { world, user }) =>
      paged(
        advices(world).filter(
          ({ askerId, ...advice }) => askerId === user.id && (!status || advice.status === Number(status)),
        ),
        { page, limit, ...newest },
      ),
    viewAdviceDetail: detail,
    // Leaves the status alone, so adding to a question that nobody has answered keeps it waiting.
    publicReply(body, who) {
      const advice = mine(who, body.adviceRecordId)
      if (advice.status > 1) refuse('该咨询已结束')
      say(who.world, advice, { name: who.user.name }, body)
      return null
    },
    publicFinish({ id }, who) {
      const advice = mine(who, id)
      if (advice.status > 1) refuse('该咨询已结束')
      // The only way to status 2. Afterwards replies from both sides, refusals and transfers are
      // all turned down.
      move(advice, 2)
      return null
    },
  }),
]
