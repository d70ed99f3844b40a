import { menusFrom } from './tiles'

/**
 * Four kinds of report share this page and differ by `categoryCode`. The code has to match the one
 * that `tobacco.ts` counts with, 04 for `jy` for example, or the tile would count another list
 * than it opens.
 */
const HANDLE = '/application/tobacco/handleComponents/handleList'

/** What the tobacco bureaus handle, for the home tab and the apps tab. */
export const tobaccoTiles = menusFrom({
  咨询回复: {
    icon: 'i-ph-chat-circle-text-fill',
    tone: 'blue',
    path: `${HANDLE}?categoryCode=01`,
    todo: 'tobaccoToDo.zx',
  },
  建议接收: {
    icon: 'i-ph-lightbulb-fill',
    tone: 'amber',
    path: `${HANDLE}?categoryCode=04`,
    todo: 'tobaccoToDo.jy',
  },
  投诉受理: {
    icon: 'i-ph-megaphone-simple-fill',
    tone: 'orange',
    path: `${HANDLE}?categoryCode=02`,
    todo: 'tobaccoToDo.ts',
  },
  举报受理: {
    icon: 'i-ph-siren-fill',
    tone: 'rose',
    path: `${HANDLE}?categoryCode=03`,
    todo: 'tobaccoToDo.jb',
  },
  许可申请待办: {
    icon: 'i-ph-identification-card-fill',
    tone: 'green',
    path: '/application/tobacco/permissonAudit/handleList',
    todo: 'tobaccoToDo.permit',
  },
  '3天未受理': {
    icon: 'i-ph-clock-countdown-fill',
    tone: 'amber',
    path: '/application/tobacco/supervisoryReview/threeIndex',
    todo: 'tobaccoToDo.threeDays',
  },
  '7天未办结': {
    icon: 'i-ph-hourglass-medium-fill',
    tone: 'orange',
    path: '/application/tobacco/supervisoryReview/sevenIndex',
    todo: 'tobaccoToDo.sevenDays',
  },
})
