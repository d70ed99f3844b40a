import { tobaccoHomeApi } from '@/features/home/api'
import type { TobaccoStat } from '@/features/home/records'
import { tobaccoHandleApi, tobaccoPermitApi, tobaccoSuperviseApi } from '@/features/tobacco/api'
import { Counter } from '../machinery/counter'
import { paged, play, type Who } from '../machinery/play'
import { liesIn } from '../prefecture/regions'
import { timeText } from '../machinery/world'
import { permits, tobaccoNews, tobaccoReports } from './records'

const here = <Row extends { regionCode: string }>(rows: Row[], { org }: Who) =>
  rows.filter(({ regionCode }) => liesIn(regionCode, org.regionCode))
const open = (who: Who) => here(tobaccoReports(who.world), who).filter(({ delStatus }) => delStatus < 3)
const ofKind = ({ bizCategoryCode, ...page }: { bizCategoryCode: string }, who: Who) =>
  paged(
    open(who).filter((report) => report.bizCategoryCode === bizCategoryCode),
    page,
  )
const olderThan = (days: number, { world }: Who) => {
  const limit = timeText(world.now() - days * 86_400_000)
  return ({ createdDate }: { createdDate: string }) => createdDate < limit
}

export default [
  ...play(tobaccoHandleApi, { queryZXJYHandleList: ofKind, queryTXJBHandleList: ofKind }),
  ...play(tobaccoPermitApi, { queryHandleList: (page, who) => paged(here(permits(who.world), who), page) }),
  ...play(tobaccoSuperviseApi, {
    queryThreeNotList: (page, who) =>
      paged(
        open(who).filter((report) => report.delStatus === 0 && olderThan(3, who)(report)),
        page,
      ),
    querySevenNotList: (page, who) => paged(open(who).filter(olderThan(7, who)), page),
  }),
  ...play(tobaccoHomeApi, {
    getHomePageStat(_, who) {
      const { world, org } = who
      const news = new Counter(world, tobaccoNews(world), {
        time: 'createdDate',
        type: ({ column }) => column,
      })
      const reports = new Counter(world, tobaccoReports(world), {
        time: 'createdDate',
        type: ({ bizCategoryCode }) => bizCategoryCode,
      }).in(org.regionCode)
      const figures = {
        zcfg: news.ofType('zcfg'),
        yczx: news.ofType('yczx'),
        zx: reports.ofType('01'),
        ts: reports.ofType('02'),
        jb: reports.ofType('03'),
        jy: reports.ofType('04'),
      }
      return Object.fromEntries(
        Object.entries(figures).flatMap(
          ([
            name,
            {
              totalAndToday: { total, today },
            },
          ]) => [
            [`${name}Count`, total],
            [`${name}New`, today],
          ],
        ),
      ) as unknown as TobaccoStat
    },
    queryHandleListNotPage: (_, who) => open(who).map(({ id, ...report }) => ({ ...report, flowNo: id })),
  }),
]
