/*
 * Defines a dashboard whose six boxes are fed by a single request, and whose menu depends on the
 * user kept in storage. A refresh fetches that user first and counts for the menu afterwards,
 * since the menu decides what there is to count.
 */
import { storage } from '@/kit/storage'
import { supervises } from '@/features/tobacco'
import { tobaccoHomeApi } from '../api'
import { dailyWork, defineDashboard, totalBox } from '../dashboard'
import { source } from '../figures'
import type { TobaccoStat } from '../records'
import { countTobacco, fetchTobaccoUser } from '../tobacco'
import { tobaccoTiles } from '../tobaccoTiles'

const HANDLE = '/application/tobacco/handleComponents/handleList'

const reports = tobaccoTiles('咨询回复', '建议接收', '投诉受理', '举报受理')
const permits = tobaccoTiles('许可申请待办')
const overdue = tobaccoTiles('3天未受理', '7天未办结')

/** Bureaus below the prefecture handle permits; the prefecture's supervisors also see what lies too long. */
function menu() {
  const user = storage.get('SYZLUserInfo')
  // Until the user has been stored, only the reports are offered.
  if (!user) return reports
  // A code that begins otherwise, or is missing, gets the permits; one that begins with 990800
  // goes on to the question of supervision.
  if (!user.currentOrg.regionCode?.startsWith('990800')) return [...reports, ...permits]
  return supervises(user) ? [...reports, ...permits, ...overdue] : reports
}

/**
 * Spread before the reply, so a field the reply leaves out counts as 0 and one it brings wins.
 */
const none: Partial<TobaccoStat> = { zcfgNew: 0, yczxNew: 0, jyNew: 0 }

/** Tobacco units. */
export default defineDashboard(() => ({
  statistics: {
    title: '涉烟治理专项',
    sources: [source(tobaccoHomeApi.getHomePageStat, (stat) => ({ ...none, ...stat }))],
    boxes: [
      totalBox('政策法规', '/application/tobacco/news/zcfg', ['zcfgCount', 'zcfgNew']),
      totalBox('烟草资讯', '/application/tobacco/news/yczx', ['yczxCount', 'yczxNew']),
      totalBox('咨询', `${HANDLE}?categoryCode=01`, ['zxCount', 'zxNew']),
      totalBox('建议', `${HANDLE}?categoryCode=04`, ['jyCount', 'jyNew']),
      totalBox('投诉', `${HANDLE}?categoryCode=02`, ['tsCount', 'tsNew']),
      totalBox('举报', `${HANDLE}?categoryCode=03`, ['jbCount', 'jbNew']),
    ],
  },
  todo: 'tobacco',
  menus: { 常用功能: menu(), 办公: dailyWork.slice(1, 3) },
  async refresh() {
    // A failure is swallowed, so the counting goes on with the user stored before.
    await fetchTobaccoUser().catch(() => undefined)
    await countTobacco(menu())
  },
}))
