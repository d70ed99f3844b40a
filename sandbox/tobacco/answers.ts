import { tobaccoHomeApi } from '@/features/home/api'
import type { TobaccoStat } from '@/features/home/records'
import {
  tobaccoCaseApi,
  tobaccoHandleApi,
  tobaccoOrgApi,
  tobaccoReportApi,
  tobaccoSuperviseApi,
} from '@/features/tobacco/api'
import type { CaseStepBody, TobaccoEventReport, TobaccoQuery } from '@/features/tobacco/records'
import { Counter } from '../machinery/counter'
import { paged, play, refuse, type Who } from '../machinery/play'
import { DAY, timeText } from '../machinery/world'
import { articles } from '../news/articles'
import { liesIn } from '../prefecture/regions'
import { act, bureauOf, dueIn, type Handled } from './handling'
import permitAnswers from './permits'
import { rate, take, tobaccoReports, urge, urgings } from './records'

const here = <Row extends { regionCode: string }>(rows: Row[], { org }: Who) =>
  rows.filter(({ regionCode }) => liesIn(regionCode, org.regionCode))

/** What a bureau may read: its region's reports, but for those about itself. */
const readable = (who: Who) =>
  here(tobaccoReports(who.world), who).filter(
    (report) => report.isXsJbts !== 0 || bureauOf(report) === who.org.id,
  )
const waiting = (who: Who) =>
  readable(who).filter((report) => dueIn(report) && bureauOf(report) === who.org.id)
const unanswered = (who: Who) => readable(who).filter(({ delStatus }) => delStatus < 3)
const olderThan = (days: number, { world }: Who) => {
  const limit = timeText(world.now() - days * DAY)
  return ({ createdDate }: { createdDate: string }) => createdDate < limit
}

/** Records as the app gets them. */
const shown = ({ reporterId: _, handlers: __, timeline: ___, ...report }: Handled): TobaccoEventReport =>
  report

/** What a list asks for; an empty condition finds everything. */
const found = (
  rows: Handled[],
  { content = '', bizCategoryCode, flowStatus = '', ...page }: { [Name in keyof TobaccoQuery]: unknown },
) =>
  paged(
    rows
      .filter(
        (row) =>
          (!bizCategoryCode || row.bizCategoryCode === bizCategoryCode) &&
          (flowStatus === '' || row.flowStatus === Number(flowStatus)) &&
          [row.content, row.name, row.mobile, row.address].some((text) => text.includes(String(content))),
      )
      .map(shown),
    page as { page: number; limit: number; sorts?: string },
  )

const readableOne = (id: string, who: Who) =>
  readable(who).find((report) => report.id === id) ?? refuse('该填报信息不存在')

/** Does a step, if it is due and the caller's bureau holds it. */
const step =
  (flow: string, name: string) =>
  ({ reportId, ...body }: CaseStepBody, who: Who) => {
    const report = readableOne(reportId, who)
    if (bureauOf(report) !== who.org.id) refuse('您没有办理该信息的权限')
    const due = dueIn(report)
    if (due?.flow !== flow || due.step !== name) refuse(`该信息已由他人办理，现为${report.flowStatusDesc}`)
    if (!body.content) refuse('请填写办理意见')
    if (name === '分流' && !body.handleOrgId) refuse('请选择流转部门')
    act(who.world, who.user, report, body)
    return null
  }

const supervises = ({ roleId }: Who) => roleId.startsWith('dckpzx_')

const ownReport = (id: string, { world, user }: Who) =>
  tobaccoReports(world).find((report) => report.id === id && report.reporterId === user.id) ??
  refuse('该填报信息不存在')

