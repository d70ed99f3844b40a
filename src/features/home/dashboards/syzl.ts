import { storage } from '@/kit/storage'
import { tobaccoHomeApi } from '../api'
import { defineDashboard, totalBox } from '../dashboard'
import { source } from '../figures'
import type { TobaccoStat } from '../records'
import type { FunctionTile } from '../tiles'
import { countTobacco, fetchTobaccoUser } from '../tobacco'

const HANDLE = '/application/tobacco/handleComponents/handleList'

const reports: FunctionTile[] = [
  {
    title: '咨询回复',
    icon: 'i-ph-chat-circle-text-fill',
    tone: 'blue',
    path: `${HANDLE}?categoryCode=01`,
    todo: 'tobaccoToDo.zx',
  },
  {
    title: '建议接收',
    icon: 'i-ph-lightbulb-fill',
    tone: 'amber',
    path: `${HANDLE}?categoryCode=04`,
    todo: 'tobaccoToDo.jy',
  },
  {
    title: '投诉受理',
    icon: 'i-ph-megaphone-simple-fill',
    tone: 'orange',
    path: `${HANDLE}?categoryCode=02`,
    todo: 'tobaccoToDo.ts',
  },
  {
    title: '举报受理',
    icon: 'i-ph-siren-fill',
    tone: 'rose',
    path: `${HANDLE}?categoryCode=03`,
    todo: 'tobaccoToDo.jb',
  },
]
const permits: FunctionTile = {
  title: '许可申请待办',
  icon: 'i-ph-identification-card-fill',
  tone: 'green',
  path: '/application/tobacco/permissonAudit/handleList',
  todo: 'tobaccoToDo.permit',
}
const overdue: FunctionTile[] = [
  {
    title: '3天未受理',
    icon: 'i-ph-clock-countdown-fill',
    tone: 'amber',
    path: '/application/tobacco/supervisoryReview/threeIndex',
    todo: 'tobaccoToDo.threeDays',
  },
  {
    title: '7天未办结',
    icon: 'i-ph-hourglass-medium-fill',
    tone: 'orange',
    path: '/application/tobacco/supervisoryReview/sevenIndex',
    todo: 'tobaccoToDo.sevenDays',
  },
]

/** Bureaus below the prefecture handle permits; the prefecture's supervisors also see what lies too long. */
function menu() {
  const user = storage.get('SYZLUserInfo')
  if (!user) return reports
  if (!user.currentOrg.regionCode.startsWith('990800')) return [...reports, permits]
  const supervises = user.roleCodeList.some((code) => ['dckpzx_head', 'dckpzx_user'].includes(code))
  return supervises ? [...reports, permits, ...overdue] : reports
}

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
  menus: { 常用功能: menu() },
  async refresh() {
    await fetchTobaccoUser().catch(() => undefined)
    await countTobacco(menu())
  },
}))
