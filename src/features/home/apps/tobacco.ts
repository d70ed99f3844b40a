/*
 * Assembles the tobacco menus from two values in storage: userIdSYZL tells whether there is a
 * tobacco account, SYZLUserInfo what it may do. The tiles are built once at load, and the computed
 * value only chooses among them. refreshTobacco reads the user first and then has the tiles of the
 * resulting menus counted.
 */
import { computed } from 'vue'
import type { TobaccoUser } from '@/features/accounts/records'
import type { PagePath } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { appliesForPermits, manages, supervises } from '@/features/tobacco'
import { menusFrom, type Menus } from '../tiles'
import { countTobacco, fetchTobaccoUser } from '../tobacco'
import { tobaccoTiles } from '../tobaccoTiles'

const REPORT = '/application/tobacco/reportComponents/reportModel'
const done = (path: PagePath) => ({ icon: 'i-ph-list-checks-fill', tone: 'teal' as const, path })

const tiles = menusFrom({
  政策法规: { icon: 'i-ph-books-fill', tone: 'blue', path: '/application/tobacco/news/zcfg' },
  烟草资讯: { icon: 'i-ph-newspaper-fill', tone: 'teal', path: '/application/tobacco/news/yczx' },
  在线电话12313: { icon: 'i-ph-phone-fill', tone: 'good', path: 'tel:12313' },
  我要咨询: { icon: 'i-ph-chat-circle-text-fill', tone: 'blue', path: `${REPORT}?categoryCode=01` },
  我要建议: { icon: 'i-ph-lightbulb-fill', tone: 'amber', path: `${REPORT}?categoryCode=04` },
  我要投诉: { icon: 'i-ph-megaphone-simple-fill', tone: 'orange', path: `${REPORT}?categoryCode=02` },
  我要举报: { icon: 'i-ph-siren-fill', tone: 'rose', path: `${REPORT}?categoryCode=03` },
  填报记录: {
    icon: 'i-ph-file-text-fill',
    tone: 'blue',
    path: '/application/tobacco/handleComponents/reportList',
  },
  许可申请: {
    icon: 'i-ph-storefront-fill',
    tone: 'green',
    path: '/application/tobacco/permissonAudit/xuKeShenQing',
  },
})
const history = {
  reports: { title: '已处理记录', ...done('/application/tobacco/handleComponents/historyList') },
  permits: { title: '已处理记录', ...done('/application/tobacco/permissonAudit/historyList') },
  supervision: { title: '已督导记录', ...done('/application/tobacco/supervisoryReview/historyIndex') },
}

const news = tiles('政策法规', '烟草资讯', '在线电话12313')
const forThePublic = tiles('我要咨询', '我要建议', '我要投诉', '我要举报')
const reports = [...tobaccoTiles('咨询回复', '建议接收', '投诉受理', '举报受理'), history.reports]
const permits = [...tobaccoTiles('许可申请待办'), history.permits]
const supervision = [...tiles('填报记录'), ...tobaccoTiles('3天未受理', '7天未办结'), history.supervision]

/** Only bureaus below the prefecture handle permits; their business staff also applies for them. */
function permitsOf(user: TobaccoUser) {
  const { regionCode, name } = user.currentOrg
  // Tested before the name, so a bureau with this prefix gets no permit tiles at all. A missing
  // region code does not stop the user here.
  if (regionCode?.startsWith('990800')) return []
  // The application tile needs both 局 in the organisation's name and the right to apply; without a
  // name only the handling tiles remain.
  return name?.includes('局') && appliesForPermits(user) ? [...tiles('许可申请'), ...permits] : permits
}

/** Everybody may ask and report; the staff of the bureaus handles what comes in. */
export const tobaccoMenus = computed((): Menus => {
  if (!storage.get('userIdSYZL')) return { 涉烟信息: [...news, ...forThePublic] }
  const user = storage.get('SYZLUserInfo')
  // With an account but no details yet, the report tiles already show, while permits and
  // supervision wait for the details.
  if (!user) return { 涉烟信息: news, 涉烟治理: reports }
  return {
    涉烟信息: news,
    涉烟治理: manages(user) ? [...reports, ...tiles('填报记录')] : reports,
    许可申请: permitsOf(user),
    督察考评管理: supervises(user) ? supervision : [],
  }
})

export async function refreshTobacco() {
  if (!storage.get('userIdSYZL')) return
  // A failed fetch is swallowed, so counting goes on with the menus as they then stand. An error
  // while counting still reaches the caller.
  await fetchTobaccoUser().catch(() => undefined)
  await countTobacco(Object.values(tobaccoMenus.value).flat())
}