export default [
  ...play(tobaccoHandleApi, {
    queryAllList: (query, who) => found(readable(who), query),
    queryZXJYHandleList: (query, who) => found(waiting(who), query),
    queryTXJBHandleList: (query, who) => found(waiting(who), query),
    queryDealHistoryList: (query, who) =>
      found(
        readable(who).filter(({ handlers }) => handlers.includes(who.user.id)),
        query,
      ),
    getHandleTimelines: ({ id }, who) => readableOne(id, who).timeline,
    handleFenLiu: step('zxjy', '分流'),
    handleZhenBie: step('zxjy', '甄别'),
    handleShenHe: step('zxjy', '审核'),
    // An answer without a review of its own.
    handleHuiFu: step('zxjy', '审核'),
    handleXSJChuHe: step('xs', '初核'),
    handleXSJDiaoCha: step('xs', '调查'),
    handleXSJShenPi: step('xs', '审批'),
    handleXSJHuiFu: step('xs', '回复'),
    handleWFWGChuHe: step('wfwg', '初核'),
    handleWFWGDiaoCha: step('wfwg', '调查'),
    handleWFWGShenPi: step('wfwg', '审批'),
    handleWFWGHuiFu: step('wfwg', '回复'),
  }),
  ...play(tobaccoCaseApi, { viewTobaccoReportDetail: ({ id }, who) => shown(readableOne(id, who)) }),
  ...play(tobaccoOrgApi, {
    querySystemOrgList: (_, { org: { id, name } }) => [
      {
        id,
        name,
        childrenNodes: ['办公室', '专卖科', '营销中心'].map((unit, index) => ({
          id: `${id}-${index + 1}`,
          name: name + unit,
        })),
      },
    ],
  }),
  ...permitAnswers,
  ...play(tobaccoSuperviseApi, {
    queryThreeNotList: (query, who) =>
      found(
        unanswered(who).filter((report) => report.delStatus === 0 && olderThan(3, who)(report)),
        query,
      ),
    querySevenNotList: (query, who) => found(unanswered(who).filter(olderThan(7, who)), query),
    handleDuDao({ reportId, content, duDaoFileList = [] }, who) {
      const { world, user } = who
      const report = readableOne(reportId, who)
      if (!supervises(who)) refuse('您没有督导的权限')
      if (!content) refuse('请填写督导意见')
      const id = `urging-${urgings(world).length + 1}`
      urgings(world).unshift(urge(world, user, report, { id, content, files: duDaoFileList }))
      return null
    },
    queryDuDaoHistoryList: ({ content = '', bizCategoryCode, ...page }, who) =>
      paged(
        here(urgings(who.world), who).filter(
          (row) =>
            (!bizCategoryCode || row.bizCategoryCode === bizCategoryCode) && row.content.includes(content),
        ),
        { ...page, sorts: '-dudaoTime' },
      ),
    viewDuDaoDetail: ({ id }, who) =>
      here(urgings(who.world), who).find((row) => row.id === id) ?? refuse('该督导记录不存在'),
  }),
  ...play(tobaccoReportApi, {
    addTobaccoReport(sent, { world, user }) {
      if (!sent.content || !sent.regionCode) refuse('请填写必填内容')
      const reports = tobaccoReports(world)
      reports.unshift(take(world, user, `tobacco-${reports.length + 1}`, sent))
      return null
    },
    getMyTobaccoReportList: (query, { world, user }) =>
      found(
        tobaccoReports(world).filter(({ reporterId }) => reporterId === user.id),
        query,
      ),
    tobaccoReportDetail: ({ id }, who) => shown(ownReport(id, who)),
    tobaccoReportPJ({ id, result, content }, who) {
      const report = ownReport(id, who)
      if (report.delStatus === 9) refuse('该信息已经评价过了')
      if (report.delStatus !== 3 || !['02', '03'].includes(report.bizCategoryCode)) refuse('该信息暂不能评价')
      rate(who.world, report, result, content)
      return null
    },
  }),
  ...play(tobaccoHomeApi, {
    getHomePageStat(_, who) {
      const news = new Counter(who.world, articles(who.world), {
        time: 'publishTime',
        type: ({ fenLei }) => fenLei,
      })
      const reports = new Counter(who.world, waiting(who), {
        time: 'createdDate',
        type: ({ bizCategoryCode }) => bizCategoryCode,
      })
      const figures = {
        zcfg: news.ofType('政策法规'),
        yczx: news.ofType('烟草资讯'),
        zx: reports.ofType('01'),
        ts: reports.ofType('02'),
        jb: reports.ofType('03'),
        jy: reports.ofType('04'),
      }
      return Object.fromEntries(
        Object.entries(figures).flatMap(([name, { totalAndToday }]) => [
          [`${name}Count`, totalAndToday.total],
          [`${name}New`, totalAndToday.today],
        ]),
      ) as unknown as TobaccoStat
    },
    queryHandleListNotPage: (_, who) =>
      waiting(who).map(({ id, ...report }) => ({ ...shown({ ...report, id }), flowNo: id })),
  }),
]
