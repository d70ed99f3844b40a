/*
 * Defines a dashboard that shows three totals for the user's region, each beside a number of new
 * ones. Every source asks one service and renames its reply to a pair of figures, which a box then
 * picks up by the same two names, so a key changed in a source has to change in its box too. The
 * boxes are marked ownRegion, so that the pages behind them are asked for that region.
 */
import { me } from '@/backend/me'
import { pfqjApi } from '../../law-outreach/api'
import { workReportApi } from '../../news/api'
import { dailyWork, defineDashboard, totalBox } from '../dashboard'
import { source } from '../figures'
import { outreachTiles } from '../outreachTiles'

/**
 * A function, so that each request takes the region code of the moment it is sent.
 */
const region = () => ({ regionCode: me.regionCode })

const menu = outreachTiles(
  '工作动态',
  '专项文件',
  '任务清单',
  '帮扶对象管理',
  '数据统计分析',
  '案例库',
  '法律资源库',
  '简报动态、宣传视频库',
  '法律服务咨询',
  '汇编文件',
)

/** The law-popularisation work group. */
export default defineDashboard(() => ({
  statistics: {
    title: '普法强基专项',
    more: '/application/pfqj/sjtjfx/index',
    sources: [
      source(
        () => pfqjApi.getBriefReportListByRegion(region()),
        ({ total, today }) => ({ workCount: total, workNew: today }),
      ),
      source(
        () => workReportApi.queryStaticByRegion(region()),
        ({ total, today }) => ({ reportCount: total, reportNew: today }),
      ),
      source(
        () => pfqjApi.queryPFDWByRegion(region()),
        ({ total }) => ({ staffCount: total, staffNew: 0 }),
      ),
    ],
    boxes: [
      totalBox('专项工作', '/application/pfqj/sjtjfx/zxwj', ['workCount', 'workNew']),
      totalBox('工作动态', '/application/pfqj/sjtjfx/gzdt', ['reportCount', 'reportNew']),
      totalBox('普法队伍', '/application/pfqj/sjtjfx/pfdw', ['staffCount', 'staffNew']),
    ].map((box) => ({ ...box, ownRegion: true as const })),
  },
  todo: dailyWork,
  menus: { 常用功能: menu },
}))
